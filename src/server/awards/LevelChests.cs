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

	/// <summary>Returns the id of the chest that players get for reaching this player level.</summary>
	uint Chest(int level) => rows[(level - 1) % rows.Count].RewardId;

	const string First = "level chest";

	/// <summary>
	/// When a player returns to the hub, ends the offer to open the chest for a new level. If an invitation interrupted the player, or if they
	/// have never opened such a chest, they get it by mail.
	/// </summary>
	/// <param name="wasInterrupted">Whether an invitation to a match interrupted the player before they could open the chest</param>
	public void OnMatchLeft(Player player, bool wasInterrupted)
	{
		if (wasInterrupted || !player.Awards.Firsts.Contains(First))
			SendByMail(player);
		player.Awards.LevelChest = 0;
	}

	/// <summary>Sends the chest for a new level by mail if the player hasn't opened it yet.</summary>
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
