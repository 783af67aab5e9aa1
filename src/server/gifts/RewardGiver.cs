/*
 * Applies rewards to one player's balances, wardrobe and skills, and remembers what changed so
 * that the client can be told afterwards. The public Give resolves an item to a kind and an index,
 * and the private overload dispatches on the kind. Chests and random draws receive this object
 * together with a ChestContent, which collects the details for the returned gifts. The id sets,
 * the parts list and changedKinds build up over all grants and aren't cleared, so SendUpdates
 * belongs after the last grant or IncludeInUpdate call.
 */
using Zt4Proto;
using IndexType = Zt4Proto.ECSIndexes.Types.IndexType;

namespace Server;

/// <summary>Gives a player the items of one reward.</summary>
sealed class RewardGiver(World world, Player player, string cause)
{
	const int HourSeconds = 3600;

	readonly WearCatalogue wear = world.Catalogues.Wear;
	readonly Wardrobe wardrobe = player.Wardrobe;
	/// <summary>
	/// These hold ids instead of records, so an item that is granted twice is sent once, in its
	/// final state.
	/// </summary>
	readonly HashSet<uint> equips = [], looks = [], kits = [], numbers = [], skills = [], newlyOwned = [];
	/// <summary>
	/// A list, because each entry carries the cards and the time of its own grant, and the client
	/// gets every one.
	/// </summary>
	readonly List<CostumePartFrag> parts = [];
	readonly HashSet<IndexType> changedKinds = [];

	public Player Player => player;

	/// <summary>
	/// Gives the player one part of a reward, such as 500 coins or three chests. Returns a separate gift for each chest and each random
	/// jersey number, because their contents differ.
	/// </summary>
	public IEnumerable<Gift> Give(Grant grant)
	{
		var (kind, index) = world.Catalogues.Items[grant.Item];
		// ToArray opens the chests right now and only once. A lazy sequence would open them again
		// on each enumeration. A count of 0 gives no gifts.
		if (kind == IndexType.ChestDrop)
			return Enumerable.Range(0, grant.Count)
				.Select(_ => new Gift(grant.Item, 1, OpenChest(grant.Item, index), IsChest: true)).ToArray();

		var content = new ChestContent();
		Give(kind, index, grant.Count, content);
		// The item only stands for a draw, so each gift names the number that was actually drawn,
		// by its global id.
		if (kind == IndexType.RandomNumber)
			return content.JerseyNumbers.Select(n => new Gift(
				world.Catalogues.Items.GlobalIdOf(IndexType.JerseyNumber, n.NumberId),
				n.Count,
				new() { JerseyNumbers = { n } },
				IsChest: false)).ToArray();
		return [new(grant.Item, grant.Count, content, IsChest: Gift.HasChest(kind))];
	}

	/// <summary>
	/// Open has to run before the task counts, because they are summed from the content that it
	/// fills. They add up cards, not entries: two entries with 3 and 4 cards count as 7.
	/// </summary>
	ChestContent OpenChest(uint item, uint index)
	{
		var content = new ChestContent { ChestLvId = (int)item };
		// Integer division drops the last two digits, so the indexes 1200 to 1299 all pass 12.
		world.Gifts.Chests.Open(this, index / 100, content);
		world.DailyTasks.ExpectReport(player, DailyTaskType.DailyTaskChest);
		world.Tasks.Count(player, TaskType.GetChest);
		world.Tasks.Count(player, TaskType.GetChestEquip, content.Equips.Sum(e => e.FragCount));
		world.Tasks.Count(player, TaskType.GetChestFace,
			content.Appearances.Sum(a => a.FragCount) + content.CostumeParts.Sum(p => p.FragCount) + content.Jerseys.Sum(j => j.FragCount));
		return content;
	}

	void Give(IndexType kind, uint index, int count, ChestContent content)
	{
		// Recorded for every kind, but SendUpdates only looks for the kinds that have a balance to
		// send. Items are tracked by their id sets.
		changedKinds.Add(kind);
		switch (kind)
		{
			case IndexType.Coin:
				GiveCoins(count, content);
				break;
			case IndexType.Diamond:
				world.Wallet.AddDiamonds(player, count, cause);
				content.Diamond += count;
				break;
			case IndexType.Energy:
				// A negative count fills the energy up to the limit. With a limit of 30, a player
				// with 12 gets 18, and a player with 35 gets 0 and so loses nothing.
				world.Energy.Change(player, count >= 0 ? count : Math.Max(0, world.Energy.Limit(player) - player.Energy));
				break;
			case IndexType.Equipment:
				GiveEquipment(index, count, content);
				break;
			case IndexType.RandomEquipCard:
				world.Gifts.Chests.DrawEquipment(this, (EquipRarity)index, count, content);
				break;
			case IndexType.Skill:
				GiveSkill(index, count, content);
				break;
			case IndexType.SkillPack:
				content.ChestLvId = (int)index;
				// Index 3 draws 3 skills, 5 draws 5, and any other index draws 10. Several packs
				// add to the same content.
				for (var i = 0; i < count; i++)
					world.Gifts.Chests.DrawSkills(this, index switch { 3 => 3, 5 => 5, _ => 10 }, content);
				break;
			case IndexType.Appearance:
				GiveLook(index, count, content);
				break;
			case IndexType.CostumePart:
				GiveCostumePart(index, count, content);
				break;
			case IndexType.Costume:
				// A costume has no record of its own here. It turns into cards for each part, so 2
				// costumes with a part that costs 20 cards give 40 cards for that part.
				foreach (var part in wear.Costumes[index].Parts)
					GiveCostumePart(part.PartId, part.CardsCost * count, content);
				break;
			case IndexType.Jersey:
				GiveKit(index, count, content);
				break;
			case IndexType.JerseyNumber:
				GiveNumber(index, count, content);
				break;
			case IndexType.RandomNumber:
				world.Gifts.Chests.DrawNumbers(this, index, count, content);
				break;
			case IndexType.LeagueIntegral:
				// AddPoints also resets the week's points when a new week has begun, and updates
				// the leaderboard.
				world.Leagues.AddPoints(player, count);
				break;
			case IndexType.LotteryChip:
				player.Chips += count;
				break;
			case IndexType.PveEnergy:
				player.Career.Energy += count;
				break;
			case IndexType.AdTicket:
				player.AdTickets += count;
				break;
			case IndexType.VipExp:
				player.VipExp += count;
				break;
			case IndexType.SpecialAdTicket:
				// A missing ticket leaves held at 0. Once either number is negative, the result is
				// -1, and further grants keep it there.
				player.SpecialTickets.TryGetValue((int)index, out var held);
				player.SpecialTickets[(int)index] = count < 0 || held < 0 ? -1 : held + count;
				break;
			case IndexType.PveEnergyLimitAdd:
				player.Career.LimitAdd += count;
				break;
			case IndexType.EnergyLimitAdd:
				player.EnergyLimitAdd += count;
				break;
			default:
				throw new InvalidOperationException($"rewards of the kind {kind} are not implemented");
		}
	}

	/// <summary>
	/// Doesn't mark coins as changed. The callers must do that, or SendUpdates leaves out the new
	/// balance.
	/// </summary>
	void GiveCoins(int count, ChestContent content)
	{
		world.Wallet.AddCoins(player, count, cause);
		content.Coin += count;
	}

	/// <summary>Gives the player coins for cards that they can't use, and returns the number of coins.</summary>
	int SellSpareCards(int count, int coinsPerCard)
	{
		if (count > 0)
		{
			// The reward itself has another kind, such as equipment, so the coin balance has to be
			// marked separately. Without spare cards, nothing is marked or paid.
			changedKinds.Add(IndexType.Coin);
			world.Wallet.AddCoins(player, count * coinsPerCard, "spare cards");
		}
		return count * coinsPerCard;
	}

	/// <summary>Gives the player cards for a piece of equipment. When they have enough cards, they get the equipment itself.</summary>
	public void GiveEquipment(uint id, int count, ChestContent content)
	{
		var ranks = wear.Ranks[id];
		if (!wardrobe.Equips.TryGetValue(id, out var item))
			wardrobe.Equips[id] = item = new() { EquipId = id };

		// Taken before anything changes, because the entry reports the cards and coins from before
		// this grant.
		var entry = new EquipFrag { EquipId = id, LastFragCount = item.FragmentCount, FragCount = count, LastCoinCount = (int)player.Coins };
		item.FragmentCount += count;
		// Rank 0 means that the player only has cards so far. If the first rank costs 10 cards, 8
		// held and 5 new ones make 13, which unlocks rank 1 and leaves 3.
		if (item.Rank == 0 && item.FragmentCount >= ranks[0].CardCost)
		{
			item.Rank = 1;
			item.FragmentCount -= ranks[0].CardCost;
			entry.IsNew = true;
			newlyOwned.Add(id);
		}
		// At the highest rank, cards have no further use, so all of them are sold. This comes
		// after the unlocking, so equipment with a single rank sells its leftover cards at once.
		if (item.Rank == ranks.Count)
		{
			entry.Frag2CoinCount = item.FragmentCount;
			entry.TotalCoinCount = SellSpareCards(item.FragmentCount, wear.CoinsPerCard((EquipRarity)wear.Equipment[id].Rarity));
			item.FragmentCount = 0;
		}
		equips.Add(id);
		// A copy, because a later grant may change the stored record while this entry should keep
		// its state.
		entry.Equip = item.Clone();
		entry.Equip.IsNew = entry.IsNew;
		content.Equips.Add(entry);
	}

	public void GiveSkill(uint id, int count, ChestContent content)
	{
		var held = Skills.GetOrAdd(player, id);
		// LastFragCount must be read before the new skills are added.
		content.Skills.Add(new SkillItem { SkillId = id, SkillCount = count, LastFragCount = held.OwnedCount });
		held.OwnedCount += count;
		skills.Add(id);
	}

	public void GiveLook(uint id, int count, ChestContent content)
	{
		var cost = wear.Looks[id].CardCost;
		// The stored number is a card count, or -1 once the player owns the look. A missing look
		// leaves held at 0.
		wardrobe.Looks.TryGetValue(id, out var held);
		var entry = new AppearanceFrag { AppearanceId = id, LastFragCount = held, FragCount = count, LastCoinCount = (int)player.Coins };
		// With a cost of 10, 8 held and 5 new cards give 3 spare ones, and -1 is stored. Another 5
		// cards then find -1 and are all spare.
		var spare = held < 0 ? count : Math.Max(0, held + count - cost);
		entry.IsNew = held >= 0 && held + count >= cost;
		entry.Frag2CoinCount = spare;
		entry.TotalCoinCount = SellSpareCards(spare, wear.EquipmentConfig.AppearanceFrag2Coin);
		wardrobe.Looks[id] = held < 0 || entry.IsNew ? -1 : held + count;
		if (entry.IsNew)
			newlyOwned.Add(id);
		looks.Add(id);
		// LookRecord reads the wardrobe and newlyOwned, so both must be up to date by now.
		entry.Appearance = LookRecord(id);
		content.Appearances.Add(entry);
	}

	OwnedBaseAppearance LookRecord(uint look) =>
		new() { AppearanceId = look, FragCount = wardrobe.Looks[look], IsNew = newlyOwned.Contains(look) };

	/// <summary>
	/// Gives the player cards for a costume part. Each further card extends the time for which the player can wear the part.
	/// </summary>
	public void GiveCostumePart(uint id, int count, ChestContent content)
	{
		var data = wear.Parts[id];
		if (!wardrobe.Parts.TryGetValue(id, out var part))
			wardrobe.Parts[id] = part = new() { PartId = id };

		var entry = new CostumePartFrag { PartId = id, Part = data.Part, LastFragCount = part.FragCount, FragCount = count };
		part.FragCount += count;
		// If a part costs 10 cards, 12 cards combine it and leave 2. The block below then turns
		// these 2 into extra time on top of ValidTime.
		if (!part.Combined && part.FragCount >= data.CardsCost)
		{
			part.Combined = entry.IsNew = true;
			part.FragCount -= data.CardsCost;
			part.EndTime = world.Now + data.ValidTime;
		}
		if (part.Combined)
		{
			entry.Frag2Time = part.FragCount * world.Gifts.Chests.SecondsPerCostumeCard;
			// If the part has already expired, the extra time counts from now, so that none of it
			// is lost in the past.
			part.EndTime = Math.Max(part.EndTime, world.Now) + entry.Frag2Time;
			part.FragCount = 0;
		}
		entry.CostumeData = part.Clone();
		// The same entry object goes into both lists, so a later change to it would show in the
		// gift and in the update.
		parts.Add(entry);
		content.CostumeParts.Add(entry);
	}

	public void GiveKit(uint id, int count, ChestContent content)
	{
		var cost = wear.Kits[id].CardsCost;
		if (!wardrobe.Kits.TryGetValue(id, out var kit))
			wardrobe.Kits[id] = kit = new() { JerseyId = id };

		var entry = new JerseyFrag { JerseyId = id, LastFragCount = kit.FragCount, FragCount = count, LastCoinCount = (int)player.Coins };
		// Follows the same rule as GiveLook: -1 means owned, and all cards for an owned jersey are
		// spare. The old FragCount is needed up to the line that overwrites it.
		var spare = kit.FragCount < 0 ? count : Math.Max(0, kit.FragCount + count - cost);
		entry.IsNew = kit.FragCount >= 0 && kit.FragCount + count >= cost;
		entry.Frag2CoinCount = spare;
		entry.TotalCoinCount = SellSpareCards(spare, wear.EquipmentConfig.JerseyFrag2Coin);
		kit.FragCount = kit.FragCount < 0 || entry.IsNew ? -1 : kit.FragCount + count;
		if (entry.IsNew)
			newlyOwned.Add(id);
		kits.Add(id);
		entry.Jersey = kit.Clone();
		entry.Jersey.IsNew = entry.IsNew;
		content.Jerseys.Add(entry);
	}

	/// <summary>Adds a jersey number to the player's collection, which can contain the same number several times.</summary>
	/// <param name="count">
	/// For normal numbers, how many identical ones the player gets. For special numbers, how many hours the player can use them, or -1 for
	/// unlimited use
	/// </param>
	public void GiveNumber(uint id, int count, ChestContent content)
	{
		// Must be checked first, because the next call creates the missing record.
		var isFirst = !wardrobe.Numbers.ContainsKey(id);
		var number = Outfits.GetOrAddNumber(player, id);
		var entry = new JerseyNumberFrag
		{
			NumberId = id,
			LastCount = number.Count,
			Count = count,
			IsNew = isFirst,
			LastCoinCount = (int)player.Coins,
		};
		// Normal numbers pile up. Special ones keep a count of 1 and gain time instead: 5 hours
		// add 18000 seconds to the remaining time, or to the current time if the number has
		// expired. A negative count makes the number permanent, and it then stays so.
		if (!wear.Numbers[id].Special)
			number.Count += count;
		else if (count < 0 || number.ExpireTime == Expiry.Forever)
			(number.Count, number.ExpireTime) = (1, Expiry.Forever);
		else
			(number.Count, number.ExpireTime) = (1, (ulong)(Math.Max(world.Now, (long)number.ExpireTime) + count * HourSeconds));

		if (isFirst)
			newlyOwned.Add(id);
		numbers.Add(id);
		entry.NumberRecord = number.Clone();
		content.JerseyNumbers.Add(entry);
	}

	/// <summary>
	/// Chest contents don't pass through the private Give, so coins from a chest must be marked as
	/// changed here.
	/// </summary>
	public void GiveChestCoins(int count, ChestContent content)
	{
		changedKinds.Add(IndexType.Coin);
		GiveCoins(count, content);
	}

	/// <summary>Includes items that the player already owns in the next update of the client.</summary>
	public void IncludeInUpdate(ChestContent content)
	{
		// Gives nothing. Ids that are missing from the wardrobe are dropped, because SendUpdates
		// looks up each id there and would throw.
		equips.UnionWith(content.Equips.Select(static e => e.EquipId).Where(wardrobe.Equips.ContainsKey));
		looks.UnionWith(content.Appearances.Select(static a => a.AppearanceId).Where(wardrobe.Looks.ContainsKey));
		kits.UnionWith(content.Jerseys.Select(static j => j.JerseyId).Where(wardrobe.Kits.ContainsKey));
		numbers.UnionWith(content.JerseyNumbers.Select(static n => n.NumberId).Where(wardrobe.Numbers.ContainsKey));
		// Copies each entry, so that the given content stays as it is while the client gets the
		// current state of the part.
		parts.AddRange(content.CostumeParts.Where(p => wardrobe.Parts.ContainsKey(p.PartId))
			.Select(p => new CostumePartFrag(p) { CostumeData = wardrobe.Parts[p.PartId].Clone() }));
		// These need no wardrobe check, because newlyOwned only sets a flag on items that are sent
		// anyway. Costume parts carry the flag in their own entry.
		newlyOwned.UnionWith(content.Equips.Where(static e => e.IsNew).Select(static e => e.EquipId));
		newlyOwned.UnionWith(content.Appearances.Where(static a => a.IsNew).Select(static a => a.AppearanceId));
		newlyOwned.UnionWith(content.Jerseys.Where(static j => j.IsNew).Select(static j => j.JerseyId));
		newlyOwned.UnionWith(content.JerseyNumbers.Where(static n => n.IsNew).Select(static n => n.NumberId));
	}

	/// <summary>Sends the player's new balances and items to the client.</summary>
	public void SendUpdates(Session session)
	{
		if (equips.Count > 0)
			session.Send(new GainEquipFragMsg { Equips = { equips.Select(id => MarkIfNew(wardrobe.Equips[id], id)) } });
		if (looks.Count > 0)
			session.Send(new GainBaseAppearanceMsg { Appearances = { looks.Select(LookRecord) } });
		if (parts.Count > 0)
			session.Send(new GainCostumeFragMsg { PartFrag = { parts } });
		if (kits.Count > 0)
			session.Send(new GainJerseyMsg { Jerseys = { kits.Select(id => MarkIfNew(wardrobe.Kits[id], id)) } });
		if (numbers.Count > 0)
			session.Send(new GainJerseyNumberMsg { Numbers = { numbers.Select(id => MarkIfNew(wardrobe.Numbers[id], id)) } });
		if (skills.Count > 0)
			session.Send(new AcquireSkillsMsg { SkillInfos = { skills.Select(id => player.Skills[id]) } });

		if (changedKinds.Contains(IndexType.LeagueIntegral))
			session.Send(new LeaguePointsChangedMsg { Points = world.Leagues.WeekPoints(player) });
		if (changedKinds.Contains(IndexType.LotteryChip))
			session.Send(new PlayerChipInfo { Count = player.Chips, OtherFreeTimes = -1 });
		if (changedKinds.Contains(IndexType.PveEnergy))
			session.Send(new PveGainEnergyMsg { Count = player.Career.Energy });
		// One message covers these three kinds, so it is sent once even if several of them
		// changed.
		if (changedKinds.Overlaps([IndexType.AdTicket, IndexType.PveEnergyLimitAdd, IndexType.EnergyLimitAdd]))
			session.Send(ClientSync.Goods(player));
		if (changedKinds.Contains(IndexType.VipExp))
			session.Send(new VipRecordMsg { Exp = player.VipExp });
		if (changedKinds.Contains(IndexType.SpecialAdTicket))
			session.Send(ClientSync.SpecialTickets(player));

		// Coins, diamonds and energy share one profile message, so their bits are collected first.
		// A higher energy limit refreshes the energy too.
		uint mask = 0;
		if (changedKinds.Contains(IndexType.Coin))
			mask |= Profiles.Mask(PLAYER_DATA.PpCoin);
		if (changedKinds.Contains(IndexType.Diamond))
			mask |= Profiles.Mask(PLAYER_DATA.PpDiamond);
		if (changedKinds.Overlaps([IndexType.Energy, IndexType.EnergyLimitAdd]))
			mask |= Profiles.Mask(PLAYER_DATA.PpEnergy);
		if (mask != 0)
			world.Profiles.Push(session, mask);
	}

	/// <summary>
	/// Sets the flag on a copy, so that it doesn't end up in the player's stored wardrobe.
	/// </summary>
	OwnedEquip MarkIfNew(OwnedEquip item, uint id) => newlyOwned.Contains(id) ? new(item) { IsNew = true } : item;

	JerseyRecord MarkIfNew(JerseyRecord kit, uint id) => newlyOwned.Contains(id) ? new(kit) { IsNew = true } : kit;

	JerseyNumberRecord MarkIfNew(JerseyNumberRecord number, uint id) => newlyOwned.Contains(id) ? new(number) { IsNew = true } : number;
}
