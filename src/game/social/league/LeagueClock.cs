using Engine;

namespace ZT4.Client;

/// <summary>Calculates when the current league season ends. There are three seasons per week.</summary>
public static class LeagueClock
{
	public static TimeSpan TimeLeft()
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

	public static string TimeLeftText() => $"{(string)TextManager.Instance[Texts.LeagueEndsIn]} {TimeHelper.FormatWait(TimeLeft())}";
}
