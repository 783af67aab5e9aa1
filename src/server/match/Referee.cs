namespace Server;

/// <summary>Decides whether each shot of a match was a goal, based on the reports of the two clients.</summary>
sealed class Referee(DisputeTracker disputes, MatchTerms terms)
{
	/// <summary>How many shots of the match the server couldn't decide.</summary>
	public int UndecidedShots { get; private set; }

	/// <summary>Returns whether the shot was a goal, or null if the clients disagree and the server can't decide.</summary>
	public bool? Judge(Round round)
	{
		var verdict = round.Shooter.ReportedGoal == round.Keeper.ReportedGoal
			? round.Keeper.ReportedGoal
			: Calculate(round) ?? MostCredibleReport(round);
		if (verdict == null)
			UndecidedShots++;
		// Don't suspect friends of cheating, because they can't win anything in a friendly match.
		if (!terms.IsFriendly)
			disputes.RecordShot(round.Shooter, round.Keeper, verdict);
		return verdict;
	}

	/// <summary>
	/// Returns whether the shot was a goal according to the server's own calculation. Usually returns null, because the server can't tell
	/// whether the keeper has saved the ball.
	/// </summary>
	static bool? Calculate(Round round)
	{
		if (!round.HasShot || round.HasSkills || round.Keeper.IsRobot)
			return null;
		if (round.Path.IsWide)
			return false;
		return round.Path.IsInGoal && !round.Reach.Includes(round.Path) ? true : null;
	}

	/// <summary>Returns the report of the more credible player, or the only report if one is missing.</summary>
	bool? MostCredibleReport(Round round)
	{
		var (shooter, keeper) = (round.Shooter, round.Keeper);
		return shooter.ReportedGoal == null || keeper.ReportedGoal == null
			? shooter.ReportedGoal ?? keeper.ReportedGoal
			: disputes.MoreCredible(shooter, keeper)?.ReportedGoal;
	}
}
