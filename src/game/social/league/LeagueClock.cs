using Engine;

namespace ZT4.Client;

/// <summary>The league is settled at the end of each Wednesday, Friday and Sunday, UTC.</summary>
public static class LeagueClock
{
	public static TimeSpan Left()
	{
		var now = Clock.Utc;
		var days = now.DayOfWeek switch
		{
			DayOfWeek.Monday => 2,
			DayOfWeek.Tuesday or DayOfWeek.Thursday or DayOfWeek.Saturday => 1,
			_ => 0,
		};
		return TimeSpan.FromDays(days + 1) - TimeSpan.FromSeconds((long)now.TimeOfDay.TotalSeconds + 1);
	}

	/// <summary>"Ends in:" with days, hours and minutes.</summary>
	public static string Tell()
	{
		var left = Left();
		var minutes = left.Days == 0 || left.Minutes > 0 ? $"{left.Minutes:00}{Unit("TXT_00300")}" : "";
		return $"{Unit("TXT_00294")} {TimeHelper.Some(left.Days, Unit("TXT_00298"))}{left.Hours:00}{Unit("TXT_00299")}{minutes}";
	}

	static string Unit(string id) => TextManager.Instance[id];
}
