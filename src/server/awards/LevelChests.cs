using Zt4Proto;

namespace Server;

/// <summary>
/// Offers a chest after a match in which the player has reached a new level. The first chest is free; for the others, the player has to
/// watch a video. The offer ends when the player leaves the result screen.
/// </summary>
sealed class LevelChests(World world)
{
	readonly List<PlayerLvUpReward> rows = [.. world.Catalogues.Tables.Read("player-levels")
		.Select(r => new PlayerLvUpReward { Lv = r.Int("lv"), RewardId = r.Item("reward_id") })];

	public PlayerLvUpRewardConfig Message => new() { Lv1RewardId = rows[0].RewardId, Rewards = { rows } };

	/// <summary>Returns the id of the chest for a player level. The client uses the same formula.</summary>
	uint Chest(int level) => rows[(level - 1) % rows.Count].RewardId;

	const string First = "level chest";

	/// <summary>Called when the player leaves the result screen of a match.</summary>
	/// <param name="isCalled">Whether an invitation may have interrupted the player</param>
	public void OnMatchLeft(Player player, bool isCalled)
	{
		if (isCalled || !player.Awards.Firsts.Contains(First))
			SendByMail(player);
		player.Awards.LevelChest = 0;
	}

	/// <summary>Sends the offered level chest by mail, for players who were interrupted before they could open it.</summary>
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
