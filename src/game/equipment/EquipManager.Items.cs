using Base;
using Zt4Proto;

namespace ZT4.Client;

// Manages boots, balls, gloves and armbands, which the player can upgrade to improve their attributes.
partial class EquipManager
{
	/// <summary>The attribute bonuses of each item, by rank.</summary>
	readonly Dictionary<uint, List<EquipUpAttr>> equipAttrDic = new(256);
	readonly Dictionary<uint, Equipment> equipmentById = [];

	/// <summary>
	/// New colours of the player's equipment that couldn't be sent while the client was disconnected. They're sent after the next login of
	/// the same player.
	/// </summary>
	(uint Player, SetDyeHueMsg? Dyed) unsentDyes;

	/// <summary>All equipment in the game. Each item also stores its rank and how many of its cards the player has collected.</summary>
	public List<Equipment> equipments { get; private set; } = [];

	/// <summary>The player's total attributes, calculated from everything they wear.</summary>
	public readonly EquipUpAttr finalAttr = new();

	void FillEquipConfig(EquipConfigsMsg config)
	{
		equipConfigInited = true;
		equipments = [.. config.EquipDatas.Select(d => new Equipment(d))];
		equipmentById.Clear();
		foreach (var item in equipments)
			if (!equipmentById.TryAdd(item.id, item))
				Log.Error($"Duplicate item in the catalogue: {item.id}");
		equipAttrDic.Clear();
		foreach (var attributes in config.AttributeConfig)
			if (!equipAttrDic.TryAdd(attributes.EquipId, [.. attributes.EquipAttribute.Select(a => new EquipUpAttr(a))]))
				Log.Error($"Duplicate attributes in the catalogue for item {attributes.EquipId}");
	}

	public Equipment? GetEquipment(uint id) => equipmentById.GetValueOrDefault(id);

	/// <summary>Returns how much an item of equipment improves the player's attributes.</summary>
	public EquipUpAttr? GetEquipAttribute(uint equip_id, int rank)
	{
		if (GetEquipment(equip_id) is not { } item || !equipAttrDic.TryGetValue(equip_id, out var ranks) || ranks.Count == 0)
			return null;
		return ranks[Math.Clamp(Math.Min(rank, item.maxRank) - 1, 0, ranks.Count - 1)];
	}

	public EquipUpAttr? GetEquipAttribute(uint equip_id) => GetEquipment(equip_id) is { } item ? GetEquipAttribute(equip_id, item.rank) : null;

	public EquipUpAttr? GetMaxLvAttribute(uint equip_id) => GetEquipAttribute(equip_id, Equipment.maxEquipRank);

	public List<Equipment> GetIsEquipingEquips() => equipments.FindAll(e => e.isEquiping);

	public List<uint> GetEquipIdsWithPart(Part part) => [.. equipments.Where(e => e.part == part).Select(e => e.id)];

	public Equipment? GetEquipmentWithPart(Part part)
	{
		if (!Inited || part == Part.Costume)
			return null;
		if (FindWorn(part) is { } worn)
			return worn;
		Log.Error($"[Equip] GetEquipmentWithPart Part: {part}");
		Log.Error("[Equip] equipments: " + string.Concat(equipments.Select(e => $"{e.id}: {e.part} : {e.isEquiping} | ")));
		return null;
	}

	Equipment? FindWorn(Part part) => equipments.Find(e => e.isEquiping && e.part == part);

	/// <summary>
	/// Calculates the player's total attributes. Don't change the order of the bonuses, because some are percentages of the previous total.
	/// </summary>
	public void FinalAttributes()
	{
		finalAttr.SetZero();
		AddItems(finalAttr, GetIsEquipingEquips());
		CalcCostumeAttributes(finalAttr);
		CalcNumberAttributes(finalAttr);
	}

	void AddItems(EquipUpAttr sum, IEnumerable<Equipment> items, uint upgradedId = 0)
	{
		foreach (var item in items)
			if (item.part != Part.Costume && GetEquipAttribute(item.id, item.id == upgradedId ? item.rank + 1 : item.rank) is { } bonuses)
				sum.Add(bonuses);
	}

	/// <summary>Returns the total attributes that the player would have if they wore this item.</summary>
	public EquipUpAttr GetAfterReplacedEquipAttr(uint id)
	{
		var worn = GetIsEquipingEquips();
		if (GetEquipment(id) is { } item)
		{
			var index = worn.FindIndex(e => e.part == item.part);
			if (index >= 0)
				worn[index] = item;
			else
				worn.Add(item);
		}
		return CalculateAttributes(worn);
	}

	/// <summary>Returns the total attributes that the player would have after upgrading an item they wear.</summary>
	public EquipUpAttr GetAfterUpgradedEquipAttr(uint id) => CalculateAttributes(GetIsEquipingEquips(), id);

	EquipUpAttr CalculateAttributes(List<Equipment> worn, uint upgradedId = 0)
	{
		var preview = new EquipUpAttr();
		AddItems(preview, worn, upgradedId);
		CalcCostumeAttributes(preview);
		CalcNumberAttributes(preview);
		return preview;
	}

	public static float GetTotalAttr(FinalAttr attribute) => attribute.MainTotal() / 5f;

	public void UpgradeEquip(uint equip_id)
	{
		if (GetEquipment(equip_id) is { } item)
			Game.Instance.SendExternalMsg(new UpgradeEquipMsg { EquipId = equip_id, CostFragmentCount = item.GetUpCardCost() });
	}

	void HandleUpgradeEquipMsg(UpgradeEquipMsg answer)
	{
		if (answer.Failed || GetEquipment(answer.EquipId) is not { } item)
			return;
		item.Upgrade(answer.CostFragmentCount);
		Notify(OPCODE_GAME.MsgEquipUpgrade, (EquipInnerMsg.EquipId, item.id));
		FinalAttributes();
	}

	/// <summary>Replaces an item of equipment that the player is wearing with another one.</summary>
	/// <param name="equip_id">The id of the item to put on</param>
	/// <param name="replaced_id">The id of the item to take off. If it's 0, the player's current item of the same type is taken off</param>
	public void ReplaceEquip(uint equip_id, uint replaced_id)
	{
		if (replaced_id == 0)
			replaced_id = GetEquipment(equip_id) is { } item && FindWorn(item.part) is { } worn ? worn.id : 0;
		if (replaced_id != 0)
			Game.Instance.SendExternalMsg(new ReplaceEquipMsg { SourceEquipId = equip_id, ReplacedEquipId = replaced_id });
	}

	void HandleReplaceEquipMsg(ReplaceEquipMsg answer)
	{
		if (answer.Failed || GetEquipment(answer.SourceEquipId) is not { } source)
			return;
		source.SetEquiping(true);
		if (GetEquipment(answer.ReplacedEquipId) is { } replaced)
			replaced.SetEquiping(false);
		Notify(OPCODE_GAME.MsgEquipReplace, (EquipInnerMsg.SourceId, answer.SourceEquipId), (EquipInnerMsg.ReplacedId, answer.ReplacedEquipId));
		RebuildMyPlayer();
		FinalAttributes();
	}

	void HandleGainEquipFragment(GainEquipFragMsg message)
	{
		foreach (var gained in message.Equips)
		{
			if (gained.IsNew)
				Tips.Instance.AddNewEquipId(gained.EquipId);
			if (GetEquipment(gained.EquipId) is { } item)
				item.SetRank(gained.Rank, gained.FragmentCount);
		}
	}

	/// <summary>
	/// Sends the new colours of the player's equipment to the server. If the client is disconnected, they're sent after the next login.
	/// </summary>
	public void CheckEquipDyeHueChanged()
	{
		var dyed = new SetDyeHueMsg();
		dyed.Dyehues.AddRange(equipments.Where(e => e.alreadyHave && e.dyeChanged)
			.Select(e => new EquipDyeHue { EquipId = e.id, DyeHue = e.DyeHue }));
		if (dyed.Dyehues.Count == 0)
			return;
		if (Connection.Instance.IsConnected)
			Game.Instance.SendExternalMsg(dyed);
		else
			unsentDyes = (DataCenter.Instance.MyId, dyed);
	}

	/// <summary>Sends the new colours of equipment that the player dyed while the client was disconnected.</summary>
	void SendUnsentDyes()
	{
		var (player, dyed) = unsentDyes;
		unsentDyes = default;
		if (dyed == null || player != DataCenter.Instance.MyId)
			return;
		foreach (var dye in dyed.Dyehues)
			if (GetEquipment(dye.EquipId) is { } item)
				item.DyeHue = dye.DyeHue;
		CheckEquipDyeHueChanged();
	}
}
