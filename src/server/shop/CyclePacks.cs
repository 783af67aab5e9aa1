/*
 * The constructor loads the packs, and Give hands them out and counts them per product in the
 * player's shop data. Each count belongs to the period stored beside it, a day or a week. Nothing
 * resets old counts: BoughtCount reads them as 0 once their period is over.
 */
using Zt4Proto;

namespace Server;

/// <summary>Manages the daily and weekly packs in the store. One pack is free each day, and another one each week.</summary>
sealed class CyclePacks
{
	readonly World world;
	readonly List<(IapCyclePackConfg Data, List<Grant> Rewards)> packs = [];

	public IEnumerable<IapCyclePackConfg> Configs => packs.Select(p => p.Data);

	public CyclePacks(World world)
	{
		this.world = world;
		foreach (var row in world.Catalogues.Tables.Read("cycle-packs"))
		{
			var pack = row.ToMessage<IapCyclePackConfg>();
			var rewards = row.Grants("rewards");
			pack.Rewards.Add(rewards.Select(r => r.AsAttachment()));
			packs.Add((pack, rewards));
		}
	}

	/// <summary>
	/// Type 0 packs run by the day number, all others by the league clock's week number.
	/// </summary>
	long Period(IapCyclePackConfg pack) => pack.Type == 0 ? world.Day : world.Leagues.Clock.Week;

	int BoughtCount(Player player, IapCyclePackConfg pack) =>
		IsOver(player, pack) ? 0 : player.Shop.PurchaseCounts.GetValueOrDefault(pack.GoogleId);

	bool IsOver(Player player, IapCyclePackConfg pack) =>
		World.IsOutdated(player.Shop.LastPurchasePeriods.GetValueOrDefault(pack.GoogleId), Period(pack));

	public IapCycelPackRecordMsg Record(Player player) =>
		new() { Records = { packs.Select(p => Record(player, p.Data)).Where(r => r.BuyCount > 0) } };

	IapCyclePackRecord Record(Player player, IapCyclePackConfg pack) => new() { Id = pack.Id, BuyCount = BoughtCount(player, pack) };

	public bool Has(string product) => packs.Exists(p => p.Data.GoogleId == product);

	/// <summary>Gives the player a pack that they have paid for, or the free pack of the day or week.</summary>
	public bool Give(Session session, string product, bool isPaid)
	{
		var (pack, rewards) = packs.Find(p => p.Data.GoogleId == product);
		var player = session.Player;
		// Paid packs skip the price and limit checks, but an unknown product is refused either
		// way.
		if (pack == null || !isPaid && (pack.Price > 0 || BoughtCount(player, pack) >= pack.BuyLimit))
			return false;

		// The count must be stored before the period. With 2 purchases last week, BoughtCount
		// gives 0 and 1 is stored; if the period were updated first, the old 2 would become 3.
		player.Shop.PurchaseCounts[product] = BoughtCount(player, pack) + 1;
		if (IsOver(player, pack))
			player.Shop.LastPurchasePeriods[product] = Period(pack);
		session.Send(new IapCyclePackRecordUpdateMsg { Record = Record(player, pack) });
		world.Gifts.GiveAndShow(session, rewards, $"pack {product}");
		return true;
	}
}
