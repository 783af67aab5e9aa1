using Zt4Proto;

namespace Server;

/// <summary>A chest for every level risen. It is offered on the way out of that match; who says no to it has left it. The first one is a gift.</summary>
sealed class LevelChests(World world)
{
	readonly List<PlayerLvUpReward> rows = [.. world.Catalogues.Tables.Read("player-levels")
		.Select(r => new PlayerLvUpReward { Lv = r.Int("lv"), RewardId = r.Item("reward_id") })];

	public PlayerLvUpRewardConfig Message => new() { Lv1RewardId = rows[0].RewardId, Rewards = { rows } };

	/// <summary>The game shows the chest of the level that was left: keep the rule.</summary>
	uint Chest(int level) => rows[(level - 1) % rows.Count].RewardId;

	const string First = "level chest";

	/// <summary>The player has left the match's end behind him.</summary>
	/// <param name="isCalled">somebody waits for him, and he may have had no time to answer</param>
	public void OnMatchLeft(Player player, bool isCalled)
	{
		if (isCalled || !player.Awards.Firsts.Contains(First))
			SendByMail(player);
		player.Awards.LevelChest = 0;
	}

	/// <summary>Whose game or link broke off before he could answer finds the chest in his mail.</summary>
	public void SendByMail(Player player)
	{
		if (player.Awards.LevelChest == 0)
			return;

		world.Mailbox.Post(player, MailKind.MatchReward, [new(Chest(player.Awards.LevelChest), 1)]);
		player.Awards.LevelChest = 0;
	}

	public Gift? Take(Session session)
	{
		var player = session.Player;
		if (player.Awards.LevelChest == 0 || !session.ClaimFirstTime(First) && !session.TryUseVideo(SpecialTicket.LevelReward))
			return null;

		var chest = Chest(player.Awards.LevelChest);
		player.Awards.LevelChest = 0;
		return world.Gifts.Give(player, [new(chest, 1)], "level chest")[0];
	}
}
