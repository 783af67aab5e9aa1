namespace Server;

/// <summary>Counts a player's actions in a match, such as saves and emojis, to update the progress of their tasks.</summary>
sealed class MatchStatistics
{
	public int CornerGoals { get; set; }

	public int HighGoals { get; set; }

	public int FullSpeedGoals { get; set; }

	/// <summary>How many of the opponent's shots the player has saved with a dive.</summary>
	public int Saves { get; set; }

	public int Emojis { get; set; }

	public List<uint> Skills { get; } = [];

	public HashSet<ShotKind> ShotKinds { get; } = [];

	/// <summary>Counts the result of a round for one of its players.</summary>
	public void Add(Round round, bool isShooter, bool isGoal)
	{
		if (!isShooter)
			Saves += round.Reach.HasDived && !isGoal && !round.IsWide ? 1 : 0;
		else if (isGoal && round.HasShot)
		{
			CornerGoals += round.Path.IsInCorner ? 1 : 0;
			HighGoals += round.Path.IsHigh ? 1 : 0;
			FullSpeedGoals += round.Path.IsFullSpeed ? 1 : 0;
		}
	}
}
