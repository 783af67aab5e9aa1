using Zt4Proto;

namespace Server;

/// <summary>
/// Offers players a chest after a match in which they have reached a new level. The first chest is free. For later ones, players have to
/// watch a video.
/// </summary>
sealed class LevelChests(World world)
{
	readonly List<PlayerLvUpReward> rows = [.. world.Catalogues.Tables.Read("player-levels")
		.Select(r => new PlayerLvUpReward { Lv = r.Int("lv"), RewardId = r.Item("reward_id") })];

	public PlayerLvUpRewardConfig Message => new() { Lv1RewardId = rows[0].RewardId, Rewards = { rows } };

	/// <summary>Returns the id of the chest that players get when they go from this player level to the next.</summary>
	uint Chest(int level) => rows[(level - 1) % rows.Count].RewardId;

	const string FirstChest = "level chest";

	/// <summary>
	/// Ends the offer to open the chest for a new level when the player returns to the hub or starts another match. If the client couldn't
	/// show the offer, or if the player has never opened such a chest, they get the chest by mail.
	/// </summary>
	/// <param name="wasInterrupted">
	/// Whether the client couldn't show the offer, because the player was invited to a match or has just played against another person
	/// </param>
	public void OnMatchLeft(Player player, bool wasInterrupted)
	{
		if (wasInterrupted || !player.Awards.FreeFirstUses.Contains(FirstChest))
			SendByMail(player);
		player.Awards.UnclaimedChestLevel = 0;
	}

	/// <summary>Sends the chest for a new level by mail if the player hasn't opened it yet.</summary>
	public void SendByMail(Player player)
	{
		if (player.Awards.UnclaimedChestLevel == 0)
			return;

		world.Mailbox.Post(player, MailKind.MatchReward, [new(Chest(player.Awards.UnclaimedChestLevel), 1)]);
		player.Awards.UnclaimedChestLevel = 0;
	}

	public Gift? Take(Session session)
	{
		var player = session.Player;
		if (player.Awards.UnclaimedChestLevel == 0
			|| !session.TryTakeFreeFirstUse(FirstChest) && !session.TryUseVideo(SpecialTicket.LevelReward))
			return null;

		var chest = Chest(player.Awards.UnclaimedChestLevel);
		player.Awards.UnclaimedChestLevel = 0;
		return world.Gifts.GiveInAnswer(session, [new(chest, 1)], "level chest")[0];
	}
}
