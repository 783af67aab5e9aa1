namespace Server;

/// <summary>The time limits of a match, in seconds.</summary>
sealed class MatchTimes(Settings settings)
{
	public double Ready { get; } = settings.Number("match", "ready_seconds");

	/// <summary>How long the shooter has for a shot.</summary>
	public TimeLimit Turn { get; } = new(settings.Numbers("match", "turn_seconds"));

	public TimeLimit KeeperDelay { get; } = new(settings.Numbers("match", "standstill_seconds"));

	public double MaxSilence { get; } = settings.Number("match", "silent_seconds");

	/// <summary>How many times per match a player can lose the connection and still return.</summary>
	public int MaxDisconnects { get; } = settings.Int("match", "absences");

	/// <summary>
	/// How long each client has to report the result of a shot. The time starts when the ball should have reached the goal.
	/// </summary>
	public TimeLimit Report { get; } = new(settings.Numbers("match", "report_seconds"));

	/// <summary>The extra time that each player can use per match after exceeding the usual time limits, in seconds.</summary>
	public double Reserve { get; } = settings.Number("match", "reserve_seconds");

	/// <summary>The delay before a disputed shot is taken again.</summary>
	public double RepeatDelay { get; } = settings.Number("match", "repeat_seconds");

	/// <summary>How long the result of a round is shown if the players don't skip it.</summary>
	public double Result { get; } = settings.Numbers("match", "next_round_seconds")[0];

	/// <summary>The longest time between the end of a round and the next one in a match between two human players.</summary>
	public double LongestResult { get; } = settings.Numbers("match", "next_round_seconds")[1];
}
