using Zt4Proto;

namespace Server;

/// <summary>Offers players special packs for a limited time, for example after they have unlocked a stadium.</summary>
sealed class Offers
{
	const int Level = 0, Stadium = 1, Career = 2, Streak = 3, Weeks = 4, EnergyLimit = 5, Energy = 6, Ball = 7, Boots = 8, Gloves = 9;

	readonly World world;
	readonly List<(IapPackConfig Data, List<Grant> Rewards, int Cards)> packs = [];

	public Offers(World world)
	{
		this.world = world;
		foreach (var row in world.Catalogues.Tables.Read("offer-packs"))
		{
			var pack = row.ToMessage<IapPackConfig>();

			// The reward "equipment" doesn't name a specific item. The player gets cards for the ball, boots or gloves whose upgrade
			// triggered the offer.
			string[] parts = row.Text("rewards").Split('|');
			var cards = parts.FirstOrDefault(p => p.StartsWith("equipment>")) is { } part && int.TryParse(part.Split('>')[1], out var count)
				? count
				: 0;
			var rewards = Grant.ParseList(string.Join('|', parts.Where(p => !p.StartsWith("equipment>"))));
			pack.Rewards.Add(rewards.Select(r => r.AsAttachment()));
			if (cards > 0)
				pack.Rewards.Add(new Attachment { Script = "equipment", Count = cards });
			packs.Add((pack, rewards, cards));
		}
	}

	public IapPackConfigMsg Message => new()
	{
		Configs = { packs.Select(p => p.Data) },
		CycleConfigs = { world.CyclePacks.Configs },
		TicketLimitAdd = world.Settings.Int("IapPackConfigMsg", "ticket_limit_add"),
	};

	/// <summary>
	/// Returns the player's special offers, including expired ones. The server keeps those, because a pack may be delivered after its offer
	/// has ended.
	/// </summary>
	public static IapPackRecordMsg Record(Player player) => new() { Records = { player.Shop.Offers } };

	/// <summary>
	/// Sends the player a special offer if there is a new reason for one, such as a new stadium. Makes no offers after a defeat.
	/// </summary>
	public void MakeOffer(Session session)
	{
		var player = session.Player;
		if (player.Matches.Last is { Won: false })
			return;

		foreach (var (type, id, param, occasion) in Occasions(player))
			if (!player.Shop.OffersMade.Contains(occasion) && !player.Shop.Offers.Any(o => o.Type == type && o.EndTime > world.Now)
				&& packs.Find(p => p.Data.Type == type && p.Data.Id == id).Data is { } pack)
			{
				player.Shop.OffersMade.Add(occasion);
				var record = new IapPackRecord { Type = type, Id = id, Param = param, EndTime = world.Now + pack.Duration };
				ReplaceOffer(player, record);
				session.Send(new IapPackRecordUpdateMsg { Record = record, ActionType = 0 });
				return;
			}
	}

	static void ReplaceOffer(Player player, IapPackRecord record)
	{
		foreach (var old in player.Shop.Offers.Where(o => o.Type == record.Type).ToArray())
			player.Shop.Offers.Remove(old);
		player.Shop.Offers.Add(record);
	}

	IEnumerable<(int Type, int Id, string Param, string Occasion)> Occasions(Player player)
	{
		if (player.Level >= 10)
			yield return (Level, 1, "", $"level {player.Level / 10 * 10}");
		for (var stadium = 3; stadium <= player.Stadium; stadium++)
			yield return (Stadium, stadium - 2, "", $"stadium {stadium}");
		if (player.Career.CompletedLevels >= 5)
			yield return (Career, 1, "", "career");
		if (player.Streak.IsCompleted)
			yield return (Streak, 1, "", $"streak {player.Streak.NextAt}");
		if ((world.Now - player.Created) / (7 * 86400) is >= 1 and <= 6 and var weeks)
			yield return (Weeks, (int)weeks, "", $"week {weeks}");
		if (player.Level >= 15)
			yield return (EnergyLimit, 1, "", "energy limit");
		if (player.Level >= 20)
			yield return (Energy, 1, "", "energy");
		foreach (var item in player.Wardrobe.Equips.Values.Where(e => e.Rank >= 3))
			if (OfferType(item) is var type && type >= 0)
				yield return (type, 1, item.EquipId.ToString(), $"rank 3 in {type}");
	}

	int OfferType(OwnedEquip item) => (Part?)world.Catalogues.Wear.Equipment.GetValueOrDefault(item.EquipId)?.Part switch
	{
		Part.Ball => Ball,
		Part.Boots => Boots,
		Part.Gloves => Gloves,
		_ => -1,
	};

	public bool Has(string product) => packs.Exists(p => p.Data.GoogleId == product);

	/// <summary>Gives the player a special pack that they have paid for, even if the offer has expired.</summary>
	public void Give(Session session, string product)
	{
		var (pack, rewards, cards) = packs.Find(p => p.Data.GoogleId == product);
		var player = session.Player;
		var record = player.Shop.Offers.FirstOrDefault(o => o.Type == pack.Type && o.Id == pack.Id) ?? new() { Type = pack.Type, Id = pack.Id };
		var all = uint.TryParse(record.Param, out var item) && cards > 0 ? [.. rewards, new Grant(item, cards)] : rewards;

		record.EndTime = world.Now - 1;
		if (pack.Type == EnergyLimit)
			record.Param = "1";
		ReplaceOffer(player, record);
		session.Send(new BuyIapPackMsg { Type = pack.Type, Id = pack.Id, PackId = product });
		world.Gifts.GiveAndShow(session, all, $"pack {product}");
		session.Send(new IapPackRecordUpdateMsg { Record = record, ActionType = 1 });
	}
}
