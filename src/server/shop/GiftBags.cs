using Zt4Proto;

namespace Server;

/// <summary>Packs with several things in them: for beginners, for the day, for the festival that is on.</summary>
sealed class GiftBags
{
	/// <summary>The festival's pack always has the number of the first one.</summary>
	const uint FestivalId = 30001;

	readonly World world;
	readonly List<Bag> bags = [];

	public sealed record Bag(uint Id, string Kind, string Name, string Product, float Price, float Before, int Days, List<Grant> Gifts);

	public GiftBags(World world)
	{
		this.world = world;
		foreach (var row in world.Catalogues.Tables.Read("gift-bags"))
			bags.Add(new(row.UInt("packid"), row.OneOf("kind", "start", "daily", "festival", "week"), row.Text("pack_name"), row.Text("google_id"), (float)row.Number("pack_price"),
				(float)row.Number("price_before"), row.Int("days"), row.Grants("gifts")));
	}

	/// <summary>The only one for diamonds.</summary>
	public Bag OfWeek => bags.Find(static b => b.Kind == "week")!;

	static NewGiftBag Describe(Bag bag, uint id, long end, int bought)
	{
		var message = new NewGiftBag { Packid = id, PackName = bag.Name, PackPrice = bag.Price, EndTime = end, BoughtCount = bought };
		message.Gifts.Add(bag.Gifts.Select((g, i) => new GiftItem { ItemId = g.Item, Count = g.Count, Price = i == 0 ? bag.Before : 0 }));
		return message;
	}

	/// <summary>From the second stadium on, for a few days, until it was bought.</summary>
	public OpenStartPack Start(Player player)
	{
		var bag = bags.Find(b => b.Kind == "start")!;
		var shop = player.Shop;
		if (player.Stadium >= 2 && shop.StartPackUntil == 0)
			shop.StartPackUntil = world.Now + bag.Days * 86400L;
		return shop.StartPackUntil > world.Now && !shop.Packs.ContainsKey(bag.Product)
			? new() { Sucess = true, NewPack = Describe(bag, bag.Id, shop.StartPackUntil, 0) }
			: new();
	}

	public RefreshDailyPack Daily(Player player) => new()
	{
		Sucess = true,
		DailyPack = { bags.Where(b => b.Kind == "daily").Select(b => Describe(b, b.Id, world.NextMidnight, World.IsOver(player.Shop.Packs.GetValueOrDefault(b.Product), world.Day) ? 0 : 1)) },
	};

	/// <summary>Festivals follow each other; each has its days.</summary>
	(Bag Bag, long End) OnNow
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
		var (bag, end) = OnNow;
		var bought = player.Shop.Packs.GetValueOrDefault(bag.Product) == end / 86400 ? 1 : 0;
		return new()
		{
			ActivityPacks = { new ActivityPack { ActivityId = FestivalId, BoughtCount = (uint)bought, ActivityPack_ = { Describe(bag, FestivalId, end, bought) } } },
		};
	}

	IEnumerable<Bag> ForMoney => bags.Where(static b => b.Kind != "week");

	public IEnumerable<(string Product, float Price, string Name)> Products => ForMoney.Select(static b => (b.Product, b.Price, b.Name));

	public Bag? Find(string product) => OnNow.Bag is var festival && festival.Product == product ? festival : ForMoney.FirstOrDefault(b => b.Product == product);

	/// <summary>Notes the purchase; also of a pack that has run out meanwhile, since it was paid.</summary>
	/// <returns>The number under which the game knows the pack.</returns>
	public uint Note(Player player, Bag bag)
	{
		player.Shop.Packs[bag.Product] = bag.Kind == "festival" ? OnNow.End / 86400 : world.Day;
		return bag.Kind == "festival" ? FestivalId : bag.Id;
	}
}
