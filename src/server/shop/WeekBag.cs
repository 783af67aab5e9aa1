using Zt4Proto;

namespace Server;

/// <summary>Sells the weekly bag, which each player can buy once per week for diamonds.</summary>
sealed class WeekBag(World world)
{
	/// <summary>How many cards the weekly bag contains for the ball, and how many for the gloves.</summary>
	const int Cards = 10;

	readonly GiftBags.Bag bag = world.GiftBags.WeeklyBag;

	long Week => world.Leagues.Clock.Week;

	bool IsBought(Player player) => !World.IsOutdated(player.Shop.LastPurchasePeriods.GetValueOrDefault(bag.Product), Week);

	/// <summary>Returns cards for the best common ball and the best common gloves that the player has unlocked.</summary>
	IEnumerable<Grant> Equipment(Player player)
	{
		var unlocked = world.Catalogues.Wear.Equipment.Values
			.Where(e => e.Rarity == (int)EquipRarity.Common && e.StadiumLv <= player.Stadium);
		return new[] { Part.Ball, Part.Gloves }
			.Select(part => new Grant(unlocked.Where(e => e.Part == (int)part).MaxBy(static e => e.StadiumLv)!.EquipId, Cards));
	}

	public ActivityStoreMsg Message(Player player) => new()
	{
		GiftBags =
		{
			new GiftBag
			{
				Id = bag.Id,
				Price = (int)bag.Price,
				GiftChests = { bag.Gifts.Select(static g => new GiftChest { Id = g.Item / 100, Lv = (int)g.Item % 100, Count = g.Count }) },
				GiftEquips = { Equipment(player).Select(static g => new GiftEquip { Id = g.Item, Count = g.Count }) },
				StartTime = world.Leagues.Clock.WeekStart,
				EndTime = world.Leagues.Clock.WeekStart + 7 * 86400,
				MaxCount = 1,
				ShopedCount = IsBought(player) ? 1 : 0,
			},
		},
	};

	public ASShopGiftBagMsg Buy(Session session, uint id)
	{
		var player = session.Player;
		var answer = new ASShopGiftBagMsg { GiftBagId = id };
		if (id != bag.Id || IsBought(player) || !world.Wallet.PayDiamonds(player, (int)bag.Price, "bag of the week"))
			return answer;

		player.Shop.LastPurchasePeriods[bag.Product] = Week;
		foreach (var gift in world.Gifts.GiveInAnswer(session, [.. bag.Gifts, .. Equipment(player)], "bag of the week"))
			if (gift.IsChest)
				answer.GiftChestsContent.Add(gift.Content);
			else
				answer.GiftEquips.Add(new GiftEquip { Id = gift.Item, Count = gift.Count });
		(answer.Count, answer.Succeeded) = (1, true);
		return answer;
	}
}
