namespace Server;

/// <summary>Seconds that a match waits for its players.</summary>
sealed class MatchTimes(Settings settings)
{
	public double Ready { get; } = settings.Number("match", "ready_seconds");

	public double Turn { get; } = settings.Number("match", "turn_seconds");

	public double Silent { get; } = settings.Number("match", "silent_seconds");

	/// <summary>How often a player is waited for in one match.</summary>
	public int MostBreaks { get; } = settings.Int("match", "absences");

	/// <summary>For the shooter's word after the keeper's.</summary>
	public double AfterKeeper { get; } = settings.Numbers("match", "report_seconds")[0];

	/// <summary>For the keeper's word after the shooter's.</summary>
	public double AfterShooter { get; } = settings.Numbers("match", "report_seconds")[1];

	/// <summary>From the moment in which a result is shown to the next round.</summary>
	public double Result { get; } = settings.Numbers("match", "next_round_seconds")[0];

	/// <summary>From the verdict to the next round, between people.</summary>
	public double LongestResult { get; } = settings.Numbers("match", "next_round_seconds")[1];
}
