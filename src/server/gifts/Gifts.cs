using Zt4Proto;

namespace Server;

/// <summary>Gives rewards to players and sends their new balances and items to the client.</summary>
sealed class Gifts(World world)
{
	/// <summary>The type of rewards that the response to the client's request also contains.</summary>
	const string ShownInAnswer = "answer";

	/// <summary>How many rewards the server remembers for each player until the client confirms them.</summary>
	const int MaxUnconfirmed = 30;

	public ChestDraw Chests { get; } = new(world);

	/// <summary>
	/// Gives the player a reward and updates the client's data, but doesn't show the reward. The caller has to send a message that shows
	/// it.
	/// </summary>
	public List<Gift> Give(Player player, IEnumerable<Grant> grants, string cause)
	{
		var giver = new RewardGiver(world, player, cause);
		List<Gift> gifts = [];
		foreach (var grant in grants)
			gifts.AddRange(giver.Give(grant));
		if (world.Online.TryGetValue(player.Id, out var session) && session.HasLoadedProfile)
			giver.SendUpdates(session);
		world.Vip.UpdateLevel(player);
		return gifts;
	}

	/// <summary>
	/// Gives the player a reward that the response to their request will show. If the client doesn't receive the response, or if the player
	/// has left the page, the client shows the reward in a reward window.
	/// </summary>
	public List<Gift> GiveInAnswer(Session session, IEnumerable<Grant> grants, string cause)
	{
		var gifts = Give(session.Player, grants, cause);
		EnsureSeen(session, gifts);
		return gifts;
	}

	/// <summary>Makes sure that the player sees a reward even if the client doesn't show the response that contains it.</summary>
	public void EnsureSeen(Session session, IReadOnlyCollection<Gift> gifts)
	{
		// Send this message after the response.
		if (gifts.Count > 0 && StoreUntilConfirmed(session, gifts) is > 0 and var id)
			world.AfterRequest(() => Send(session, gifts, ShownInAnswer, id));
	}

	/// <summary>Gives the player a reward and shows it in a reward window.</summary>
	public void GiveAndShow(Session session, IEnumerable<Grant> grants, string cause, string window = "") =>
		Show(session, Give(session.Player, grants, cause), window);

	public void Show(Session session, IReadOnlyCollection<Gift> gifts, string window) =>
		Send(session, gifts, window, StoreUntilConfirmed(session, gifts, window));

	/// <summary>Shows a player a reward in a reward window, or after their next login if they are offline.</summary>
	public void Show(Player player, IReadOnlyCollection<Gift> gifts)
	{
		if (gifts.Count == 0)
			return;

		var id = StoreUntilConfirmed(player, gifts, "");
		if (world.Online.TryGetValue(player.Id, out var session) && session.CanConfirmRewards)
			Send(session, gifts, "", id);
	}

	static void Send(Session session, IEnumerable<Gift> gifts, string window, uint id) =>
		session.Send(new GainRewardMsg { Id = id, GainType = window, Rewards = { gifts.Select(static g => g.AsPackage()) } });

	/// <summary>Stores a reward until the client confirms it.</summary>
	/// <returns>The id of the reward, or 0 if the client is too old to confirm rewards</returns>
	static uint StoreUntilConfirmed(Session session, IEnumerable<Gift> gifts, string window = "") =>
		session.CanConfirmRewards ? StoreUntilConfirmed(session.Player, gifts, window) : 0;

	static uint StoreUntilConfirmed(Player player, IEnumerable<Gift> gifts, string window)
	{
		var reward = new GainRewardMsg { Id = ++player.LastRewardId, GainType = window };
		reward.Rewards.Add(gifts.Select(static g => new PackageItem { Id = g.Item, Count = (uint)g.Count, Content = g.Content }));
		player.UnconfirmedRewards.Add(reward);
		if (player.UnconfirmedRewards.Count > MaxUnconfirmed)
			player.UnconfirmedRewards.RemoveAt(0);
		return reward.Id;
	}

	/// <summary>Forgets the rewards that the client has received. The first call after a login sends all others again.</summary>
	/// <param name="id">The last reward that the client has received</param>
	public void Confirm(Session session, uint id)
	{
		var rewards = session.Player.UnconfirmedRewards;
		while (rewards.Count > 0 && rewards[0].Id <= id)
			rewards.RemoveAt(0);
		if (session.CanConfirmRewards)
			return;

		session.CanConfirmRewards = true;
		// If the database was restored from a backup, the client already knows higher ids.
		session.Player.LastRewardId = Math.Max(session.Player.LastRewardId, id);
		foreach (var reward in rewards)
			SendAgain(session, reward);
	}

	void SendAgain(Session session, GainRewardMsg reward)
	{
		// Send the items again, too, so that the client marks them as new.
		var giver = new RewardGiver(world, session.Player, "");
		foreach (var item in reward.Rewards)
			giver.IncludeInUpdate(item.Content);
		giver.SendUpdates(session);

		var gifts = reward.Rewards
			.Select(item => new Gift(item.Id, (int)item.Count, item.Content, Gift.HasChest(world.Catalogues.Items[item.Id].Kind)));
		Send(session, gifts, reward.GainType, reward.Id);
	}
}
