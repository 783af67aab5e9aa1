using Zt4Proto;

namespace Server;

/// <summary>Determines what players are wearing, and calculates their attributes from it.</summary>
sealed class Outfits(World world)
{
	readonly WearCatalogue wear = world.Catalogues.Wear;

	/// <summary>Returns the player's match attributes, including the effects of equipment, clothes and the active bonus.</summary>
	public FinalAttr Attributes(Player player)
	{
		var total = new FinalAttr();
		foreach (var item in player.Wardrobe.Equips.Values)
			if (item.IsEquiping && wear.Equipment.ContainsKey(item.EquipId))
				total.Add(wear.Rank(item.EquipId, item.Rank));

		AddCostumes(total, player.Wardrobe.WornParts);
		total.AddNumbers(WornKits(player).Where(k => wear.Numbers.ContainsKey(k.NumberId)).Select(k => wear.Numbers[k.NumberId]));
		total.Add(world.Bonuses.AttributeBonus(player));
		return total;
	}

	void AddCostumes(FinalAttr total, IEnumerable<uint> worn)
	{
		foreach (var group in worn.Where(wear.Parts.ContainsKey).GroupBy(WearCatalogue.CostumeOf))
		{
			foreach (var part in group.SelectMany(CoveredParts))
				total.AddBonus(part.StatComment, part.StatValue);

			var costume = wear.Costumes[group.Key];
			if (group.Count() == costume.Parts.Count - costume.Parts.Sum(p => p.SubParts.Count))
				foreach (var effect in costume.Effects.Where(e => e.CostumeEffect_ == ECostumeEffect.Attributes))
					total.Add(effect.EffectValue);
		}
	}

	/// <summary>Returns the parts that a full-body costume consists of. For any other costume part, returns only the part itself.</summary>
	IEnumerable<CostumePart> CoveredParts(uint part) =>
		wear.Parts[part].Part == Part.Costume ? wear.Parts[part].SubParts.Select(p => wear.Parts[p]) : [wear.Parts[part]];

	/// <summary>
	/// Returns the strength of a costume effect, such as the percentage of extra coins for a win. Returns 0 if the player isn't wearing a
	/// complete costume with this effect.
	/// </summary>
	public int Effect(Player player, ECostumeEffect kind)
	{
		var value = 0;
		foreach (var group in player.Wardrobe.WornParts.Where(wear.Parts.ContainsKey).GroupBy(WearCatalogue.CostumeOf))
			if (group.Count() == wear.Costumes[group.Key].Parts.Count)
				foreach (var effect in wear.Costumes[group.Key].Effects.Where(e => e.CostumeEffect_ == kind))
					value = effect.EffectValue;
		return value;
	}

	/// <summary>Returns the jersey and the shorts that the player is wearing, in this order.</summary>
	public IEnumerable<JerseyRecord> WornKits(Player player) =>
		player.Wardrobe.Kits.Values.Where(k => k.Equiped && wear.Kits.ContainsKey(k.JerseyId)).OrderBy(k => wear.Kits[k.JerseyId].Part);

	public IEnumerable<IsEquipingData> WornEquipment(Player player) =>
		player.Wardrobe.Equips.Values.Where(e => e.IsEquiping)
			.Select(e => new IsEquipingData { Id = e.EquipId, Rank = (uint)e.Rank, DyeHue = e.DyeHue });

	/// <summary>Whether the player can use an appearance item, such as a hairstyle.</summary>
	public bool CanWear(Player player, uint look) =>
		wear.Looks.TryGetValue(look, out var data)
		&& (player.Wardrobe.Looks.GetValueOrDefault(look) == -1 || data.IsDefault && FitsGender(player, look));

	public bool FitsGender(Player player, uint look) =>
		wear.Looks.GetValueOrDefault(look) is { } data
		&& (data.Gender == Zt4Proto.Appearance.Types.Gender.Common || player.Male == (data.Gender == Zt4Proto.Appearance.Types.Gender.Male));

	/// <summary>Returns the wardrobe entry that says how many of a jersey number the player owns. Adds an entry if there is none.</summary>
	public static JerseyNumberRecord GetOrAddNumber(Player player, uint number)
	{
		if (!player.Wardrobe.Numbers.TryGetValue(number, out var held))
			player.Wardrobe.Numbers[number] = held = new() { NumberId = number };
		return held;
	}

	/// <summary>Returns the player's face, clothes and equipment.</summary>
	public EquipedAppearanceData Appearance(Player player) => new()
	{
		EquipDatas = { WornEquipment(player) },
		BaseAppearanceDatas = player.Wardrobe.Face,
		EquipedCostume = new() { PartIds = { player.Wardrobe.WornParts } },
		Male = player.Male,
		UserId = player.Id,
		TotalAttr = Attributes(player).MainTotal(),
		JerseyRecords = { WornKits(player) },
	};
}
