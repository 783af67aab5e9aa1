using Zt4Proto;

namespace Server;

/// <summary>Gives rewards to players and sends their new balances and items to the client.</summary>
sealed class Gifts(World world)
{
	public ChestDraw Chests { get; } = new(world);

	/// <summary>
	/// Gives the player a reward and updates the client's data, but doesn't show the reward. The caller has to send a message that shows it.
	/// </summary>
	public List<Gift> Give(Player player, IEnumerable<Grant> grants, string cause)
	{
		var giver = new RewardGiver(world, player, cause);
		List<Gift> gifts = [];
		foreach (var grant in grants)
			gifts.AddRange(giver.Give(grant));
		if (world.Online.TryGetValue(player.Id, out var session) && session.HasProfile)
			giver.SendUpdates(session);
		world.Vip.Rise(player);
		return gifts;
	}

	/// <summary>Gives the player a reward and shows it in a reward window.</summary>
	public void GiveAndShow(Session session, IEnumerable<Grant> grants, string cause, string window = "")
	{
		var gifts = Give(session.Player, grants, cause);
		session.Send(new GainRewardMsg { GainType = window, Rewards = { gifts.Select(g => g.AsPackage()) } });
	}
}
