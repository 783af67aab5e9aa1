using Base;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Builds a player's character from a skeleton and a model for each body part and item. Missing parts get a default model, and parts that a
/// costume covers are hidden.
/// </summary>
public partial class BuildAvatarCharacter
{
	const string ModelFolder = "CharacterCustomization/Player/Models/";

	/// <summary>The tag for hair that is visible below a hat.</summary>
	const string HairBelowHat = "hairbelowhat";

	/// <summary>The property of a hat's model that contains the name of the hairstyle below the hat.</summary>
	const string HairProperty = "hair";

	static readonly string[] legCoveringModels =
	[
		"king_high_clothdown", "king_low_clothdown", "Ox_year_clothdown", "White_pawns_clothdown", "cup_a_clothdown", "mesh_cowboy_clothdown",
		"mesh_clothdown_moon", "mesh_clothdown_halloween", "mesh_clothdown_Christmas2021", "mesh_plague_clothdown", "mesh_clothdown_space_suit",
		"AD_clothdown", "moon2023_clothdown", "explorer_clothdown", "Christmas2023_clothdown", "long_clothdown", "mushroom_clothdown",
		"mesh_clothdown_knight", "mesh_clothdown_tiger2021",
	];

	static readonly string[] armCoveringModels =
	[
		"king_high_clothup", "king_low_clothup", "Ox_year_clothup", "White_pawns_clothup", "cup_a_clothup", "mesh_cowboy_clothup",
		"mesh_clothup_moon", "mesh_clothup_halloween", "mesh_plague_clothup", "mesh_clothup_space_suit", "mesh_Goblins_clothup",
		"mesh_Rabbit2022_clothup", "AD_clothup", "moon2023_clothup", "explorer_clothup", "Christmas2023_clothup", "long_clothup", "mushroom_clothup",
	];

	readonly string skeletonPath, rootBoneName;
	Node? body, root;

	/// <summary>The skin texture of the body, the head, and hands without gloves.</summary>
	Texture? skin;

	public bool isMale { get; private set; } = true;

	/// <summary>Returns the player's own hair, which is visible below some hats.</summary>
	public Func<Appearance?>? OwnHair { get; init; }

	/// <summary>The main colour of the jersey.</summary>
	public Colour KitColour { get; private set; } = Colour.White;

	public BuildAvatarCharacter(string skeletonPath, string rootBoneName)
	{
		(this.skeletonPath, this.rootBoneName) = (skeletonPath, rootBoneName);
		_ = skeleton;
	}

	/// <summary>Whether the character still exists. It is destroyed together with its parent node and must then be built again.</summary>
	public bool IsBuilt => body.Live() != null;

	/// <summary>The character's root node, or null if the skeleton can't be loaded.</summary>
	public Node? skeleton
	{
		get
		{
			if (body.Live() is { } existing)
				return existing;
			if (skeletonPath.Length == 0 || Assets.Spawn(skeletonPath) is not { } created)
				return null;
			created.Name = "Skeleton";
			created.Add<Animator>().Folder = AnimationManager.ClipFolder;
			numberFXDummy = created.FindChildRecursive("Bip01 Spine1") is { } chest ? Node.Create("numberFXDummy", chest) : null;
			root = null;
			return body = created;
		}
	}

	public Node? rootBone => root.Live() ?? (root = skeleton?.FindChildRecursive(rootBoneName));

	/// <summary>Dresses the character in the given clothes, hair, skin and other items.</summary>
	/// <param name="hues">The new hue of each item in degrees, or null to keep the original colours</param>
	/// <param name="rebuild">Whether to replace the character's models even if they are already the right ones</param>
	public virtual void Build(Appearance?[] appearances, float[]? hues, bool isMale, bool rebuild)
	{
		SetGender(isMale);
		appearances = CheckWholeCostume(appearances);
		for (var i = 0; i < appearances.Length; i++)
			if (appearances[i] is { } appearance && appearance.part != Part.FaceTattoo)
				ReplacePart(appearance, hues != null && i < hues.Length ? hues[i] : 0, rebuild);
		CheckModel();
		UpdateHairBelowHat();
		CheckPartConflict();
		FitArmband();
	}

	/// <summary>
	/// Changes the character's gender. Removes the default models of the previous gender, such as the head, because men and women have
	/// different ones.
	/// </summary>
	protected void SetGender(bool male)
	{
		if (male == isMale)
			return;
		for (var part = Part.Jersey; part < Part.Count; part++)
			if (IsAlwaysWorn(part))
				foreach (var name in Appearance.GetDefaultModelName(part, isMale).Except(Appearance.GetDefaultModelName(part, male)))
					if (Anchor(part)?.Child(name) is { } worn)
						DestroyGo(worn);
		isMale = male;
	}

	/// <summary>Replaces a complete costume by the appearances of its individual pieces.</summary>
	static Appearance?[] CheckWholeCostume(Appearance?[] appearances)
	{
		if (appearances.FirstOrDefault(a => a?.part == Part.Costume) is not { id: not 0 } costume
			|| EquipManager.Instance.GetCostumePart(costume.id) is not { } costumePart)
			return appearances;
		var pieces = new Appearance?[(int)Part.Count];
		foreach (var appearance in appearances)
			if (appearance != null)
				pieces[(int)appearance.part] = appearance;
		foreach (var id in costumePart.SubParts)
			if (EquipManager.Instance.GetAppearance(id) is { } piece)
				pieces[(int)piece.part] = piece;
		return pieces;
	}

	public virtual void ReplacePart(Appearance? a, float hue = 0, bool rebuild = false)
	{
		if (a == null)
			return;
		switch (a.part)
		{
			case Part.Jersey:
				var shirt = WithFallback(a, "", "cloth_default");
				ReplaceModel(shirt, hue, rebuild);
				KitColour = KitColours.Of(shirt, hue);
				CheckCloth();
				break;
			case Part.Shorts: ReplaceModel(WithFallback(a, "", "cloth_default"), hue, rebuild); break;
			case Part.Boots: ReplaceModel(WithFallback(a, "", "boot_default"), hue, rebuild); break;
			case Part.HairDecorate: ReplaceModel(WithFallback(a, "mesh_hair00", "mesh_hair00_black"), hue, rebuild); break;
			case Part.Gloves: ReplaceModel(WithFallback(a, "mesh_glove502", "glove_default"), hue, rebuild); break;
			case Part.Armband or Part.EyesDecorate or Part.Beard: ReplaceModel(a, hue, rebuild); break;
			case Part.SkinColor:
				ReplaceSkinColor(a);
				CheckCloth();
				break;
			case Part.Eyes: ReplaceFace(TextureExists(a) ? a : new(a.part, "", "eye00")); break;
			case Part.Mouth: ReplaceFace(TextureExists(a) ? a : new(a.part, "", "mouth00")); break;
			case Part.FaceTattoo: ReplaceFace(a); break;
			case Part.Ball: Ball.GetBall()?.ChangeModel(EntityGenerator.Instance.BuildBall(a, hue), false); break;
		}
	}

	// Returns the given appearance if its model and texture can be loaded, and a default one otherwise. The default one is a new object:
	// changing the given object would also affect other characters that use it.
	Appearance WithFallback(Appearance a, string model, string texture) => CanReplaceModel(a) ? a : new(a.part, model, texture, a.id);

	bool CanReplaceModel(Appearance a) => a.GetModelResName(isMale) is { } names
		? names.TrueForAll(n => GetModel(Appearance.GetModelPath(a.part) + n) != null) && (a.texture.Length == 0 || TextureExists(a))
		: TextureExists(a);

	static bool TextureExists(Appearance a) => a.GetTextureResPath()?.TrueForAll(p => Assets.TryLoad<Texture>(p) != null) == true;

	void ReplaceModel(Appearance a, float hue, bool rebuild)
	{
		var texture = a.GetTextureResPath() is [var path, ..] && Assets.Load<Texture>(path) is { } original
			? Dye.Apply(original, hue) : null;
		var folder = Appearance.GetModelPath(a.part);
		if (a.GetModelResName(isMale) is { } names)
		{
			foreach (var name in names)
			{
				var worn = rebuild ? null : skeleton?.FindChildRecursive(getDummyName(name))?.Child(name);
				ReplaceTexture(worn ?? ReplaceModel(folder + name, name), texture);
			}
			return;
		}
		if (a.texture.Length == 0 && a.part is Part.Beard or Part.EyesDecorate)
		{
			ClearModel(a.part);
			return;
		}
		foreach (var name in Appearance.GetDefaultModelName(a.part, isMale))
			if (name.Length > 0)
				ReplaceTexture(ReplaceModel(folder + name, name), texture);
	}

	/// <summary>Attaches a model to the character's skeleton and removes the previous model of the same kind.</summary>
	protected Node? ReplaceModel(string resPath, string name)
	{
		if (GetModel(resPath) is not { } template || skeleton?.Child(getDummyName(name)) is not { } anchor)
			return null;

		var tag = template.Tag;
		if (tag is "clothup" or "longclothup" && anchor.Children is [var shirt, ..])
			DestroyGo(shirt);
		Dictionary<string, Texture>? layers = null;
		foreach (var old in anchor.Children.Where(c => c.Tag == tag).ToArray())
		{
			layers = old.GetBelow<MeshRenderer>()?.Textures;
			DestroyGo(old);
		}
		return AttachModel(template, name, anchor, layers);
	}

	/// <param name="layers">The textures of the eyes, the mouth and the face paint to copy from the previous head</param>
	Node AttachModel(Node template, string name, Node anchor, Dictionary<string, Texture>? layers = null)
	{
		var model = template.Copy(anchor);
		model.Name = name;
		var renderer = model.GetBelow<MeshRenderer>()!;
		if (skin != null && IsSkin(renderer))
			renderer.Texture = skin;
		if (template.Tag == Tags.MeshHead)
			foreach (var (layer, path) in new[] { ("eye", "eye/eye00"), ("mouth", "mouth/mouth00"), ("paint", "facetatoo/defaultTattoo") })
				if ((layers?.GetValueOrDefault(layer) ?? Assets.Load<Texture>("CharacterCustomization/Player/Textures/" + path)) is { } texture)
					renderer.Textures[layer] = texture;
		MatchBones(model);
		if (template.Get<ModelExtras>()?.Numbers("tail") is [var x, var y, var z])
			model.GetOrAdd<SwingingHair>().AttachmentPoint = new(x, y, z);
		if (template.Get<ModelExtras>()?.Text(HairProperty) is { Length: > 0 })
			model.GetOrAdd<ArmHatCollision>();
		StartScript(model, name);
		return model;
	}

	/// <summary>Starts the script of an item if it has one.</summary>
	protected virtual void StartScript(Node model, string name)
	{
		if (PartScripts.Find(name) is not { } script)
			return;
		var scripted = new PartBase { filePath = script, builder = this };
		model.Add(scripted);
		scripted.OnInit();
	}

	static bool IsSkin(MeshRenderer renderer) => renderer.TexturePath?.Contains("/skin/", StringComparison.OrdinalIgnoreCase) == true;

	protected static void DestroyGo(Node model)
	{
		model.Get<PartBase>()?.OnRelease();
		model.Active = false;
		model.Destroy();
	}

	/// <summary>Returns the mesh of a model file, without its skeleton.</summary>
	public Node? GetModel(string path) =>
		path.Length == 0 || Assets.Load<Node>(path) is not { } file ? null : file.GetBelow<SkinnedRenderer>()?.Node ?? file;

	/// <summary>Returns the name of the skeleton node to which a model is attached.</summary>
	public string getDummyName(string name)
	{
		if (GameConfigurations.Instance.bonesDic.TryGetValue(name, out var bones))
			return bones[^1];
		Log.Error("bones error, name = " + name);
		return GetModel(ModelFolder + name)?.Get<ModelExtras>()?.Text("anchor") ?? "";
	}

	public static string GetDummyName(Part part) => part switch
	{
		Part.Ball => "Dummy_idle_ball",
		Part.Costume or Part.JerseyNumber or Part.Count => "",
		_ when Appearance.GetParentName(part) is { Length: > 0 } name => name,
		_ => throw new ArgumentOutOfRangeException(nameof(part)),
	};

	/// <summary>Connects a model to the character's skeleton, so that it moves with the animations.</summary>
	public void MatchBones(Node model)
	{
		if (rootBone is { } bones)
			foreach (var renderer in model.AllBelow<SkinnedRenderer>())
				renderer.Bind(bones);
	}

	void ClearModel(Part part)
	{
		foreach (var worn in skeleton?.Child(Appearance.GetParentName(part))?.Children.ToArray() ?? [])
			DestroyGo(worn);
	}

	void ReplaceSkinColor(Appearance a)
	{
		if (a.GetTextureResPath() is [var path, ..] && Assets.Load<Texture>(path) is { } texture)
			skin = texture;
		foreach (var name in a.GetModelResName(isMale) ?? Appearance.GetDefaultModelName(a.part, isMale))
			ReplaceTexture(ReplaceModel(ModelFolder + name, name), skin);
		foreach (var renderer in skeleton?.AllBelow<SkinnedRenderer>() ?? [])
			if (IsSkin(renderer))
				renderer.Texture = skin ?? renderer.Texture;
	}

	void ReplaceFace(Appearance a)
	{
		var path = a.GetTextureResPath() is [{ Length: > 0 } ownPath, ..] ? ownPath
			: Appearance.GetDefaultTexName(a.part)[0] is { Length: > 0 } name ? new Appearance(a.part, "", name).GetTextureResPath()![0] : "";
		// A face texture needs a head, so add the default head if there is none.
		if (skeleton?.Child(Appearance.GetParentName(a.part)) is { Children.Count: 0 } anchor)
			AddDefault(a.part, anchor);
		ReplacePartTexture(a.part, Assets.Load<Texture>(path));
	}

	/// <summary>Sets the texture of the eyes, the mouth or the face paint.</summary>
	public void ReplacePartTexture(Part part, Texture? texture)
	{
		if (part is Part.Eyes or Part.Mouth or Part.FaceTattoo)
			foreach (var head in body.Live()?.Child(Appearance.GetParentName(part))?.Children ?? [])
				ReplaceTexture(head, texture, part switch { Part.Eyes => HeadPart.Eye, Part.Mouth => HeadPart.Mouth, _ => HeadPart.Tattoo });
	}

	/// <summary>Sets the texture of the first model below a node.</summary>
	public static void ReplaceTexture(Node? node, Texture? texture, HeadPart layer = HeadPart.Skin)
	{
		if (texture == null || node?.GetBelow<MeshRenderer>() is not { } renderer)
			return;
		if (layer == HeadPart.Skin)
			renderer.Texture = texture;
		else
			renderer.Textures[layer switch { HeadPart.Eye => "eye", HeadPart.Mouth => "mouth", _ => "paint" }] = texture;
	}

	/// <summary>Shows the arms below short sleeves and hides them below long ones.</summary>
	protected void CheckCloth()
	{
		if (skeleton?.Child("Dummy_clothup")?.Children is not [var shirt, ..] || skeleton.Child("Dummy_body") is not { } skinParts)
			return;
		if (skinParts.Children.FirstOrDefault(c => c.Tag == "arm") is { } arm)
			arm.Active = shirt.Tag == "clothup";
	}

	static bool IsAlwaysWorn(Part part) =>
		part is not (Part.Costume or Part.EyesDecorate or Part.Beard or Part.Ball) && Appearance.GetParentName(part).Length > 0;

	/// <summary>Adds a default model for each body part and garment that the character lacks.</summary>
	protected void CheckModel()
	{
		for (var part = Part.Jersey; part < Part.Count; part++)
			if (IsAlwaysWorn(part) && skeleton?.Child(Appearance.GetParentName(part)) is { Children.Count: 0 } anchor)
				AddDefault(part, anchor);
	}

	void AddDefault(Part part, Node anchor)
	{
		foreach (var name in Appearance.GetDefaultModelName(part, isMale))
			if (GetModel(Appearance.GetModelPath(part) + name) is { } template)
				AttachModel(template, name, anchor);
			else
				Log.Error("not find prefab, name = " + name);
	}

	// Some costumes have long, thick sleeves, which need a larger armband.
	void FitArmband()
	{
		if (Anchor(Part.Armband) is not { Children: [var band, ..] } anchor || skeleton?.Child("Dummy_clothup")?.Children is not [var shirt, ..]
			|| Appearance.GetDefaultModelName(Part.Armband, isMale) is not [var defaultArmband, ..])
			return;
		var name = shirt.Tag == "clothup" ? defaultArmband : "mesh_captain_costume";
		if (band.Name == name || GetModel(ModelFolder + name) is not { } template)
			return;
		var texture = band.GetBelow<MeshRenderer>()?.Texture;
		DestroyGo(band);
		ReplaceTexture(AttachModel(template, name, anchor), texture);
	}

	// Adds the hair that is visible below a hat. The hat's model names the hairstyle; "*" stands for the player's own one.
	void UpdateHairBelowHat()
	{
		if (Anchor(Part.HairDecorate) is not { } anchor)
			return;
		foreach (var old in anchor.Children.Where(c => c.Tag == HairBelowHat).ToArray())
			DestroyGo(old);
		if (anchor.Children is not [var hat, ..]
			|| GetModel(ModelFolder + hat.Name)?.Get<ModelExtras>()?.Text(HairProperty) is not { } hairModel
			|| OwnHair?.Invoke() is not { } ownHair || ownHair.GetModelResName(isMale) is not [var ownStyle, ..]
			|| GetModel(ModelFolder + hairModel.Replace("*", ownStyle)) is not { } template)
			return;
		var hair = AttachModel(template, template.Name, anchor);
		hair.Tag = HairBelowHat;
		ReplaceTexture(hair, ownHair.GetTextureResPath() is [var path, ..] ? Assets.Load<Texture>(path) : null);
	}

	void CheckPartConflict()
	{
		for (var part = Part.Jersey; part < Part.Count; part++)
			SetDummyActive(part, true);
		for (var part = Part.Jersey; part < Part.Count; part++)
			if (part != Part.Armband && Anchor(part) is { } anchor)
				foreach (var item in anchor.Children)
				{
					var conflict = EquipManager.Instance.hasConflictPartAppearances.Find(a => a.model == item.Name);
					foreach (var hiddenPart in conflict?.conflictParts ?? [])
						if (Anchor(hiddenPart) is { } hiddenAnchor)
							hiddenAnchor.Active = false;
				}

		SetSkinColorPartVisible("leg", !IsWearing("Dummy_clothdown", legCoveringModels));
		if (IsWearing("Dummy_clothup", armCoveringModels))
			SetSkinColorPartVisible("arm", false);
		if (IsWearing("Dummy_hair", "SM_Springsuit_hat"))
			SetSkinColorPartVisible("neck", false);
	}

	Node? Anchor(Part part) => Appearance.GetParentName(part) is { Length: > 0 } name ? skeleton?.Child(name) : null;

	// Shows or hides a body part or item of the character. The armband isn't affected.
	void SetDummyActive(Part part, bool active)
	{
		if (part != Part.Armband && Anchor(part) is { } anchor)
			anchor.Active = active;
	}

	bool IsWearing(string anchor, params string[] names) => skeleton?.Child(anchor)?.Children.Any(c => names.Contains(c.Name)) == true;

	void SetSkinColorPartVisible(string piece, bool visible)
	{
		foreach (var gender in new[] { "male", "female" })
			if (skeleton?.Child("Dummy_body")?.Child($"mesh_body{gender}_{piece}") is { } skinPart)
				skinPart.Active = visible;
	}
}
