using Zt4Proto;

namespace Server;

/// <summary>Sends players a chest by mail if they have scored many more goals than their opponents in several matches.</summary>
sealed class LeagueChests(World world)
{
	const uint Chest = 30701;
	const string Taken = "league chest";

	readonly int cost = world.Settings.Int("chest_config", "league_goal_diff_cost");

	public void AddGoals(Player player, int ahead)
	{
		if (world.DailyCounters(player).ContainsKey(Taken))
			return;

		player.GoalsForChest += Math.Max(0, ahead);
		if (player.GoalsForChest < cost)
			return;

		player.GoalsForChest = 0;
		world.DailyCounters(player)[Taken] = 1;
		world.Mailbox.Post(player, MailKind.MatchReward, [new(Chest, 1)]);
	}

	public GainGoalDiffMsg State(Player player) => new()
	{
		StadiumLv = player.Stadium,
		GoalDiffCount = player.GoalsForChest,
		TodayCanGainedCount = world.DailyCounters(player).ContainsKey(Taken) ? 0 : 1,
		NextTime = world.NextMidnight,
	};
}
