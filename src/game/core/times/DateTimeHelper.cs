namespace ZT4.Client;

/// <summary>The two clocks under the name that some screens use.</summary>
public static class DateTimeHelper
{
	public static long utcNow => TimeHelper.utcNow;

	public static long Now => TimeHelper.Now;
}
