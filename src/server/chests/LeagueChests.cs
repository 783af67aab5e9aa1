using Zt4Proto;

namespace Server;

/// <summary>Sends players a chest by mail if they have scored many more goals than their opponents in several matches.</summary>
sealed class LeagueChests(World world)
{
	const uint Chest = 30701;
	const string TakenCounter = "league chest";

	readonly int goalsPerChest = world.Settings.Int("chest_config", "league_goal_diff_cost");

	public void AddGoalDifference(Player player, int goalDifference)
	{
		if (world.DailyCounters(player).ContainsKey(TakenCounter))
			return;

		player.GoalsForChest += Math.Max(0, goalDifference);
		if (player.GoalsForChest < goalsPerChest)
			return;

		player.GoalsForChest = 0;
		world.DailyCounters(player)[TakenCounter] = 1;
		world.Mailbox.Post(player, MailKind.MatchReward, [new(Chest, 1)]);
	}

	public GainGoalDiffMsg State(Player player) => new()
	{
		StadiumLv = player.Stadium,
		GoalDiffCount = player.GoalsForChest,
		TodayCanGainedCount = world.DailyCounters(player).ContainsKey(TakenCounter) ? 0 : 1,
		NextTime = world.NextMidnight,
	};
}
