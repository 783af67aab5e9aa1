using Zt4Proto;

namespace Server;

/// <summary>Gives players the random contents of chests.</summary>
sealed class ChestDraw(World world)
{
	readonly WearCatalogue wear = world.Catalogues.Wear;
	readonly double wornProbability = world.Settings.Number("chest", "draw_worn");
	readonly double luck = world.Settings.Number("chest", "luck");

	public int SecondsPerCostumeCard { get; } = world.Settings.Int("costume card", "frag2time");

	public void Open(RewardGiver giver, uint chest, ChestContent content)
	{
		var player = giver.Player;
		var drop = world.Catalogues.Chests.ContentsFor(chest, player.Stadium);
		if (drop.Coins > 0)
			giver.GiveChestCoins(drop.Coins, content);

		var cards = drop.Data.CardCount;
		if (cards > 0 && world.Random.NextDouble() < luck * world.Outfits.Effect(player, ECostumeEffect.Lucky))
			cards++;
		DrawEquipment(giver, Enumerable.Range(0, cards).Select(i =>
			i < drop.Data.EpicGarentee ? EquipRarity.Epic
			: i < drop.Data.EpicGarentee + drop.Data.RareGarentee ? EquipRarity.Rare
			: Rarity(DrawOutcome(world.Catalogues.Chests.Odds(chest, "equipment")))), content);

		foreach (var group in Enumerable.Range(0, drop.Data.AppearanceNum)
			.Select(_ => DrawOutcome(world.Catalogues.Chests.Odds(chest, "look"))).GroupBy(kind => kind))
			DrawLooks(giver, group.Key, group.Count(), content);

		foreach (var group in Enumerable.Range(0, drop.Data.NumberCount)
			.Select(_ => DrawOutcome(world.Catalogues.Chests.Odds(chest, "number"))).GroupBy(kind => kind))
			DrawNumbers(giver, group.Key switch { "green" => 1u, "blue" => 2, _ => 3 }, group.Count(), content);

		DrawSkills(giver, drop.Skills, content);
	}

	string DrawOutcome(IReadOnlyList<(string Outcome, double Odds)> odds)
	{
		var draw = world.Random.NextDouble() * odds.Sum(o => o.Odds);
		foreach (var (outcome, weight) in odds)
			if ((draw -= weight) < 0)
				return outcome;
		return odds[^1].Outcome;
	}

	static EquipRarity Rarity(string name) => name switch { "epic" => EquipRarity.Epic, "rare" => EquipRarity.Rare, _ => EquipRarity.Common };

	public void DrawEquipment(RewardGiver giver, EquipRarity rarity, int count, ChestContent content) =>
		DrawEquipment(giver, Enumerable.Repeat(rarity, count), content);

	/// <summary>Gives the player random equipment cards, one for each of the given rarities.</summary>
	void DrawEquipment(RewardGiver giver, IEnumerable<EquipRarity> rarities, ChestContent content)
	{
		Dictionary<uint, int> drawn = [];
		foreach (var rarity in rarities)
		{
			var id = RandomEquipment(giver.Player, rarity, drawn);
			drawn[id] = drawn.GetValueOrDefault(id) + 1;
		}
		foreach (var (id, count) in drawn)
			giver.GiveEquipment(id, count, content);
	}

	/// <summary>
	/// Returns a random piece of equipment, preferably one for which the player still needs cards. If no equipment of this rarity is left,
	/// returns a less rare one.
	/// </summary>
	/// <param name="avoided">Ids of equipment that should be avoided if possible</param>
	public uint RandomEquipment(Player player, EquipRarity rarity, params IEnumerable<uint> avoided) =>
		RandomEquipment(player, rarity, avoided.Distinct().ToDictionary(static id => id, static _ => int.MaxValue));

	/// <summary>Returns a random skill that the player can already unlock.</summary>
	public uint RandomSkill(Player player) =>
		PickRandom(world.Catalogues.Skills.Skills.Values.Where(s => s.SkillData.StadiumLv <= player.Stadium).ToArray()).SkillId;

	/// <summary>
	/// Returns a random appearance item, such as a hairstyle, with this number of stars. Prefers items that the player doesn't own.
	/// </summary>
	public uint RandomLook(Player player, int stars)
	{
		(uint Id, int Missing)[] looks = [.. Candidates(player, stars switch { 1 => "one star", 2 => "two stars", _ => "three stars" })];
		(uint Id, int Missing)[] useful = [.. looks.Where(l => l.Missing > 0)];
		return PickRandom(useful.Length > 0 ? useful : looks).Id;
	}

	uint RandomEquipment(Player player, EquipRarity rarity, Dictionary<uint, int> drawn)
	{
		EquipData[] all = [.. wear.Equipment.Values.Where(e => e.Rarity == (int)rarity && e.StadiumLv <= player.Stadium)];
		EquipData[] offered = [.. all.Where(e => drawn.GetValueOrDefault(e.EquipId) < int.MaxValue)];
		if (offered.Length == 0 && rarity != EquipRarity.Common)
			return RandomEquipment(player, rarity == EquipRarity.Epic ? EquipRarity.Rare : EquipRarity.Common, drawn);
		if (offered.Length == 0)
			offered = all;

		EquipData[] useful = [.. offered.Where(e => CardsMissing(player, e.EquipId) > drawn.GetValueOrDefault(e.EquipId))];
		EquipData[] worn = [.. useful.Where(e => player.Wardrobe.Equips.GetValueOrDefault(e.EquipId) is { IsEquiping: true })];
		if (worn.Length > 0 && world.Random.NextDouble() < wornProbability)
			useful = worn;
		return PickRandom(useful.Length > 0 ? useful : offered).EquipId;
	}

	T PickRandom<T>(IReadOnlyList<T> from) => from[world.Random.Next(from.Count)];

	/// <summary>Returns how many cards the player still needs to upgrade a piece of equipment to its highest rank.</summary>
	public int CardsMissing(Player player, uint id)
	{
		var item = player.Wardrobe.Equips.GetValueOrDefault(id);
		return wear.Ranks[id].Skip(item?.Rank ?? 0).Sum(r => r.CardCost) - (item?.FragmentCount ?? 0);
	}

	void DrawLooks(RewardGiver giver, string kind, int count, ChestContent content)
	{
		Dictionary<uint, int> drawn = [];
		for (var i = 0; i < count; i++)
		{
			(uint Id, int Missing)[] all = [.. Candidates(giver.Player, kind)];
			(uint Id, int Missing)[] useful = [.. all.Where(c => c.Missing > drawn.GetValueOrDefault(c.Id))];
			var (id, _) = PickRandom(useful.Length > 0 ? useful : all);
			drawn[id] = drawn.GetValueOrDefault(id) + 1;
		}
		foreach (var (id, cards) in drawn)
			if (kind == "kit")
				giver.GiveKit(id, cards, content);
			else if (kind == "costume")
				giver.GiveCostumePart(id, cards, content);
			else
				giver.GiveLook(id, cards, content);
	}

	/// <summary>
	/// Returns the clothes or appearance items of one kind that a chest can contain, and how many cards the player still needs for each.
	/// </summary>
	IEnumerable<(uint Id, int Missing)> Candidates(Player player, string kind)
	{
		var wardrobe = player.Wardrobe;
		switch (kind)
		{
			case "kit":
				return wear.Kits.Values.Where(k => !k.NotFromChests && k.CardsCost > 0)
					.Select(k => (k.Id, wardrobe.Kits.GetValueOrDefault(k.Id)?.FragCount is var held && held < 0 ? 0 : k.CardsCost - (held ?? 0)));
			case "costume":
				return wear.Parts.Values.Where(p => p.FromChests)
					.Select(p => (p.PartId, wardrobe.Parts.GetValueOrDefault(p.PartId) is { Combined: true } ? 0
						: p.CardsCost - (wardrobe.Parts.GetValueOrDefault(p.PartId)?.FragCount ?? 0)));
			default:
				var stars = kind switch { "one star" => 1, "two stars" => 2, _ => 3 };
				// The wardrobe doesn't list tattoos, so players couldn't take them off.
				return wear.Looks.Values
					.Where(l => !l.IsDefault && l.Rarity == stars && l.Part != Part.FaceTattoo
						&& (l.Gender == Appearance.Types.Gender.Common || player.Male == (l.Gender == Appearance.Types.Gender.Male)))
					.Select(l => (l.BaseAppearanceId,
						wardrobe.Looks.GetValueOrDefault(l.BaseAppearanceId) is var held && held < 0 ? 0 : l.CardCost - held));
		}
	}

	/// <summary>Adds random jersey numbers to the player's collection.</summary>
	/// <param name="kind">
	/// The quality of the jersey numbers, such as 1 for green and 2 for blue. Add 10 for special numbers, which can expire
	/// </param>
	/// <param name="count">
	/// How many normal numbers the player gets, or for how many hours they can use one special number (-1 for unlimited use)
	/// </param>
	public void DrawNumbers(RewardGiver giver, uint kind, int count, ChestContent content)
	{
		JerseyNumberBaseData[] numbers = [.. wear.Numbers.Values.Where(n => n.Special ? n.Rank + 10 == kind : n.Rank == kind)];
		if (kind > 10)
		{
			giver.GiveNumber(PickRandom(numbers).NumberId, count, content);
			return;
		}
		foreach (var group in Enumerable.Range(0, count).Select(_ => PickRandom(numbers).NumberId).GroupBy(id => id))
			giver.GiveNumber(group.Key, group.Count(), content);
	}

	public void DrawSkills(RewardGiver giver, int count, ChestContent content)
	{
		uint[] skills = [.. world.Catalogues.Skills.Skills.Values.Where(s => s.SkillData.StadiumLv <= giver.Player.Stadium).Select(s => s.SkillId)];
		foreach (var group in Enumerable.Range(0, count).Select(_ => PickRandom(skills)).GroupBy(id => id))
			giver.GiveSkill(group.Key, group.Count(), content);
	}
}
