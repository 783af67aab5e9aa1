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

	public HashSet<ShotKind> Shots { get; } = [];

	public bool HasDived { get; set; }

	public ShotPath? Shot { get; set; }

	public void BeginRound()
	{
		HasDived = false;
		Shot = null;
	}

	public void EndRound(bool isShooter, bool isGoal, bool isWide)
	{
		if (!isShooter)
			Saves += HasDived && !isGoal && !isWide ? 1 : 0;
		else if (isGoal && Shot is { } shot)
		{
			CornerGoals += shot.IsInCorner ? 1 : 0;
			HighGoals += shot.IsHigh ? 1 : 0;
			FullSpeedGoals += shot.IsFullSpeed ? 1 : 0;
		}
	}
}
