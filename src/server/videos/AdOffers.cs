using Zt4Proto;

namespace Server;

/// <summary>Manages the rewards that players get for watching videos. Each type of reward has a daily limit.</summary>
sealed class AdOffers
{
	public const uint SkillItems = 1, Card = 2, DoubleWin = 3, UndoDefeat = 4, Energy = 6, Bag = 7,
		Diamonds = 12, Coins = 13, OtherTask = 14, ExtraBall = 15;

	readonly World world;
	readonly Dictionary<uint, (int DailyLimit, uint Item, List<Grant> Rewards)> offers = [];

	public AdOffers(World world)
	{
		this.world = world;
		foreach (var row in world.Catalogues.Tables.Read("ads"))
		{
			// The rewards "skill" and "equipment" in ads.csv don't name a specific item, because the player chooses the item or it changes
			// daily.
			var isChosenLater = row.Text("rewards").Split('>')[0] is "" or "skill" or "equipment";
			var rewards = isChosenLater ? [] : row.Grants("rewards");
			if (!offers.TryAdd(row.UInt("ads_id"), (row.Int("remain_count"), row.UInt("reward_global_id"), rewards)))
				throw row.Fault("this place appears twice");
		}
	}

	static string CounterName(uint id) => $"ad {id}";

	/// <summary>Returns how many more videos the player can watch today for this type of reward.</summary>
	public int RemainingToday(Player player, uint id) => offers[id].DailyLimit - world.DailyCounters(player).GetValueOrDefault(CounterName(id));

	uint CardOfTheDay(Player player)
	{
		var bonus = player.Bonus;
		if (bonus.CardDay != world.Day || bonus.Card == 0)
			(bonus.CardDay, bonus.Card) = (world.Day, world.Gifts.Chests.RandomEquipment(player, EquipRarity.Common));
		return bonus.Card;
	}

	AdsRecord Record(Player player, uint id) => new()
	{
		AdsId = id,
		RemainCount = RemainingToday(player, id),
		NextResetTime = world.NextMidnight,
		RewardGlobalId = id == Card ? CardOfTheDay(player) : offers[id].Item,
	};

	public AdsAllRecords Message(Player player) => new() { Records = { offers.Keys.Select(id => Record(player, id)) } };

	public AdsResetTime? Status(Player player, uint id)
	{
		if (!offers.ContainsKey(id))
			return null;

		var record = Record(player, id);
		return new() { AdsId = id, RemainCount = record.RemainCount, NextResetTime = record.NextResetTime, RewardGlobalId = record.RewardGlobalId };
	}

	/// <summary>Gives coins or diamonds to a player who has watched a video because they couldn't afford something.</summary>
	public Grant? TakeMoney(Session session, uint id)
	{
		if (!TryUse(session, id))
			return null;

		world.Gifts.Give(session.Player, offers[id].Rewards, "video");
		return offers[id].Rewards[0];
	}

	/// <summary>
	/// Pays for a reward with an ad ticket or, if the player has none, with a watched video. Only videos count towards the daily limit.
	/// Returns false if the limit is reached, or if the player has neither a ticket nor a watched video.
	/// </summary>
	bool TryUse(Session session, uint id, SpecialTicket kind = SpecialTicket.None)
	{
		var player = session.Player;
		if (RemainingToday(player, id) <= 0 || !session.TryUseVideo(kind))
			return false;

		if (!session.Videos.UsedTicket)
			world.DailyCounters(player)[CounterName(id)] = world.DailyCounters(player).GetValueOrDefault(CounterName(id)) + 1;
		return true;
	}

	/// <summary>Redeems a watched video for a reward, and tells the client how many more videos the player can watch today.</summary>
	public bool TryPay(Session session, uint id)
	{
		if (!TryUse(session, id))
			return false;

		session.Send(Status(session.Player, id)!);
		return true;
	}

	public AdsReward Take(Session session, uint id, int choice)
	{
		var player = session.Player;
		var answer = new AdsReward { AdsId = id, Params = choice };
		if (!offers.ContainsKey(id))
			return answer;

		var rewards = Rewards(session, player, id, choice);
		var gifts = world.Gifts.Give(player, rewards ?? [], "video");
		// The client adds all other rewards to values that the player already sees, such as the result of their last match.
		if (id is SkillItems or Card or Bag)
			world.Gifts.EnsureSeen(session, gifts);
		foreach (var gift in gifts)
		{
			answer.RewardGlobalId.Add(gift.Item);
			answer.RewardCount.Add(gift.Count);
			if (gift.IsChest)
				answer.Chests.Add(gift.Content);
		}
		answer.Successed = rewards != null;
		answer.RemainCount = RemainingToday(player, id);
		return answer;
	}

	List<Grant>? Rewards(Session session, Player player, uint id, int choice)
	{
		switch (id)
		{
			// After a video for coins or diamonds, the client sends two requests. The first one has already paid the player in TakeMoney,
			// so don't pay them again.
			case Diamonds or Coins:
				return [];
			case SkillItems when choice == 0:
				return TryUse(session, id) ? RandomSkills(player) : null;
			case SkillItems:
				return world.Catalogues.Skills.Skills.TryGetValue((uint)choice, out var skill)
					&& skill.SkillData.StadiumLv <= player.Stadium && TryUse(session, id)
					? [new(world.Catalogues.Items.GlobalIdOf(ECSIndexes.Types.IndexType.Skill, (uint)choice), 2)] : null;
			case Card:
				var card = CardOfTheDay(player);
				return TryUse(session, id) ? [new(card, 2)] : null;
			case DoubleWin:
				return DoubleLastWin(session, player);
			case UndoDefeat:
				return UndoLastDefeat(session, player);
			case Bag:
				return world.Bonuses.HasBag(player) && TryUse(session, id) ? world.Bonuses.TakeBag(player) : null;
			default:
				return TryUse(session, id) ? offers[id].Rewards : null;
		}
	}

	/// <summary>Returns random skills that the player's stadiums have unlocked.</summary>
	List<Grant> RandomSkills(Player player)
	{
		const int SkillCount = 3;
		var unlockedSkills = world.Catalogues.Skills.Skills.Values
			.Where(s => s.SkillData.StadiumLv <= player.Stadium)
			.Select(static s => s.SkillId).ToArray();
		return [.. Enumerable.Range(0, SkillCount)
			.Select(_ => unlockedSkills[world.Random.Next(unlockedSkills.Length)]).GroupBy(static s => s)
			.Select(g => new Grant(world.Catalogues.Items.GlobalIdOf(ECSIndexes.Types.IndexType.Skill, g.Key), g.Count()))];
	}

	/// <summary>Gives the player the rewards of their last win again, in return for a watched video. The first time is free.</summary>
	List<Grant>? DoubleLastWin(Session session, Player player)
	{
		if (player.Matches.Last is not { Won: true, Claimed: false, Coins: > 0 } last
			|| !session.TryTakeFreeFirstUse("doubled win") && !TryUse(session, DoubleWin, SpecialTicket.WonMatch))
			return null;

		last.Claimed = true;
		world.Leagues.AddPoints(player, last.Points);
		return [new(Wallet.CoinItem, last.Coins), new(Wallet.DiamondItem, last.Diamonds)];
	}

	/// <summary>Refunds the coins and league points of the player's last defeat, in return for a watched video.</summary>
	List<Grant>? UndoLastDefeat(Session session, Player player)
	{
		if (player.Matches.Last is not { Won: false, Claimed: false } last || last is { Coins: <= 0, Points: 0 }
			|| !TryUse(session, UndoDefeat, SpecialTicket.LostMatch))
			return null;

		last.Claimed = true;
		world.Leagues.AddPoints(player, -last.Points);
		return last.Coins > 0 ? [new(Wallet.CoinItem, last.Coins)] : [];
	}
}
