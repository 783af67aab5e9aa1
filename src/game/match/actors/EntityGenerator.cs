using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Creates the models of both players of a match.</summary>
public sealed partial class EntityGenerator : Singleton<EntityGenerator>
{
	const string SkeletonPath = "CharacterCustomization/Player/Prefab/player", RootBone = "Bip01";

	readonly List<EquipingData> oppEquippedDatas = [];
	readonly List<JerseyRecord> oppEquippedJerseys = [];
	BuildAvatarCharacter? myBuild, oppBuild;
	UsingBaseAppearance? oppBaseAppearance;
	EquipedCostume? oppEquippedCostume;
	bool oppMale;

	/// <summary>Whether the local player's character is male.</summary>
	public bool IsMale { get; private set; }

	static EquipManager Equip => EquipManager.Instance;

	BuildAvatarCharacter MyBuild =>
		myBuild ??= new(SkeletonPath, RootBone)
		{
			OwnHair = static () => FindBaseAppearance(Equip.GetUsingBaseAppearance(Part.HairDecorate)),
		};

	BuildAvatarCharacter OppBuild =>
		oppBuild ??= new(SkeletonPath, RootBone) { OwnHair = () => Equip.GetAppearance(oppBaseAppearance?.hair_num ?? 0) };

	/// <summary>Whether a character belongs to the local player.</summary>
	public bool IsMine(BuildAvatarCharacter figure) => figure == myBuild;

	/// <summary>Returns a player's colour on all match screens. The opponent's colour is grey until they have been found.</summary>
	public Colour KitColour(bool isMine) =>
		isMine ? MyBuild.KitColour : Player.GetOppPlayer()?.Profile.BasicData == null ? KitColours.Unknown : OppBuild.KitColour;

	static Appearance?[] NoAppearances => new Appearance?[(int)Part.Count];

	// The local player

	/// <param name="reload">Whether to dress the character again if it already exists</param>
	public Node MyPlayer(bool male, bool reload, bool showGloves)
	{
		IsMale = male;
		if (reload || myBuild is not { IsBuilt: true })
		{
			var (appearances, hues) = GetMyAppearances();
			var withGloves = showGloves || IsEquipedCostumeGloves(true);
			if (AppearanceHelper.IsAllNull(appearances))
				GetDefaultAppearance(appearances);
			if (!withGloves)
				appearances[(int)Part.Gloves] = null;
			BuildFully(MyBuild, appearances, hues, male);
			if (!withGloves)
				ShowHands(MyBuild, male, appearances[(int)Part.SkinColor]?.texture);
		}
		var figure = MyBuild.skeleton!;
		figure.Tag = Tags.PlayerModel;
		MyPlayerPrintNumber();
		return figure;
	}

	/// <summary>Applies all parts of an appearance. If it has no face paint, the character's previous face paint is removed.</summary>
	static void BuildFully(BuildAvatarCharacter build, Appearance?[] appearances, float[] hues, bool male)
	{
		build.Build(appearances, hues, male, true);
		build.ReplacePart(appearances[(int)Part.FaceTattoo] ?? new(Part.FaceTattoo, "", ""));
	}

	static (Appearance?[] Appearances, float[] Hues) GetMyAppearances()
	{
		var (appearances, hues) = (NoAppearances, new float[(int)Part.Count]);
		Equip.GetMyPlayerAppearances(appearances, hues);
		return (appearances, hues);
	}

	public void MyPlayerRebuild(bool showGloves) => MyPlayer(IsMale, true, showGloves);

	public void EquipGloves() => MyPlayer(IsMale, true, true);

	public void UnequipGloves() => SetDefaultHander(true);

	/// <summary>Changes a single part of the local player's appearance.</summary>
	public void MyPlayerChanged(Appearance? appearance, float hue = 0)
	{
		if (appearance == null)
			return;
		MyPlayerChanged(SingleAppearance(appearance, hue, out var hues), hues);
		if (appearance.part is Part.Jersey or Part.Shorts)
			MyPlayerPrintNumber(appearance);
	}

	public void MyPlayerChanged(Appearance?[] appearances, float[]? hues = null) => MyBuild.Build(appearances, hues, DataCenter.Instance.male, false);

	/// <param name="hue">The hue in which to show the item, in degrees, or null for the hue that the player has chosen for it</param>
	public void MyPlayerChangedEquip(uint id, float? hue = null)
	{
		if (Equip.GetEquipment(id) is { } item)
			PreviewCheck(Equip.GetAppearance(item.appearanceId), false, hue ?? item.DyeHue);
	}

	public void MyPlayerJerseyPreview(uint id)
	{
		if (Equip.GetJerseyBaseData(id) is not { } jersey || Equip.GetAppearance(jersey.AppearanceId) is not { } cloth)
			return;
		PreviewCheck(cloth, false);
		MyPlayerPrintNumber(cloth);
	}

	public void MyPlayerPreviewCostumePart(uint partId) => PreviewCheck(Equip.GetCostumePartAppearance(partId), true);

	public void MyPlayerChangedBaseAppearanceNoCostume(uint id) => MyPlayerChanged(FindBaseAppearance(id));

	static Appearance? FindBaseAppearance(uint id) =>
		Equip.GetBaseAppearance(id) is { } baseItem ? Equip.GetAppearance(baseItem.AppearanceId) : null;

	/// <summary>
	/// Shows an item on the local player without changing their other items. However, if the player wears a suit (a costume in one piece) and
	/// the item covers a part of it, the player's own clothes replace the rest of the suit.
	/// </summary>
	void PreviewCheck(Appearance? appearance, bool costume, float hue = 0)
	{
		if (appearance == null)
			return;
		var (appearances, hues) = GetMyAppearances();
		(appearances[(int)appearance.part], hues[(int)appearance.part]) = (appearance, hue);
		HashSet<Part> changedParts = [appearance.part];
		if (appearances[(int)Part.Costume] is { } worn && Equip.GetCostumePart(worn.id) is { } costumePart)
		{
			var pieces = costumePart.SubParts.Select(Equip.GetCostumePart).OfType<CostumePart>().Select(p => p.Part).ToArray();
			if (pieces.Contains(appearance.part))
				changedParts = [.. pieces];
		}
		if (costume && appearance.part is Part.Jersey or Part.Shorts)
			changedParts.UnionWith([Part.Jersey, Part.Shorts]);
		for (var part = 0; part < appearances.Length; part++)
			if (!changedParts.Contains((Part)part))
				appearances[part] = null;
		MyPlayerChanged(appearances, hues);
	}

	// Face

	public void OppPlayerChangeHeadTexture(HeadPart part, Texture texture) => ChangeHeadTexture(oppBuild, part, texture);

	static void ChangeHeadTexture(BuildAvatarCharacter? build, HeadPart part, Texture texture)
	{
		if (!Enum.IsDefined(part))
			throw new ArgumentOutOfRangeException(nameof(part));
		BuildAvatarCharacter.ReplaceTexture(build?.skeleton?.FindChildRecursive("Dummy_head"), texture, part);
	}

	// The opponent

	/// <summary>Updates the opponent's model to the given appearance.</summary>
	/// <param name="avoidKitClash">Whether to change the opponent's jersey if it looks like the local player's</param>
	/// <returns>The opponent's model, which stays unchanged if the appearance is null</returns>
	public Node? OppPlayer(EquipedAppearanceData? data, bool showGloves, bool avoidKitClash = true, bool capturePortrait = true)
	{
		if (data == null)
			return oppBuild?.skeleton;
		// If the opponent's data contains no jersey or shorts, add random ones before the data is used. Otherwise, the opponent's character and
		// their portrait could wear different clothes.
		EnsureJerseyAndShorts(data.JerseyRecords);
		var baseAppearance = new UsingBaseAppearance();
		baseAppearance.copyFromProto(data.BaseAppearanceDatas);
		var figure = OppPlayer(data.EquipedCostume, [.. data.EquipDatas.Select(e => new EquipingData(e.Id, e.Rank, e.DyeHue))], baseAppearance,
			[.. data.JerseyRecords], data.Male, showGloves, avoidKitClash);
		if (capturePortrait)
			HeadSculpture.Instance?.CaptureOppPlayerHead(data);
		return figure;
	}

	public Node OppPlayer(EquipedCostume? costume, IEnumerable<EquipingData>? equippedDatas, UsingBaseAppearance? baseAppearance,
		IEnumerable<JerseyRecord>? jerseys, bool male, bool showGloves, bool avoidKitClash = true, bool withBall = true)
	{
		List<EquipingData> worn = [.. equippedDatas ?? []];
		List<JerseyRecord> garments = [.. jerseys ?? []];
		EnsureJerseyAndShorts(garments);
		oppEquippedDatas.Clear();
		oppEquippedDatas.AddRange(worn);
		oppEquippedJerseys.Clear();
		oppEquippedJerseys.AddRange(garments);
		(oppEquippedCostume, oppBaseAppearance, oppMale) = (costume, baseAppearance ?? Equip.GetRandomBaseAppearance(male), male);

		var hues = new float[(int)Part.Count];
		var appearances = Equip.GetPlayerAppearances(hues, costume, oppEquippedDatas, oppBaseAppearance, oppEquippedJerseys, male);
		if (avoidKitClash)
			SecondKit.Choose(appearances, hues);
		if (!withBall)
			appearances[(int)Part.Ball] = null;
		BuildFully(OppBuild, appearances, hues, male);
		if (!showGloves && !IsEquipedCostumeGloves(false))
			ReplaceGloves(appearances);
		OppBuild.PrintNumber([oppEquippedJerseys.ElementAtOrDefault(0)?.NumberId ?? 0, oppEquippedJerseys.ElementAtOrDefault(1)?.NumberId ?? 0]);
		return OppBuild.skeleton!;
	}

	/// <summary>
	/// Makes sure that the list contains one jersey and one pair of shorts, in this order. Missing ones are chosen at random.
	/// </summary>
	static void EnsureJerseyAndShorts(IList<JerseyRecord> records)
	{
		List<JerseyRecord> randomJerseys = [];
		JerseyRecord? FindGarment(Part part) => records.FirstOrDefault(r => Equip.GetJerseyBaseData(r.JerseyId)?.Part == part);
		var (jersey, shorts) = (FindGarment(Part.Jersey), FindGarment(Part.Shorts));
		if (records.Count == 2 && jersey != null && shorts != null && records[0] == jersey)
			return;
		if (jersey == null || shorts == null)
			Equip.RandomJersey(randomJerseys);
		records.Clear();
		if ((jersey ?? randomJerseys.ElementAtOrDefault(0)) is { } upper)
			records.Add(upper);
		if ((shorts ?? randomJerseys.ElementAtOrDefault(1)) is { } lower)
			records.Add(lower);
	}

	/// <summary>Creates the opponent for the tutorial and the career.</summary>
	public Node GuideOppPlayer()
	{
		var appearances = NoAppearances;
		foreach (var appearance in new Appearance[]
		{
			new(Part.Jersey, "mesh_clothupfemale", "cloth03"), new(Part.Shorts, "mesh_clothdownfemale", "cloth03"),
			new(Part.Boots, "mesh_bootfemale", "boot02"),
			new(Part.SkinColor, "mesh_bodyfemale_neck;mesh_bodyfemale_arm;mesh_bodyfemale_leg;mesh_headfemale", "skin00"),
			new(Part.HairDecorate, "mesh_hair37", "hair02"), new(Part.Eyes, "", "eye25"), new(Part.Mouth, "", "mouth12"),
			new(Part.FaceTattoo, "", "facemisc04"), new(Part.Beard, "", ""), new(Part.EyesDecorate, "", ""),
		})
			appearances[(int)appearance.part] = appearance;
		var hues = new float[(int)Part.Count];
		SecondKit.Choose(appearances, hues);
		// Remember that the opponent is female, so that they also get female gloves later.
		oppMale = false;
		BuildFully(OppBuild, appearances, hues, oppMale);
		ShowHands(OppBuild, false, "skin00");
		OppBuild.PrintNumber([0, 0]);
		return OppBuild.skeleton!;
	}

	public void OppPlayerChanged(Appearance?[] appearances, float[]? hues = null) => OppBuild.Build(appearances, hues, oppMale, false);

	/// <param name="hue">The hue that the opponent has chosen, in degrees; 0 keeps the original colours</param>
	public void OppPlayerGlovesOrBallChanged(uint id, float hue = 0)
	{
		if (Equip.GetEquipment(id) is { } item)
			DressOpponent(Equip.GetAppearance(item.appearanceId), hue);
	}

	void DressOpponent(Appearance? appearance, float hue = 0)
	{
		if (appearance != null)
			OppPlayerChanged(SingleAppearance(appearance, hue, out var hues), hues);
	}

	static Appearance?[] SingleAppearance(Appearance appearance, float hue, out float[] hues)
	{
		var appearances = NoAppearances;
		hues = new float[(int)Part.Count];
		(appearances[(int)appearance.part], hues[(int)appearance.part]) = (appearance, hue);
		return appearances;
	}

	/// <summary>
	/// Restores the opponent's own face, for example after a skill has painted it. This applies their whole appearance again, except for the
	/// design of their ball, because the ball may be in play.
	/// </summary>
	public void OppPlayerHeadReset()
	{
		if (Game.Instance.GameType == GAME_TYPE.GAME_PVE)
			Player.GetOppPlayer()?.ChangeModel(GuideOppPlayer(), false);
		else
			OppPlayer(oppEquippedCostume, [.. oppEquippedDatas], oppBaseAppearance, [.. oppEquippedJerseys], oppMale, false, withBall: false);
	}

	public void OppPlayerHeadReset(string part)
	{
		if (Game.Instance.GameType == GAME_TYPE.GAME_PVE)
			OppPlayerHeadReset();
		else if (part == "EYES" && oppBaseAppearance != null && FindBaseAppearance(oppBaseAppearance.getNum(Part.Eyes)) is { } eyes)
			OppBuild.ReplacePart(eyes);
	}

	public void OppPlayerChangeTexture(string part, Texture texture)
	{
		if (part is "EYES" or "HEAD")
			OppPlayerChangeHeadTexture(part == "EYES" ? HeadPart.Eye : HeadPart.Skin, texture);
	}

	// Hands

	public bool IsEquipedCostumeGloves(bool isMyPlayer) => isMyPlayer
		? Equip.GetEquipedCostumeCombinedAppearance(Part.Gloves) != null
		: Equip.CostumeCombinedPart(oppEquippedCostume, Part.Gloves);

	/// <summary>Removes a player's gloves, unless they are part of a costume.</summary>
	public void SetDefaultHander(bool isMyPlayer)
	{
		if (IsEquipedCostumeGloves(isMyPlayer) || (isMyPlayer ? myBuild : oppBuild) is not { } build)
			return;
		var texture = build.skeleton?.Child("Dummy_body")?.GetBelow<MeshRenderer>()?.Texture?.Name;
		ShowHands(build, build.isMale, texture?.Split('/')[^1]);
	}

	public void ReplaceGloves(Appearance?[]? appearances)
	{
		if (appearances is { Length: > 0 })
			ShowHands(OppBuild, oppMale, appearances[(int)Part.SkinColor]?.texture);
	}

	static void ShowHands(BuildAvatarCharacter build, bool male, string? skin) =>
		build.ReplacePart(new(Part.Gloves, Appearance.GetDefaultModelName(Part.Gloves, male)[0], skin ?? "skin00"));

	/// <summary>Sets the default body parts and clothes for players who haven't chosen their appearance yet.</summary>
	public void GetDefaultAppearance(Appearance?[] appearances)
	{
		Part[] parts =
		[
			Part.Jersey, Part.Shorts, Part.Boots, Part.Armband, Part.Costume,
			Part.SkinColor, Part.HairDecorate, Part.Eyes, Part.EyesDecorate, Part.Beard,
		];
		foreach (var part in parts)
			appearances[(int)part] = new(part, "", "");
	}
}
