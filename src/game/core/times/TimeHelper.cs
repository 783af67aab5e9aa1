using Engine;

namespace ZT4.Client;

/// <summary>Provides the current time in seconds, and formats times for display.</summary>
public static class TimeHelper
{
	const long SecondsOfDay = 86400;

	/// <summary>The current time in UTC, in seconds since 1970.</summary>
	public static long utcNow => Clock.Utc.ToUnixTimeSeconds();

	/// <summary>
	/// The current time in the player's time zone, as the number of seconds since 1970. Differs from a Unix timestamp by the UTC offset.
	/// </summary>
	public static long Now => (long)(LocalTime - DateTime.UnixEpoch).TotalSeconds;

	/// <summary>The current local date and time.</summary>
	public static DateTime LocalTime => Clock.Provider.GetLocalNow().DateTime;

	public static string HOUR => GetUnit(Texts.HoursUnit);

	public static string MINUTE => GetUnit(Texts.MinutesUnit);

	internal static string SECOND => GetUnit(Texts.SecondsUnit);

	internal static string DAY => GetUnit(Texts.DaysUnit);

	internal static string HourShort => GetUnit(Texts.HoursUnitShort);

	static string GetUnit(string id) => TextManager.Instance[id];

	/// <summary>Converts a UTC timestamp to local time, including daylight saving time.</summary>
	public static DateTime GetLocalTime(uint timeStamp) =>
		TimeZoneInfo.ConvertTime(DateTimeOffset.FromUnixTimeSeconds(timeStamp), Clock.Provider.LocalTimeZone).DateTime;

	static TimeSpan ToTimeSpan(long seconds) => TimeSpan.FromSeconds(seconds);

	static long GetTotalHours(long time) => time / 3600;

	/// <summary>Formats a duration as hours and minutes, or as minutes and seconds if it's shorter than an hour.</summary>
	public static string getTimeStr2(long time) => GetTotalHours(time) > 0
		? $"{GetTotalHours(time)}{HOUR}{ToTimeSpan(time).Minutes}{MINUTE}"
		: $"{UnitIfPositive(ToTimeSpan(time).Minutes, MINUTE)}{UnitIfPositive(time % 60, SECOND)}";

	/// <summary>Formats a duration as days and hours.</summary>
	public static string getDayAndHourStr(long time) =>
		$"{UnitIfPositive(ToTimeSpan(time).Days, DAY)}{UnitIfPositive(ToTimeSpan(time).Hours, HourShort)}";

	/// <summary>
	/// Formats a duration as hours, minutes and seconds. The duration must be shorter than a day, because days are left out.
	/// </summary>
	public static string getDayHourMinuteStr(long time) =>
		$"{WithUnit(ToTimeSpan(time).Hours, HOUR)}{WithUnit(ToTimeSpan(time).Minutes, MINUTE)}{WithUnit(time % 60, SECOND)}";

	/// <summary>Formats a duration as days, hours and minutes, or as hours, minutes and seconds if it's shorter than a day.</summary>
	public static string getDayHourMinuteSecondStr(long deltaTime) => deltaTime < SecondsOfDay
		? getDayHourMinuteStr(deltaTime)
		: $"{WithUnit(ToTimeSpan(deltaTime).Days, DAY)}{WithUnit(ToTimeSpan(deltaTime).Hours, HOUR)}"
			+ WithUnit(ToTimeSpan(deltaTime).Minutes, MINUTE);

	/// <summary>Formats the remaining time, such as "6d 11h" or "11h 59min".</summary>
	public static string FormatWait(TimeSpan time) => time switch
	{
		{ Days: > 0 } => $"{time.Days}{DAY}{UnitIfPositive(time.Hours, HourShort, " ")}",
		{ Hours: > 0 } => $"{time.Hours}{HOUR}{UnitIfPositive(time.Minutes, MINUTE, " ")}",
		_ => $"{Math.Max(1, time.Minutes)}{MINUTE}",
	};

	/// <summary>Formats a countdown, such as "6d 11h", or "23:59:59" if less than a day is left.</summary>
	public static string CountDown(long seconds) => seconds < SecondsOfDay ? GetRemainTime(seconds) : FormatWait(ToTimeSpan(seconds));

	internal static string UnitIfPositive(long number, string unit, string prefix = "") => number > 0 ? $"{prefix}{number}{unit}" : "";

	internal static string WithUnit(long number, string unit) => number >= 0 ? $"{number}{unit}" : "";

	/// <summary>Formats how long ago something happened, such as "Just now" or "10min ago".</summary>
	public static string GetChatTimeStr(long time) => time switch
	{
		< 60 => GetUnit(Texts.JustNow),
		< 3600 => FormatAgo($"{ToTimeSpan(time).Minutes}{GetUnit(Texts.MinutesAgoUnit)}"),
		< SecondsOfDay => FormatAgo($"{ToTimeSpan(time).Hours}{HourShort}"),
		_ => FormatAgo($"{ToTimeSpan(time).Days}{DAY}"),
	};

	static string FormatAgo(string duration) => GetUnit(Texts.Ago).Replace("{0}", duration);

	/// <summary>Formats how much time has passed since a timestamp, such as "10min ago".</summary>
	public static string GetTimeSpanStr(long time) => GetChatTimeStr(Math.Abs(utcNow - time));

	/// <summary>Formats a duration as hours, minutes and seconds, such as 25:01:01. Returns two spaces if no time is left.</summary>
	public static string GetRemainTime(long time) =>
		time < 1 ? "  " : $"{GetTotalHours(time):00}:{ToTimeSpan(time).Minutes:00}:{ToTimeSpan(time).Seconds:00}";

	/// <summary>Returns true on the first call of each day, so that the caller can reset daily counters.</summary>
	public static bool IsNextDay()
	{
		var now = Now;
		if (now / SecondsOfDay == Archive.GetFirstLoginTimePerDay() / SecondsOfDay)
			return false;
		Archive.SetFirstLoginTimePerDay(now);
		return true;
	}

	/// <summary>Returns the time until midnight in UTC, as hours, minutes and seconds.</summary>
	public static string GetCountDownTomorrow() => string.Create(8, 0, static (text, _) => UpdateCountDownTomorrow(text));

	/// <summary>Writes the time until midnight in UTC to the first eight characters of a buffer.</summary>
	public static void UpdateCountDownTomorrow(Span<char> str)
	{
		ArgumentOutOfRangeException.ThrowIfLessThan(str.Length, 8, "length");
		var now = Clock.Utc;
		NumberToStr(str, 23 - now.Hour, 0, 2);
		str[2] = ':';
		NumberToStr(str, 59 - now.Minute, 3, 2);
		str[5] = ':';
		NumberToStr(str, 59 - now.Second, 6, 2);
	}

	/// <summary>Writes a number to a text buffer, with leading zeros if it has too few digits.</summary>
	/// <param name="padCount">The minimum number of digits</param>
	public static void NumberToStr(Span<char> str, int number, int startIdx, int padCount)
	{
		if (startIdx < 0 || startIdx >= str.Length)
			throw new ArgumentOutOfRangeException(nameof(startIdx));
		if (number < 0)
		{
			str[startIdx++] = '-';
			if (startIdx == str.Length)
				throw new ArgumentOutOfRangeException(nameof(startIdx));
		}
		var digits = Math.Abs((long)number);
		for (var i = startIdx + Math.Max(Tool.GetNumLength(number), padCount) - 1; i >= startIdx; i--, digits /= 10)
			str[i] = (char)('0' + digits % 10);
	}

	/// <summary>Returns the time until Monday, 0:00 UTC.</summary>
	public static string GetCountDownNextWeek()
	{
		var now = Clock.Utc;
		return now.DayOfWeek == DayOfWeek.Sunday
			? GetCountDownTomorrow()
			: FormatWait(new(7 - (int)now.DayOfWeek, 23 - now.Hour, 59 - now.Minute, 0));
	}
}
