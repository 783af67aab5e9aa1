using Zt4Proto;

namespace Server;

/// <summary>
/// Manages the daily offers of the store: cards for three pieces of equipment, and three discounted items for which players watch a video.
/// </summary>
sealed class DailyShop
{
	readonly World world;
	readonly int[] prices, cards;
	readonly int maxPurchases;
	readonly List<DiscountRule> discountRules = [];

	/// <summary>
	/// By how many diamonds the price of a daily offer rises with each purchase on the same day, for common, rare and epic equipment.
	/// </summary>
	static readonly int[] priceSteps = [1, 4, 20];

	/// <summary>Returns the price class of a piece of equipment: 2 for epic, 1 for rare and 0 for common equipment.</summary>
	int PriceClass(uint item) => (EquipRarity?)world.Catalogues.Wear.Equipment.GetValueOrDefault(item)?.Rarity switch
	{
		EquipRarity.Epic => 2,
		EquipRarity.Rare => 1,
		_ => 0,
	};

	sealed record DiscountRule(int Type, int MinAmount, int MaxAmount, int MinDiscount, int MaxDiscount, int GemPrice, int CoinPrice);

	public DailyShop(World world)
	{
		this.world = world;
		prices = [.. world.Settings.Numbers("DailyEquip", "price").Select(n => (int)n)];
		cards = [.. world.Settings.Numbers("DailyEquip", "cards").Select(n => (int)n)];
		maxPurchases = world.Settings.Int("DailyStoreConfig", "max_count");
		foreach (var row in world.Catalogues.Tables.Read("discounts"))
			discountRules.Add(new(row.Int("type_id"), row.Int("min_amount"), row.Int("max_amount"), row.Int("min_off"), row.Int("max_off"),
				row.Int("backup_price_gem"), row.Int("backup_price_coin")));
	}

	/// <summary>Returns the player's daily offers, with new ones if a new day has begun.</summary>
	Shop TodaysOffers(Player player)
	{
		var shop = player.Shop;
		if (World.IsOutdated(shop.Day, world.Day) || shop.Equipment == null || shop.Discounts == null)
		{
			shop.Day = world.Day;
			shop.LastDiscounts = shop.Discounts;
			shop.Equipment = DrawEquipment(player);
			shop.Discounts = DrawDiscounts(player, [shop.Equipment.CommonEquipId, shop.Equipment.RareEquipId, shop.Equipment.EpicEquipId]);
		}
		return shop;
	}

	DailyEquip DrawEquipment(Player player)
	{
		var common = world.Gifts.Chests.RandomEquipment(player, EquipRarity.Common);
		var rare = world.Gifts.Chests.RandomEquipment(player, EquipRarity.Rare, common);
		var epic = world.Gifts.Chests.RandomEquipment(player, EquipRarity.Epic, common, rare);
		return new()
		{
			LastRefreshTime = world.Day * 86400,
			CommonEquipId = common,
			CommonPrice = prices[PriceClass(common)],
			RareEquipId = rare,
			RarePrice = prices[PriceClass(rare)],
			EpicEquipId = epic,
			EpicPrice = prices[PriceClass(epic)],
		};
	}

	public DailyStore Message(Session session)
	{
		var shop = TodaysOffers(session.Player);
		session.ShownOffersDay = shop.Day;
		return new()
		{
			Config = new() { RefreshTime = world.Settings.Int("DailyStoreConfig", "refresh_time"), DiscountRate = 1, MaxCount = maxPurchases },
			Equip = shop.Equipment,
		};
	}

	/// <summary>Whether the client still shows the daily offers of a previous day.</summary>
	public bool HasOldOffers(Session session) => session.ShownOffersDay != TodaysOffers(session.Player).Day;

	public int BuyEquipment(Session session, uint id)
	{
		var player = session.Player;
		var offer = TodaysOffers(player).Equipment;
		var kind = id == offer.CommonEquipId ? 0 : id == offer.RareEquipId ? 1 : id == offer.EpicEquipId ? 2 : -1;
		if (kind < 0)
			return 0;

		var (bought, price) = kind switch
		{
			0 => (offer.CommonShopedCount, offer.CommonPrice),
			1 => (offer.RareShopedCount, offer.RarePrice),
			_ => (offer.EpicShopedCount, offer.EpicPrice),
		};
		var priceClass = PriceClass(id);
		if (bought >= maxPurchases || world.Gifts.Chests.CardsMissing(player, id) <= 0
			|| !world.Wallet.PayDiamonds(player, price + bought * priceSteps[priceClass], "daily equipment"))
			return 0;

		_ = kind switch { 0 => offer.CommonShopedCount++, 1 => offer.RareShopedCount++, _ => offer.EpicShopedCount++ };
		world.Gifts.GiveInAnswer(session, [new(id, cards[priceClass])], "daily equipment");
		return cards[priceClass];
	}

	public DiscountStoreMsg Discounts(Player player) => TodaysOffers(player).Discounts;

	DiscountStoreMsg DrawDiscounts(Player player, List<uint> offered)
	{
		var offer = new DiscountStoreMsg { LastRefreshTime = world.NextMidnight, Id = (uint)world.Day };
		DiscountRule[] drawn = [.. discountRules.OrderBy(_ => world.Random.Next()).Take(3)];
		var first = DrawDiscount(player, drawn[0], offered);
		(offer.Type1, offer.Type1Id, offer.Type1Count, offer.Type1DiscountRate) = (drawn[0].Type, first.Item, first.Count, first.Discount);
		(offer.Type1GemPrice, offer.Type1CoinPrice, offer.Type1OriginalPrice) = (first.GemPrice, first.CoinPrice, first.OriginalPrice);
		var second = DrawDiscount(player, drawn[1], offered);
		(offer.Type2, offer.Type2Id, offer.Type2Count, offer.Type2DiscountRate) =
			(drawn[1].Type, second.Item, second.Count, second.Discount);
		(offer.Type2GemPrice, offer.Type2CoinPrice, offer.Type2OriginalPrice) = (second.GemPrice, second.CoinPrice, second.OriginalPrice);
		var third = DrawDiscount(player, drawn[2], offered);
		(offer.Type3, offer.Type3Id, offer.Type3Count, offer.Type3DiscountRate) = (drawn[2].Type, third.Item, third.Count, third.Discount);
		(offer.Type3GemPrice, offer.Type3CoinPrice, offer.Type3OriginalPrice) = (third.GemPrice, third.CoinPrice, third.OriginalPrice);
		return offer;
	}

	(uint Item, int Count, int Discount, float GemPrice, int CoinPrice, int OriginalPrice) DrawDiscount(
		Player player, DiscountRule rule, List<uint> offered)
	{
		var item = rule.Type switch
		{
			1 => FreeChests.Equipment,
			2 => world.Gifts.Chests.RandomEquipment(player, EquipRarity.Common, offered),
			3 => world.Gifts.Chests.RandomEquipment(player, EquipRarity.Rare, offered),
			4 => world.Gifts.Chests.RandomEquipment(player, EquipRarity.Epic, offered),
			5 => world.Catalogues.Items.GlobalIdOf(ECSIndexes.Types.IndexType.Skill, world.Gifts.Chests.RandomSkill(player)),
			6 or 7 or 8 => world.Gifts.Chests.RandomLook(player, stars: rule.Type - 5),
			_ => Wallet.CoinItem,
		};
		offered.Add(item);
		var count = world.Random.Next(rule.MinAmount, rule.MaxAmount + 1);
		if (item == Wallet.CoinItem)
			count = count / 500 * 500;
		var discount = world.Random.Next(rule.MinDiscount / 5, rule.MaxDiscount / 5 + 1) * 5;

		// In discounts.csv, the price of coins is for the whole pack. All other prices are for a single item.
		var units = item == Wallet.CoinItem ? 1 : count;
		return (item, count, discount,
			rule.GemPrice * (100 - discount) / 100f, rule.CoinPrice * (100 - discount) / 100, (rule.GemPrice + rule.CoinPrice) * units);
	}

	/// <summary>Gives the player a discounted item in return for a watched video. Returns null if the request was refused.</summary>
	/// <param name="hasChanged">Whether the item is no longer on offer</param>
	public Gift? TakeDiscountedItem(Session session, uint item, out bool hasChanged)
	{
		var player = session.Player;
		var shop = TodaysOffers(player);
		var offer = session.Videos.BeganWithOldOffers && shop.LastDiscounts is { } last && Stock(last, item).Count > 0
			? last : shop.Discounts;
		var (count, bought) = Stock(offer, item);
		hasChanged = count == 0;
		if (hasChanged || bought > 0 || !session.TryUseVideo())
			return null;

		if (item == offer.Type1Id)
			offer.Type1BoughtCount = 1;
		else if (item == offer.Type2Id)
			offer.Type2BoughtCount = 1;
		else
			offer.Type3BoughtCount = 1;
		world.Tasks.Count(player, TaskType.GetDiscountItem);
		return world.Gifts.GiveInAnswer(session, [new(item, count)], "bargain")[0];
	}

	/// <summary>
	/// Returns how many items of this kind a discount offer contains, and how many times the player has already taken the offer. Both are 0
	/// if the item isn't on offer.
	/// </summary>
	static (int Count, int Bought) Stock(DiscountStoreMsg offer, uint item) => item == offer.Type1Id ? (offer.Type1Count, offer.Type1BoughtCount)
		: item == offer.Type2Id ? (offer.Type2Count, offer.Type2BoughtCount)
		: item == offer.Type3Id ? (offer.Type3Count, offer.Type3BoughtCount)
		: (0, 0);
}
