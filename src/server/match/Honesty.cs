namespace Server;

/// <summary>
/// Remembers where the reports of two people differed. One of them may lie, nobody knows who;
/// but whoever differs with many opponents meets robots only.
/// </summary>
sealed class Honesty(World world)
{
	readonly double share = world.Settings.Numbers("match", "suspicion")[0];
	readonly int opponents = (int)world.Settings.Numbers("match", "suspicion")[1];

	public void Note(Side shooter, Side keeper)
	{
		if (shooter.Report == null || keeper.Report == null)
			return;

		Note(world.Players[shooter.Id].Matches, keeper.Id, shooter.Report != keeper.Report);
		Note(world.Players[keeper.Id].Matches, shooter.Id, shooter.Report != keeper.Report);
	}

	void Note(MatchRecord record, uint opponent, bool differed)
	{
		record.Judged++;
		if (!differed)
			return;

		record.Disputed++;
		if (record.Disputers.Count < opponents && !record.Disputers.Contains(opponent))
			record.Disputers.Add(opponent);
	}

	public bool IsSuspicious(Player player) =>
		player.Matches.Disputers.Count >= opponents && player.Matches.Disputed >= share * player.Matches.Judged;
}
