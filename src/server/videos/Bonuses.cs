using Zt4Proto;

namespace Server;

/// <summary>Manages the gift bag in the hub, and the temporary bonuses that players get for watching videos.</summary>
sealed class Bonuses
{
	const int Coins = 1, Diamonds = 2, Points = 3, Fans = 4, AllAttributes = 5;

	readonly World world;
	readonly List<(double Odds, int Seconds, List<Grant> Rewards)> bags = [];
	readonly List<(RandAdsItem Item, int Seconds, int Pause)> bonuses = [];

	public RandAdsConfig Message { get; } = new();

	public Bonuses(World world)
	{
		this.world = world;
		foreach (var row in world.Catalogues.Tables.Read("bags"))
			bags.Add((row.Number("odds"), row.Int("seconds"), row.Grants("rewards")));
		foreach (var row in world.Catalogues.Tables.Read("random-ads"))
		{
			bonuses.Add((row.ToMessage<RandAdsItem>(), row.Int("seconds"), row.Int("pause")));
			if (bonuses[^1].Item.Id != bonuses.Count)
				throw row.Fault($"bonus {bonuses[^1].Item.Id} is out of order");
		}
		Message.Items.Add(bonuses.Select(b => b.Item));
	}

	/// <summary>Returns the gift bag in the hub and the time at which it can be opened.</summary>
	public BagReward Bag(Player player)
	{
		if (player.Bonus.BagReadyAt == 0)
			DrawBag(player, wait: false);
		return new() { RewardType = player.Bonus.Bag, EndTime = world.Now + TimeToBag(player) };
	}

	void DrawBag(Player player, bool wait)
	{
		var draw = world.Random.NextDouble() * bags.Sum(b => b.Odds);
		var kind = bags.FindIndex(b => (draw -= b.Odds) < 0);
		player.Bonus.Bag = Math.Max(0, kind);
		player.Bonus.BagReadyAt = world.Now + (wait ? bags[player.Bonus.Bag].Seconds : 0);
	}

	long TimeToBag(Player player) => world.RemainingWait(player.Bonus.BagReadyAt, bags[player.Bonus.Bag].Seconds);

	public bool HasBag(Player player) => player.Bonus.BagReadyAt != 0 && TimeToBag(player) == 0;

	public List<Grant> TakeBag(Player player)
	{
		var rewards = bags[player.Bonus.Bag].Rewards;
		DrawBag(player, wait: true);
		return rewards;
	}

	/// <summary>
	/// Returns the bonus that the player can get for watching a video. Its id is 0 during the cooldown, or if the player already has a
	/// bonus for their next win.
	/// </summary>
	public GetNextRandAds Next(Player player)
	{
		var bonus = player.Bonus;
		if (TimeToNextOffer(player) > 0 || bonus.NextWinBonus != 0)
			return new();
		if (bonus.OfferedBonus == 0)
			bonus.OfferedBonus = world.Random.Next(bonuses.Count) + 1;
		return new() { Id = bonus.OfferedBonus };
	}

	/// <summary>Starts the offered bonus after the player has watched a video.</summary>
	public StartAdsAddition Start(Session session)
	{
		var player = session.Player;
		var bonus = player.Bonus;
		if (Next(player).Id is var id && (id == 0 || !session.TryUseVideo()))
			return new() { NextTime = bonus.NextOfferAt, EndTime = world.Now };

		var (_, seconds, pause) = bonuses[id - 1];
		(bonus.OfferedBonus, bonus.NextOfferAt) = (0, world.Now + pause);
		if (id == AllAttributes)
		{
			bonus.AttributesUntil = world.Now + seconds;
			SendAttributes(session);
		}
		else
			bonus.NextWinBonus = id;
		ScheduleEnd(player);
		return new() { Id = id, EndTime = world.Now + seconds, NextTime = bonus.NextOfferAt };
	}

	/// <summary>Returns the player's active attribute bonus, or null.</summary>
	public StartAdsAddition? ActiveAttributeBonus(Player player) =>
		AttributeBonus(player) > 0
			? new() { Id = AllAttributes, EndTime = player.Bonus.AttributesUntil, NextTime = player.Bonus.NextOfferAt }
			: null;

	/// <summary>
	/// Notifies the client when the active bonus ends and when the next one is offered. Call this after each login, because a restart of
	/// the server deletes the timers.
	/// </summary>
	public void ScheduleEnd(Player player)
	{
		if (AttributeBonusTimeLeft(player) is > 0 and var seconds)
			SendLater(player.Id, seconds, SendAttributes);
		if (TimeToNextOffer(player) is > 0 and var pause)
			SendLater(player.Id, pause, online => online.Send(Next(online.Player)));
	}

	void SendAttributes(Session session) => world.Profiles.Push(session, PLAYER_DATA.PpAttributes);

	void SendLater(uint player, long seconds, Action<Session> send) => world.Scheduler.After(seconds + 1, () =>
	{
		if (world.Online.TryGetValue(player, out var session))
			send(session);
	});

	long TimeToNextOffer(Player player) => world.RemainingWait(player.Bonus.NextOfferAt, bonuses.Max(static b => b.Pause));

	long AttributeBonusTimeLeft(Player player) => world.RemainingWait(player.Bonus.AttributesUntil, bonuses[AllAttributes - 1].Seconds);

	/// <summary>Returns by how much the player's active bonus increases each attribute.</summary>
	public int AttributeBonus(Player player) => AttributeBonusTimeLeft(player) > 0 ? bonuses[AllAttributes - 1].Item.Count : 0;

	/// <summary>Adds the player's video bonus, such as extra coins, to the rewards of a win.</summary>
	public void AddToWin(Player player, LastResult win)
	{
		(win.Bonus, player.Bonus.NextWinBonus) = (player.Bonus.NextWinBonus, 0);
		if (win.Bonus == 0)
			return;
		var count = bonuses[win.Bonus - 1].Item.Count;
		switch (win.Bonus)
		{
			case Coins: win.Coins += count; break;
			case Diamonds: win.Diamonds += count; break;
			case Points: win.Points += world.Leagues.AddPoints(player, count); break;
			case Fans: player.Fans += count; break;
		}
	}
}
