namespace Server;

/// <summary>What a player has done in a match, as far as tasks ask for it.</summary>
sealed class MatchStatistics
{
	public int CornerGoals { get; set; }

	public int HighGoals { get; set; }

	public int FullSpeedGoals { get; set; }

	/// <summary>Rounds without a goal in which the keeper dived.</summary>
	public int Saves { get; set; }

	public int Emojis { get; set; }

	public List<uint> Skills { get; } = [];

	/// <summary>Kinds of all shots so far.</summary>
	public HashSet<ShotKind> Shots { get; } = [];

	public bool HasDived { get; set; }

	public ShotPath? Shot { get; set; }

	public void BeginRound()
	{
		HasDived = false;
		Shot = null;
	}

	public void EndRound(bool isShooter, bool isGoal)
	{
		if (!isShooter)
			Saves += HasDived && !isGoal ? 1 : 0;
		else if (isGoal && Shot is { } shot)
		{
			CornerGoals += shot.IsInCorner ? 1 : 0;
			HighGoals += shot.IsHigh ? 1 : 0;
			FullSpeedGoals += shot.IsFullSpeed ? 1 : 0;
		}
	}
}
