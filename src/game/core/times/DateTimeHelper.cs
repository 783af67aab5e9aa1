namespace ZT4.Client;

/// <summary>The two clocks under the name that some screens use, and times written with all their parts, zeros too.</summary>
public static class DateTimeHelper
{
	public static long utcNow => TimeHelper.utcNow;

	public static long Now => TimeHelper.Now;

	public static DateTime GetUtcTime(uint timeStamp) => DateTime.UnixEpoch.AddSeconds(timeStamp);

	public static string getDayAndHourStr(long time) => Days(time) + TimeHelper.Any(TimeSpan.FromSeconds(time).Hours, TimeHelper.HourShort);

	public static string getDayHourMinuteSecondStr(long time) => Days(time) + TimeHelper.getDayHourMinuteStr(time);

	public static string GetTimeStr(int hour, int minute, int second) => $"{hour}{TimeHelper.HOUR}{minute}{TimeHelper.MINUTE}{second}{TimeHelper.SECOND}";

	static string Days(long time) => TimeHelper.Any(TimeSpan.FromSeconds(time).Days, TimeHelper.DAY);
}
