/*
 * Checks how TimeHelper turns seconds and points in time into the text a player sees. Each test
 * creates a CoreUnderTest before it calls TimeHelper. Tests that depend on the date set or advance
 * game.Time, or replace its zone, instead of waiting.
 */
using ZT4.Client;

namespace Tests;

public class TimeTextTests
{
	/// <summary>Uses the English units: h, min, s and d.</summary>
	[Theory]
	[InlineData(nameof(TimeHelper.getTimeStr2), 3600, "1h0min")]
	[InlineData(nameof(TimeHelper.getTimeStr2), 86400, "24h0min")]
	[InlineData(nameof(TimeHelper.getTimeStr2), 59, "59s")]
	[InlineData(nameof(TimeHelper.getDayAndHourStr), 3599, "")]
	[InlineData(nameof(TimeHelper.getDayAndHourStr), 90000, "1d1h")]
	[InlineData(nameof(TimeHelper.getDayHourMinuteStr), 60, "0h1min0s")]
	[InlineData(nameof(TimeHelper.getDayHourMinuteSecondStr), 86399, "23h59min59s")]
	[InlineData(nameof(TimeHelper.getDayHourMinuteSecondStr), 86400, "1d0h0min")]
	[InlineData(nameof(TimeHelper.GetRemainTime), 90061, "25:01:01")]
	[InlineData(nameof(TimeHelper.GetRemainTime), 360000, "100:00:00")]
	[InlineData(nameof(TimeHelper.GetRemainTime), 0, "  ")]
	[InlineData(nameof(TimeHelper.GetChatTimeStr), 59, "Just now")]
	[InlineData(nameof(TimeHelper.GetChatTimeStr), 60, "1min ago")]
	[InlineData(nameof(TimeHelper.GetChatTimeStr), 172800, "2d ago")]
	public void Durations_are_formatted_with_hours_minutes_and_seconds(string format, long seconds, string expected)
	{
		using var game = new CoreUnderTest();
		// Reflection lets one test cover several formatters; the target is null because they are
		// static, and GetMethod needs a name without overloads. The formats differ at the day
		// limit: for 86400 seconds getTimeStr2 stays at "24h0min", while getDayHourMinuteSecondStr
		// changes to "1d0h0min" and drops the seconds.
		Assert.Equal(expected, typeof(TimeHelper).GetMethod(format)!.Invoke(null, [seconds]));
	}

	/// <summary>
	/// The countdowns run to 23:59:59, one second before midnight, and weeks start on Monday. 13
	/// December 2026 is a Sunday, so both countdowns agree. A day later 7 days minus one second
	/// remain, shown as "6d 23h". On Saturday at 23:59:59 exactly one day is left, and the zero
	/// hours are omitted.
	/// </summary>
	[Theory]
	[InlineData("2026-12-13T00:00:00Z", "23:59:59", "23:59:59")]
	[InlineData("2026-12-14T00:00:00Z", "23:59:59", "6d 23h")]
	[InlineData("2026-12-19T23:59:59Z", "00:00:00", "1d")]
	public void Daily_and_weekly_countdowns_end_at_midnight_UTC(string now, string untilTomorrow, string untilNextWeek)
	{
		using var game = new CoreUnderTest();
		game.Time.Set(DateTimeOffset.Parse(now));
		Assert.Equal(untilTomorrow, TimeHelper.GetCountDownTomorrow());
		Assert.Equal(untilNextWeek, TimeHelper.GetCountDownNextWeek());
	}

	/// <summary>Uses a time zone that is 3.5 hours behind UTC and has daylight saving time from April to October.</summary>
	[Theory]
	[InlineData("2026-01-15T12:00:00Z", "08:30")]
	[InlineData("2026-07-15T12:00:00Z", "09:30")]
	public void Timestamps_convert_to_local_time_including_daylight_saving(string utcTime, string expected)
	{
		using var game = new CoreUnderTest();
		// The rule adds one hour from 1 April to 1 October, so noon UTC is 08:30 in January and
		// 09:30 in July. The end date needs .Date because adjustment rules reject dates with a
		// time of day.
		var summer = TimeZoneInfo.AdjustmentRule.CreateAdjustmentRule(new(2000, 1, 1), DateTime.MaxValue.Date, TimeSpan.FromHours(1),
			TimeZoneInfo.TransitionTime.CreateFixedDateRule(new(1, 1, 1, 2, 0, 0), 4, 1),
			TimeZoneInfo.TransitionTime.CreateFixedDateRule(new(1, 1, 1, 2, 0, 0), 10, 1));
		game.Time.Zone = TimeZoneInfo.CreateCustomTimeZone("coast", TimeSpan.FromHours(-3.5), "coast", "coast", "coast", [summer]);
		Assert.Equal(expected, TimeHelper.GetLocalTime((uint)DateTimeOffset.Parse(utcTime).ToUnixTimeSeconds()).ToString("HH:mm"));
		// The client sends its time zone to the server in whole hours, rounded towards zero.
		Assert.Equal(-3, VC_Login.CreateRequest().TimeZone);
	}

	[Fact]
	public void IsNextDay_returns_true_once_per_day()
	{
		using var game = new CoreUnderTest();
		// The first call returns true and remembers the day, so asking changes the answer of the
		// next call.
		Assert.True(TimeHelper.IsNextDay());
		Assert.False(TimeHelper.IsNextDay());
		game.Time.Advance(86400);
		Assert.True(TimeHelper.IsNextDay());
	}
}
