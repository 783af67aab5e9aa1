using ZT4.Client;

namespace Tests;

public class TimeTextTests
{
	/// <summary>Units as the English texts have them: h, min, s, d.</summary>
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
	[InlineData(nameof(TimeHelper.GetChatTimeStr), 599, "Just now")]
	[InlineData(nameof(TimeHelper.GetChatTimeStr), 600, "10min ago")]
	[InlineData(nameof(TimeHelper.GetChatTimeStr), 172800, "2d ago")]
	public void Times_are_written(string how, long seconds, string expected)
	{
		using var game = new CoreUnderTest();
		Assert.Equal(expected, typeof(TimeHelper).GetMethod(how)!.Invoke(null, [seconds]));
	}

	[Theory]
	[InlineData("2026-12-13T00:00:00Z", "23:59:59", "23:59:59")]
	[InlineData("2026-12-14T00:00:00Z", "23:59:59", "6d23h59min")]
	[InlineData("2026-12-19T23:59:59Z", "00:00:00", "1d0h0min")]
	public void Countdowns_end_at_midnight(string now, string tomorrow, string week)
	{
		using var game = new CoreUnderTest();
		game.Time.Set(DateTimeOffset.Parse(now));
		Assert.Equal(tomorrow, TimeHelper.GetCountDownTomorrow());
		Assert.Equal(week, TimeHelper.GetCountDownNextWeek());
	}

	[Fact]
	public void A_new_day_is_noticed_once()
	{
		using var game = new CoreUnderTest();
		Assert.True(TimeHelper.IsNextDay());
		Assert.False(TimeHelper.IsNextDay());
		game.Time.Advance(86400);
		Assert.True(TimeHelper.IsNextDay());
	}
}
