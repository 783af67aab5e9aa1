/*
 * Builds the set of visible parts for a player as an array with one slot per Part, plus a parallel
 * array of dye hues. FillAppearancesConfig loads the shared catalogue of appearances, and the
 * other methods look parts up in it. The local player's look comes from this manager's own state,
 * while other players' looks come from server data passed to Fill. Both paths work by priority:
 * costumes go in first, then equipment, jerseys and finally the base face and body, and a later
 * step doesn't replace a part that is already there.
 */
using Base;
using Zt4Proto;

namespace ZT4.Client;

// Determines what a player looks like, from their hair to their boots.
partial class EquipManager
{
	readonly Dictionary<uint, Appearance> partAppearanceDic = new(256);

	/// <summary>Clothes that hide other parts of the player, such as a hat that covers the hair.</summary>
	public readonly List<Appearance> hasConflictPartAppearances = [];

	/// <summary>
	/// Can run several times, because the catalogue may arrive in more than one message. Entries
	/// are therefore added to the dictionary without clearing it, and an id that comes again
	/// replaces the earlier entry.
	/// </summary>
	void FillAppearancesConfig(AppearanceConfig config, int flag)
	{
		if (needSaveConfig && flag == 1)
		{
			// Cloned because later messages are merged into this object, which would otherwise
			// change the received message. Raising appearanceFlag from 1 to 2 sends the next
			// message to the merge branch.
			tempConfigs!.Appearances = config.Clone();
			appearanceFlag++;
		}
		else if (needSaveConfig && flag == 2)
			tempConfigs!.Appearances.MergeFrom(config);

		foreach (var entry in config.Appearancs)
		{
			var look = new Appearance().CopyFromProto(entry);
			partAppearanceDic[look.id] = look;
			// Drops the old entry for this id first, so that a repeated id isn't listed twice and
			// doesn't stay listed once it has no conflicts.
			hasConflictPartAppearances.RemoveAll(a => a.id == look.id);
			if (look.conflictParts.Length > 0)
				hasConflictPartAppearances.Add(look);
		}
	}

	/// <summary>Returns a visible part, such as a hairstyle or a shirt. Don't change the object, because all players share it.</summary>
	public Appearance? GetAppearance(uint id) => Inited ? partAppearanceDic.GetValueOrDefault(id) : null;

	public Appearance? GetAppearanceByModel(string name) => partAppearanceDic.Values.FirstOrDefault(a => a.model == name);

	/// <summary>Determines what the local player looks like: their clothes, face and body.</summary>
	public void GetMyPlayerAppearances(Appearance?[] appearances, float[] hues)
	{
		// Leaves both arrays as the caller passed them until all data has been loaded.
		if (!Inited)
			return;
		// The order of these four calls sets the priority, because each later step skips parts
		// that HasPart already finds.
		GetCostumeCombinedAppearances(GetEquipedCostumesData(), appearances);
		CollectEquipedEquipAppearances(appearances, hues);
		CollectEquipedJerseyAppearances(appearances, hues);
		CollectEquipedBaseAppAppearances(appearances);
	}

	static bool HasPart(Appearance?[] appearances, Part part) => AppearanceHelper.FindIndex(appearances, a => a.part == part) >= 0;

	public void CollectEquipedEquipAppearances(Appearance?[] appearances, float[] hues)
	{
		foreach (var item in equipments)
			if (item.isEquiping && !HasPart(appearances, item.part))
				(appearances[(int)item.part], hues[(int)item.part]) = (partAppearanceDic.GetValueOrDefault(item.appearanceId), item.DyeHue);
	}

	public void CollectEquipedJerseyAppearances(Appearance?[] appearances, float[] hues)
	{
		// The hue is set to 0 so that a value left in the caller's array doesn't tint the jersey.
		foreach (var worn in OwnJerseys)
			if (worn.Equiped && GetJerseyBaseData(worn.JerseyId) is { } jersey && !HasPart(appearances, jersey.Part))
				(appearances[(int)jersey.Part], hues[(int)jersey.Part]) = (GetAppearance(jersey.AppearanceId), 0);
	}

	public void CollectEquipedBaseAppAppearances(Appearance?[] partAppearances)
	{
		for (var part = Part.SkinColor; part <= Part.FaceTattoo; part++)
		{
			if (HasPart(partAppearances, part))
				continue;
			// An id of 0 means that nothing is chosen for this part, so the slot stays as it is.
			// Only a nonzero id that has no base appearance is logged.
			var id = GetUsingBaseAppearance(part);
			if (GetBaseAppearance(id) is { } look)
				partAppearances[(int)part] = partAppearanceDic.GetValueOrDefault(look.AppearanceId);
			else if (id != 0)
				Log.Error($"part id:{part} base app null,base apperance id:{id}");
		}
	}

	/// <summary>Determines what a player looks like, using their clothes and appearance from the server.</summary>
	public Appearance?[] GetPlayerAppearances(float[] hues, EquipedCostume? equippedCostume, IReadOnlyList<EquipingData> isEquippedDatas,
		UsingBaseAppearance? baseAppearance, IReadOnlyList<JerseyRecord> jerseys, bool male)
	{
		var appearances = new Appearance?[(int)Part.Count];
		Fill(appearances, hues, equippedCostume, isEquippedDatas, baseAppearance, jerseys, male, glassesUnderHair: true);
		return appearances;
	}

	/// <summary>Determines what a player looks like in their portrait.</summary>
	public void GetPlayerAppearances(float[] hues, EquipedCostume? equippedCostume, IReadOnlyList<EquipingData> isEquippedDatas,
		UsingBaseAppearance? baseAppearance, IReadOnlyList<JerseyRecord> jerseys, bool male, Appearance?[] appearances) =>
		Fill(appearances, hues, equippedCostume, isEquippedDatas, baseAppearance, jerseys, male, glassesUnderHair: false);

	void Fill(Appearance?[] appearances, float[] hues, EquipedCostume? costume, IReadOnlyList<EquipingData> items,
		UsingBaseAppearance? look, IReadOnlyList<JerseyRecord> jerseys, bool male, bool glassesUnderHair)
	{
		GetEquipedCostumeAppearances(costume, appearances);
		foreach (var worn in items)
			if (GetEquipment(worn.id) is { } item && appearances[(int)item.part] == null)
				(appearances[(int)item.part], hues[(int)item.part]) = (GetAppearance(item.appearanceId), worn.dyeHue);
		// Jerseys go into the slot named by their appearance, and only if a costume or an item
		// hasn't filled it. Their hue isn't touched.
		foreach (var jersey in jerseys)
			if (GetAppearance(GetJerseyAppearanceId(jersey.JerseyId)) is { } clothes)
				appearances[(int)clothes.part] ??= clothes;

		// Must be evaluated before the loop below puts the base hair into HairDecorate. At this
		// point the slot is only filled if clothes cover it, so in a portrait a hat suppresses the
		// base glasses but ordinary hair doesn't.
		var showsGlasses = glassesUnderHair || appearances[(int)Part.HairDecorate] == null;
		foreach (var part in (ReadOnlySpan<Part>)[Part.Eyes, Part.SkinColor, Part.HairDecorate, Part.Mouth])
			appearances[(int)part] ??= BasePart(look, part) ?? RandomPart(male, part);
		// These parts are optional: without a chosen one the slot stays null, and no random part
		// is used.
		foreach (var part in (ReadOnlySpan<Part>)[Part.Beard, Part.EyesDecorate, Part.FaceTattoo])
			if (part != Part.EyesDecorate || showsGlasses)
				appearances[(int)part] ??= BasePart(look, part);
	}

	/// <summary>
	/// Looks the number up directly in the appearance catalogue. A missing look counts as id 0.
	/// </summary>
	Appearance? BasePart(UsingBaseAppearance? look, Part part) => partAppearanceDic.GetValueOrDefault(look?.getNum(part) ?? 0);

	// Every player needs at least eyes, skin, hair and a mouth.
	Appearance? RandomPart(bool male, Part part)
	{
		// Can still be null if the catalogue has no matching entry. The slot then stays empty and
		// only a warning is logged.
		var randomPart = partAppearanceDic.GetValueOrDefault(GetRandomBaseAppearanceWithPart(male, part));
		if (randomPart == null)
			Log.Warn(part == Part.Eyes ? "eyes null" : $"{part} null");
		return randomPart;
	}
}
