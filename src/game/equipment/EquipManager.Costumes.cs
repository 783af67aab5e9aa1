/*
 * Keeps the costume catalogue, the player's records of costume parts and the ids of the parts they
 * wear, and works out bonuses and looks from them. Server messages fill all three. Putting on or
 * taking off a part only sends a request; the worn ids change when HandlerCostumeMsg gets a
 * successful answer. Lookups go from a part id to its costume id and then to the part, so they
 * find nothing until FillCostumeConfig has run.
 */
using Base;
using Zt4Proto;

namespace ZT4.Client;

// Manages costumes, which consist of several parts and give a bonus if the player wears all of them.
partial class EquipManager
{
	readonly Dictionary<uint, Costume> costumeDic = new(64);
	/// <summary>
	/// Also holds parts that aren't combined yet, with the number of cards collected so far.
	/// </summary>
	readonly List<CostumePartData> costumePartDatas = [];

	/// <summary>The costume parts that the player is wearing, or null if the server hasn't sent them yet.</summary>
	public EquipedCostume? equipedCostumePartIds { get; private set; }

	/// <summary>The number of parts in the largest costume.</summary>
	public int MaxCostumePartCount { get; private set; }

	/// <summary>
	/// Empty instead of null before the server has sent the worn parts, so that callers can
	/// enumerate it without a check.
	/// </summary>
	IReadOnlyList<uint> WornCostumeParts => equipedCostumePartIds?.PartIds ?? (IReadOnlyList<uint>)[];

	void FillCostumeConfig(EquipConfigsMsg config)
	{
		costumeConfigInited = true;
		costumeDic.Clear();
		foreach (var costume in config.Costumes)
		{
			MaxCostumePartCount = Math.Max(MaxCostumePartCount, costume.Parts.Count);
			if (!costumeDic.TryAdd(costume.CostumeId, costume))
				Log.Error($"Duplicate costume in the catalogue: {costume.CostumeId}");
		}
	}

	void ReceiveCostumeData(CostumeRecords records)
	{
		costumeInited = true;
		costumePartDatas.Clear();
		// Entries with part id 0 are dropped. The rest are cloned, so later changes to a record,
		// such as a new end time, don't alter the message.
		costumePartDatas.AddRange(records.Costumes.Where(c => c.PartId != 0).Select(c => c.Clone()));
		StartExpiryTimer();
	}

	void HandleEquippedCostume(EquipedCostume worn)
	{
		equipedCostumePartIds = worn.Clone();
		// Goes backwards so that removing an entry doesn't shift those still to be checked, and
		// the index fits both the message and its clone.
		for (var i = worn.PartIds.Count - 1; i >= 0; i--)
			if (equipedCostumePartIds.PartIds[i] == 0)
				equipedCostumePartIds.PartIds.RemoveAt(i);
		// Update the player's character, because one of their costume parts has expired.
		if (Inited)
			RebuildMyPlayer();
	}

	void HandleGainCostumeFrag(GainCostumeFragMsg message)
	{
		foreach (var gained in message.PartFrag)
		{
			if (gained.IsNew)
				Tips.Instance.AddNewCostumePartId(gained.PartId);
			if (gained.CostumeData is not { } data)
				continue;
			// The old record goes first, so that a part has just one record and lookups don't find
			// outdated data.
			costumePartDatas.RemoveAll(c => c.PartId == data.PartId);
			costumePartDatas.Add(data.Clone());
		}
	}

	/// <summary>
	/// Integer division drops the last two digits: parts 1200 to 1299 all belong to costume 60012.
	/// </summary>
	public static uint PartToCostumeId(uint partId) => partId / 100 + 60000;

	/// <summary>
	/// Returns null until all equipment data has arrived, whereas GetCostumePart only needs the
	/// catalogue.
	/// </summary>
	public Costume? GetCostume(uint costumeId) => Inited ? costumeDic.GetValueOrDefault(costumeId) : null;

	/// <summary>
	/// Searches only the costume that the id points to, so a part whose id doesn't follow the rule
	/// in PartToCostumeId isn't found.
	/// </summary>
	public CostumePart? GetCostumePart(uint partId) =>
		costumeDic.GetValueOrDefault(PartToCostumeId(partId))?.Parts.FirstOrDefault(p => p.PartId == partId);

	public CostumePartData? GetCostumePartData(uint partId) => costumePartDatas.Find(c => c.PartId == partId);

	public bool CostumePartEquiped(uint costumePartId) => WornCostumeParts.Contains(costumePartId);

	public bool CostumeHaveEqupedPart(uint costumeId) => WornCostumeParts.Any(id => PartToCostumeId(id) == costumeId);

	public bool CostumeAllPartsCombined(uint costumeId) =>
		costumeDic.TryGetValue(costumeId, out var costume) && costume.Parts.All(p => GetCostumePartData(p.PartId) is { Combined: true });

	/// <summary>
	/// An unknown costume counts as one without parts.
	/// </summary>
	public bool CostumeNoPart(uint costumeId) =>
		!costumeDic.TryGetValue(costumeId, out var costume) || costume.Parts.All(p => GetCostumePartData(p.PartId) == null);

	/// <summary>Returns how many cards the player has collected for a costume, and how many they need for all of its parts.</summary>
	public void CostumeCollectedNum(uint costumeId, out int collectedNumber, out int totalNumber)
	{
		(collectedNumber, totalNumber) = (0, 0);
		if (!costumeDic.TryGetValue(costumeId, out var costume))
			return;
		totalNumber = costume.Parts.Sum(p => p.CardsCost);
		// A combined part counts with its full cost. For example, if two parts cost 10 and 20
		// cards, the first is combined and the second has 5 cards, the result is 15 of 30.
		collectedNumber = costume.Parts.Sum(p => GetCostumePartData(p.PartId) is { } owned ? owned.Combined ? p.CardsCost : owned.FragCount : 0);
	}

	public void ReplaceCostumePart(uint partId, bool unequip) =>
		Game.Instance.SendExternalMsg(new ReplaceCostume { ToId = partId, Unequip = unequip });

	void HandlerCostumeMsg(ReplaceCostume answer)
	{
		if (answer.Succeeded)
		{
			equipedCostumePartIds ??= new();
			foreach (var change in answer.Changes)
				ApplyChange(equipedCostumePartIds.PartIds, change);
		}
		// The wardrobe updates the player's character itself while it's open.
		if (ViewManager.Instance.CurrentViewID != ViewID.PlayerShowView)
			RebuildMyPlayer();
	}

	/// <summary>
	/// Keeps one worn part for each part of the body: a new part takes the place of the one with
	/// the same Part or is added at the end. A PartId of 0 means that the part is taken off.
	/// </summary>
	void ApplyChange(IList<uint> worn, ReplaceCostumeChange change)
	{
		var index = -1;
		for (var i = 0; i < worn.Count && index < 0; i++)
			if (GetCostumePart(worn[i])?.Part == change.Part)
				index = i;
		if (change.PartId == 0)
		{
			if (index >= 0)
				worn.RemoveAt(index);
		}
		else if (index >= 0)
			worn[index] = change.PartId;
		else
			worn.Add(change.PartId);
	}

	// Attributes

	/// <summary>Adds the attribute bonuses of a costume part.</summary>
	public void AddCostumePartAttr(EquipUpAttr attr, CostumePart? costumePart)
	{
		if (costumePart == null)
			return;
		// For a suit, the bonuses of its sub-parts are added instead of its own.
		if (costumePart.Part != Part.Costume)
			AddCostumePartAttr(attr, costumePart.StatComment, costumePart.StatValue);
		else
			foreach (var id in costumePart.SubParts)
				if (GetCostumePart(id) is { } sub)
					AddCostumePartAttr(attr, sub.StatComment, sub.StatValue);
	}

	public void AddCostumePartAttr(EquipUpAttr attr, string statComment, float statValue) => attr.Values.AddBonus(statComment, statValue);

	public void CalcCostumeAttributes(EquipUpAttr attr) => CalcCostumeAttributes(attr, WornCostumeParts);

	public void CalcCostumeAttributes(EquipUpAttr attr, IEnumerable<uint> equippedIds)
	{
		// Ids that the catalogue doesn't know are dropped first, so that they don't count towards
		// a complete costume.
		var knownIds = equippedIds.Where(id => GetCostumePart(id) != null).ToList();
		foreach (var id in knownIds)
			AddCostumePartAttr(attr, GetCostumePart(id));
		// A suit stands for its sub-parts, so they aren't needed separately. A costume of 5 parts,
		// one of them a suit with 3 sub-parts, is complete with 5 - 3 = 2 worn parts.
		foreach (var group in knownIds.GroupBy(PartToCostumeId))
			if (GetCostume(group.Key) is { } costume && GetAllPartSize(costume) == group.Count())
				foreach (var effect in costume.Effects)
					if (effect.CostumeEffect_ == ECostumeEffect.Attributes)
						attr.Add(effect.EffectValue);
	}

	/// <summary>Returns how many parts the player has to wear to complete a costume.</summary>
	public int GetAllPartSize(Costume costume) => costume.Parts.Count - costume.Parts.Where(p => p.Part == Part.Costume).Sum(p => p.SubParts.Count);

	/// <summary>Returns whether a costume part covers a part of the body. A suit (a costume in one piece) covers several.</summary>
	public bool ContainsPart(CostumePart costumePart, Part part) =>
		costumePart.Part == part || costumePart.SubParts.Any(id => GetCostumePart(id)?.Part == part);

	/// <summary>Adds the costume bonuses that the player would have if they put on this costume part.</summary>
	public void CalcAfterReplaceCostumePart(EquipUpAttr attr, uint partId)
	{
		// With an unknown id nothing is added, not even the bonuses of the parts worn now.
		if (GetCostumePart(partId) is not { } added)
			return;
		List<uint> wornAfterwards = [];
		CostumePart? suit = null;
		var replaced = false;
		foreach (var id in WornCostumeParts)
			if (GetCostumePart(id) is { } worn)
			{
				if (worn.Part == Part.Costume)
					suit = worn;
				// The new part takes the place of a worn one of the same type, so the two don't
				// both count.
				wornAfterwards.Add(worn.Part == added.Part ? partId : id);
				replaced |= worn.Part == added.Part;
			}
		if (!replaced)
			wornAfterwards.Add(partId);
		// A worn suit that covers the same part of the body has to come off, and its bonuses go
		// with it.
		if (suit != null && suit.SubParts.Any(id => GetCostumePart(id)?.Part == added.Part))
			wornAfterwards.Remove(suit.PartId);
		CalcCostumeAttributes(attr, wornAfterwards);
	}

	/// <summary>
	/// Adds items, costumes and jersey number in the same order as FinalAttributes, because some
	/// bonuses are percentages of the previous total.
	/// </summary>
	public EquipUpAttr GetAfterReplacedCostumePartAttr(uint partId)
	{
		var preview = new EquipUpAttr();
		AddItems(preview, GetIsEquipingEquips());
		CalcAfterReplaceCostumePart(preview, partId);
		CalcNumberAttributes(preview);
		return preview;
	}

	/// <summary>Returns the ids of all costumes of which the player is wearing every part.</summary>
	public List<uint> getEquipedEntireCostumes() =>
		[.. WornCostumeParts.GroupBy(PartToCostumeId)
			.Where(g => GetCostume(g.Key) is { } costume && costume.Parts.Count == g.Count())
			.Select(g => g.Key)];

	public CostumeEffectValue GetCostumEffect()
	{
		var value = new CostumeEffectValue();
		// GetCostume can't return null here, because getEquipedEntireCostumes only returns ids
		// that it finds.
		foreach (var effect in getEquipedEntireCostumes().SelectMany(id => GetCostume(id)!.Effects))
			switch (effect.CostumeEffect_)
			{
				// Values are set, not summed: if two complete costumes have the same kind of
				// effect, the later one counts.
				case ECostumeEffect.Ticket: value.ticket = effect.EffectValue; break;
				case ECostumeEffect.Fans: value.fans = effect.EffectValue; break;
				case ECostumeEffect.Gold: value.gold = effect.EffectValue; break;
				case ECostumeEffect.Lucky: value.lucky = effect.EffectValue; break;
			}
		return value;
	}

	// Appearances

	public List<CostumePartData>? GetEquipedCostumesData() =>
		WornCostumeParts.Count == 0 ? null : costumePartDatas.FindAll(c => CostumePartEquiped(c.PartId));

	/// <summary>
	/// The array is indexed by Part, so it must be long enough for the highest Part that occurs.
	/// Entries without a matching costume part keep their value.
	/// </summary>
	public void GetCostumeCombinedAppearances(List<CostumePartData>? costumeDatas, Appearance?[] appearances)
	{
		foreach (var data in costumeDatas ?? [])
			GetCostumeCombinedAppearance(data, appearances);
	}

	public void GetCostumeCombinedAppearance(CostumePartData? costumeData, Appearance?[] appearances)
	{
		// Parts that are uncombined, expired or unknown leave the array unchanged.
		if (costumeData is { Combined: true } && costumeData.EndTime > TimeHelper.utcNow && GetCostumePart(costumeData.PartId) is { } part)
			appearances[(int)part.Part] = GetAppearance(part.AppearanceId);
	}

	/// <summary>
	/// Takes the ids as they are, without looking at the local player's records, so neither
	/// Combined nor the end time matters here.
	/// </summary>
	public void GetEquipedCostumeAppearances(EquipedCostume? equippedCostume, Appearance?[] appearances)
	{
		foreach (var id in equippedCostume?.PartIds ?? [])
			if (id != 0 && GetCostumePartAppearance(id) is { } look)
				appearances[(int)look.part] = look;
	}

	public Appearance? GetCostumePartAppearance(uint partId) => GetCostumePart(partId) is { } part ? GetAppearance(part.AppearanceId) : null;

	/// <summary>
	/// Returns the look of the first worn part that is combined, hasn't expired and covers this
	/// part of the body. If a suit covers it, that's the look of the whole suit.
	/// </summary>
	public Appearance? GetEquipedCostumeCombinedAppearance(Part part)
	{
		foreach (var id in WornCostumeParts)
			if (GetCostumePart(id) is { } worn && GetCostumePartData(id) is { Combined: true } owned
				&& owned.EndTime >= TimeHelper.utcNow && ContainsPart(worn, part))
				return GetAppearance(worn.AppearanceId);
		return null;
	}

	public bool CostumeCombinedPart(EquipedCostume? equippedCostume, Part part) => FindCoveringPart(equippedCostume, part) != null;

	public Appearance? CostumeCombinedPartAppearance(EquipedCostume? equippedCostume, Part part) =>
		FindCoveringPart(equippedCostume, part) is { } covering ? GetAppearance(covering.AppearanceId) : null;

	/// <summary>
	/// Returns null if worn is null, if no part matches or if the ids are unknown. If several parts
	/// match, the first in worn order wins.
	/// </summary>
	CostumePart? FindCoveringPart(EquipedCostume? worn, Part part) =>
		worn?.PartIds.Select(GetCostumePart).FirstOrDefault(p => p != null && ContainsPart(p, part));
}
