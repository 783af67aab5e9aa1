namespace Server;

/// <summary>Calculates when league seasons and leaderboard weeks end. Both end at midnight UTC.</summary>
sealed class LeagueClock
{
	const long SecondsPerDay = 86400;

	readonly World world;
	readonly HashSet<DayOfWeek> lastDays = [];

	public LeagueClock(World world)
	{
		this.world = world;
		foreach (var name in world.Settings.Text("LeagueGroupMsg", "settle").Split('|'))
			lastDays.Add(Enum.TryParse<DayOfWeek>(name, out var day)
				? day
				: throw new InvalidDataException($"settings.csv: \"{name}\" is not a day of the week"));
	}

	/// <summary>Returns the end of the league season that contains this time, as Unix time in seconds.</summary>
	public long SeasonEnd(long time)
	{
		var midnight = (time / SecondsPerDay + 1) * SecondsPerDay;
		while (!lastDays.Contains(DateTimeOffset.FromUnixTimeSeconds(midnight - SecondsPerDay).DayOfWeek))
			midnight += SecondsPerDay;
		return midnight;
	}

	/// <summary>The number of the current leaderboard week, counted from the first Monday of 1970.</summary>
	public long Week => (world.Now / SecondsPerDay - 4) / 7;

	public long WeekStart => (Week * 7 + 4) * SecondsPerDay;
}
