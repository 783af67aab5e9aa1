using Zt4Proto;

namespace Server;

/// <summary>A chest for every level risen. One that is not taken before the next rise lapses.</summary>
sealed class LevelChests(World world)
{
	readonly List<PlayerLvUpReward> rows = [.. world.Catalogues.Tables.Read("player-levels")
		.Select(r => new PlayerLvUpReward { Lv = r.Int("lv"), RewardId = r.Item("reward_id") })];

	public PlayerLvUpRewardConfig Message => new() { Lv1RewardId = rows[0].RewardId, Rewards = { rows } };

	/// <summary>The game shows the chest of the level that was left: keep the rule.</summary>
	uint Chest(int level) => rows[(level - 1) % rows.Count].RewardId;

	public Gift? Take(Session session)
	{
		var player = session.Player;
		if (player.Awards.LevelChest == 0 || !session.IsFirst("level chest") && !session.HasWatched(SpecialTicket.LevelReward))
			return null;

		var chest = Chest(player.Awards.LevelChest);
		player.Awards.LevelChest = 0;
		return world.Gifts.Give(player, [new(chest, 1)], "level chest")[0];
	}
}
