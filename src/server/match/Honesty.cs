namespace Server;

/// <summary>
/// Remembers where the reports of two people differed. One of them may lie, nobody knows who;
/// but whoever differs with many opponents meets robots only. So does a keeper whose clock goes slow while the ball flies.
/// </summary>
sealed class Honesty(World world)
{
	/// <summary>Seconds that a line may hold up a keeper's reports. Whose clock goes slower has more time to see the ball.</summary>
	const double Hold = 0.3;

	readonly double share = world.Settings.Numbers("match", "suspicion")[0];
	readonly int opponents = (int)world.Settings.Numbers("match", "suspicion")[1];
	readonly double slowShare = world.Settings.Numbers("match", "suspicion")[2];

	public void Note(Side shooter, Side keeper)
	{
		if (shooter.Report == null || keeper.Report == null)
			return;

		var differed = shooter.Report != keeper.Report;
		Note(world.Players[shooter.Id].Matches, keeper.Id, differed, isSlow: false);
		Note(world.Players[keeper.Id].Matches, shooter.Id, differed, keeper.Behind > Hold);
	}

	void Note(MatchRecord record, uint opponent, bool differed, bool isSlow)
	{
		record.Judged++;
		record.Disputed += differed ? 1 : 0;
		record.Slow += isSlow ? 1 : 0;
		if (!differed && !isSlow)
			return;

		if (record.Disputers.Count < opponents && !record.Disputers.Contains(opponent))
			record.Disputers.Add(opponent);
	}

	public bool IsSuspicious(Player player) =>
		player.Matches is var record && record.Disputers.Count >= opponents
		// Half of all balls are his to keep.
		&& (record.Disputed >= share * record.Judged || record.Slow >= slowShare * record.Judged / 2);
}
