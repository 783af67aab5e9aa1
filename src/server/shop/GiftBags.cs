using Zt4Proto;

namespace Server;

/// <summary>Manages the store packs that contain several items, such as the starter pack and the weekly bag.</summary>
sealed class GiftBags
{
	/// <summary>
	/// The key for festival packs in a player's list of bought packs. All festivals share this key, because only one festival pack is on
	/// sale at a time.
	/// </summary>
	const string FestivalBought = "package_cycle";

	readonly World world;
	readonly List<Bag> bags = [];

	public sealed record Bag(
		uint Id, string Kind, string Name, string Product, float Price, float OriginalPrice, int Days, List<Grant> Gifts);

	public GiftBags(World world)
	{
		this.world = world;
		foreach (var row in world.Catalogues.Tables.Read("gift-bags"))
			bags.Add(new(row.UInt("packid"), row.OneOf("kind", "start", "daily", "festival", "week"), row.Text("pack_name"), row.Text("google_id"),
				(float)row.Number("pack_price"), (float)row.Number("price_before"), row.Int("days"), row.Grants("gifts")));
	}

	/// <summary>The weekly bag, which costs diamonds instead of real money.</summary>
	public Bag WeeklyBag => bags.Find(static b => b.Kind == "week")!;

	static NewGiftBag Describe(Bag bag, long end, int bought)
	{
		var message = new NewGiftBag { Packid = bag.Id, PackName = bag.Name, PackPrice = bag.Price, EndTime = end, BoughtCount = bought };
		message.Gifts.Add(
			bag.Gifts.Select((g, i) => new GiftItem { ItemId = g.Item, Count = g.Count, Price = i == 0 ? bag.OriginalPrice : 0 }));
		return message;
	}

	/// <summary>Returns the starter pack, which is offered for several days after the player unlocks the second stadium.</summary>
	public OpenStartPack StarterPack(Player player)
	{
		var bag = bags.Find(b => b.Kind == "start")!;
		var shop = player.Shop;
		if (player.Stadium >= 2 && shop.StartPackUntil == 0)
			shop.StartPackUntil = world.Now + bag.Days * 86400L;
		return shop.StartPackUntil > world.Now && !shop.LastPurchasePeriods.ContainsKey(bag.Product)
			? new() { Sucess = true, NewPack = Describe(bag, shop.StartPackUntil, 0) }
			: new();
	}

	public RefreshDailyPack Daily(Player player) => new()
	{
		Sucess = true,
		DailyPack =
		{
			bags.Where(b => b.Kind == "daily")
				.Select(b => Describe(b, world.NextMidnight,
					World.IsOutdated(player.Shop.LastPurchasePeriods.GetValueOrDefault(b.Product), world.Day) ? 0 : 1)),
		},
	};

	/// <summary>The festival pack that is currently sold, and when its festival ends.</summary>
	(Bag Bag, long End) CurrentFestival
	{
		get
		{
			Bag[] festivals = [.. bags.Where(b => b.Kind == "festival")];
			var day = world.Day % festivals.Sum(f => f.Days);
			var index = 0;
			for (; day >= festivals[index].Days; index++)
				day -= festivals[index].Days;
			return (festivals[index], (world.Day - day + festivals[index].Days) * 86400);
		}
	}

	public RefreshActivityPack Festival(Player player)
	{
		var (bag, end) = CurrentFestival;
		var bought = player.Shop.LastPurchasePeriods.GetValueOrDefault(FestivalBought) == end / 86400 ? 1 : 0;
		return new()
		{
			ActivityPacks = { new ActivityPack { ActivityId = bag.Id, BoughtCount = (uint)bought, ActivityPack_ = { Describe(bag, end, bought) } } },
		};
	}

	IEnumerable<Bag> ForRealMoney => bags.Where(static b => b.Kind != "week");

	public IEnumerable<(string Product, float Price, string Name)> Products => ForRealMoney.Select(static b => (b.Product, b.Price, b.Name));

	public Bag? Find(string product) => ForRealMoney.FirstOrDefault(b => b.Product == product);

	/// <summary>
	/// Records that the player has bought a pack. A festival pack isn't recorded if the purchase only arrives after the festival, because
	/// it would count as a purchase of the current festival's pack.
	/// </summary>
	public void RecordPurchase(Player player, Bag bag)
	{
		if (bag.Kind != "festival")
			player.Shop.LastPurchasePeriods[bag.Product] = world.Day;
		else if (CurrentFestival is var festival && festival.Bag == bag)
			player.Shop.LastPurchasePeriods[FestivalBought] = festival.End / 86400;
	}
}
