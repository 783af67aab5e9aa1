using Zt4Proto;

namespace Server;

/// <summary>A chest for every level risen. It is offered on the way out of that match; who does not take it then has left it.</summary>
sealed class LevelChests(World world)
{
	readonly List<PlayerLvUpReward> rows = [.. world.Catalogues.Tables.Read("player-levels")
		.Select(r => new PlayerLvUpReward { Lv = r.Int("lv"), RewardId = r.Item("reward_id") })];

	public PlayerLvUpRewardConfig Message => new() { Lv1RewardId = rows[0].RewardId, Rewards = { rows } };

	/// <summary>The game shows the chest of the level that was left: keep the rule.</summary>
	uint Chest(int level) => rows[(level - 1) % rows.Count].RewardId;

	/// <summary>The player has left the match's end behind him.</summary>
	public static void Lapse(Player player) => player.Awards.LevelChest = 0;

	/// <summary>He goes straight on to another match. After one between people his game has offered nothing, so that no friend waits: the chest comes by mail.</summary>
	public void PlayOn(Player player)
	{
		if (player.Matches.Last?.AgainstPerson == true)
			BreakOff(player);
		Lapse(player);
	}

	/// <summary>Whose game or link broke off before he could answer finds the chest in his mail.</summary>
	public void BreakOff(Player player)
	{
		if (player.Awards.LevelChest == 0)
			return;

		world.Mailbox.Post(player, MailKind.MatchReward, [new(Chest(player.Awards.LevelChest), 1)]);
		Lapse(player);
	}

	public Gift? Take(Session session)
	{
		var player = session.Player;
		if (player.Awards.LevelChest == 0 || !session.IsFirst("level chest") && !session.HasWatched(SpecialTicket.LevelReward))
			return null;

		var chest = Chest(player.Awards.LevelChest);
		Lapse(player);
		return world.Gifts.Give(player, [new(chest, 1)], "level chest")[0];
	}
}
