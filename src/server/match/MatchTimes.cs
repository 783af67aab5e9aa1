namespace Server;

/// <summary>Seconds that a match waits for its players.</summary>
sealed class MatchTimes(Settings settings)
{
	public double Ready { get; } = settings.Number("match", "ready_seconds");

	/// <summary>For a kick.</summary>
	public Allowance Turn { get; } = new(settings.Numbers("match", "turn_seconds"));

	/// <summary>For which the keeper's game may keep the shooter's from going on.</summary>
	public Allowance KeeperDelay { get; } = new(settings.Numbers("match", "standstill_seconds"));

	public double MaxSilence { get; } = settings.Number("match", "silent_seconds");

	/// <summary>How often a player is waited for in one match.</summary>
	public int MaxDisconnects { get; } = settings.Int("match", "absences");

	/// <summary>For what each says of a ball, once it can have reached the goal.</summary>
	public Allowance Report { get; } = new(settings.Numbers("match", "report_seconds"));

	/// <summary>By which all that a player does in a match may take longer than usual.</summary>
	public double Reserve { get; } = settings.Number("match", "reserve_seconds");

	/// <summary>To a kick that is taken again.</summary>
	public double RepeatDelay { get; } = settings.Number("match", "repeat_seconds");

	/// <summary>From the moment in which a result is shown to the next round.</summary>
	public double Result { get; } = settings.Numbers("match", "next_round_seconds")[0];

	/// <summary>From the verdict to the next round, between people.</summary>
	public double LongestResult { get; } = settings.Numbers("match", "next_round_seconds")[1];
}
