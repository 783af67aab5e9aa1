namespace Server;

/// <summary>League periods end with certain days of the week, the boards' weeks with Sunday, all at 24:00 UTC.</summary>
sealed class LeagueClock
{
	const long Day = 86400;

	readonly World world;
	readonly HashSet<DayOfWeek> lastDays = [];

	public LeagueClock(World world)
	{
		this.world = world;
		foreach (var name in world.Settings.Text("LeagueGroupMsg", "settle").Split('|'))
			lastDays.Add(Enum.TryParse<DayOfWeek>(name, out var day) ? day : throw new InvalidDataException($"settings.csv: \"{name}\" is not a day of the week"));
	}

	/// <summary>The end of the period in which this moment lies.</summary>
	public long EndOf(long time)
	{
		var midnight = (time / Day + 1) * Day;
		while (!lastDays.Contains(DateTimeOffset.FromUnixTimeSeconds(midnight - Day).DayOfWeek))
			midnight += Day;
		return midnight;
	}

	/// <summary>Weeks since the first Monday of 1970.</summary>
	public long Week => (world.Now / Day - 4) / 7;

	public long WeekStart => (Week * 7 + 4) * Day;
}
