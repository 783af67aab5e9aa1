using Zt4Proto;

namespace ZT4.Client;

/// <summary>The appearance of one body part or item, with the paths of its models and textures.</summary>
public sealed class Appearance
{
	const string PlayerAssets = "CharacterCustomization/Player/", BallAssets = "CharacterCustomization/Ball/";

	public uint id { get; private set; }
	public Part part { get; private set; }

	/// <summary>
	/// The names of the item's meshes, separated by ";". If women wear different meshes than men, their list follows after a "|".
	/// </summary>
	public string model { get; private set; } = "";

	/// <summary>The names of the item's textures, separated by "|". Only the first one is used.</summary>
	public string texture { get; private set; } = "";

	/// <summary>The body parts or items that are hidden while the player wears this item.</summary>
	public Part[] conflictParts { get; private set; } = [];

	public Appearance()
	{
	}

	public Appearance(Part part, string model, string texture, uint id = 0) =>
		(this.part, this.model, this.texture, this.id) = (part, model, texture, id);

	public Appearance CopyFromProto(Zt4Proto.Appearance from)
	{
		id = from.Id;
		part = from.Part;
		conflictParts = [.. from.ConflictParts];
		model = RemoveSpaces(from.Model);
		texture = RemoveSpaces(from.Texture);
		return this;

		static string RemoveSpaces(string text) => text.Replace(" ", "");
	}

	/// <summary>
	/// Returns the name of the skeleton node to which the models of a body part or item are attached, or an empty string if there is none.
	/// </summary>
	public static string GetParentName(Part part) => part switch
	{
		Part.Jersey => "Dummy_clothup",
		Part.Shorts => "Dummy_clothdown",
		Part.Boots => "Dummy_boot",
		Part.Armband => "Dummy_captain",
		Part.SkinColor => "Dummy_body",
		Part.HairDecorate => "Dummy_hair",
		Part.Eyes or Part.Mouth or Part.FaceTattoo => "Dummy_head",
		Part.EyesDecorate => "Dummy_eyeglasses",
		Part.Beard => "Dummy_beard",
		Part.Gloves => "Dummy_hand",
		_ => "",
	};

	/// <summary>
	/// Returns the names of a body part's default meshes. They are used if the player wears no item there, or an item that only has a texture.
	/// </summary>
	public static List<string> GetDefaultModelName(Part part, bool male)
	{
		var gender = male ? "male" : "female";
		return part switch
		{
			Part.Jersey => ["mesh_clothup" + gender],
			Part.Shorts => ["mesh_clothdown" + gender],
			Part.Boots => ["mesh_boot" + gender],
			Part.Armband => ["mesh_captain" + gender],
			Part.SkinColor => [$"mesh_body{gender}_arm", $"mesh_body{gender}_leg", $"mesh_body{gender}_neck"],
			Part.HairDecorate => ["mesh_hair00"],
			Part.Eyes or Part.Mouth or Part.FaceTattoo => ["mesh_head" + gender],
			Part.EyesDecorate => ["mesh_eyeglass00"],
			Part.Beard => ["mesh_beard00"],
			Part.Ball => ["ball"],
			Part.Gloves => ["mesh_hand" + gender],
			_ => [""],
		};
	}

	public static List<string> GetDefaultTexName(Part part) => part switch
	{
		Part.FaceTattoo => ["defaultTattoo"],
		Part.Ball => ["ball00"],
		_ => [""],
	};

	/// <summary>
	/// Returns the names of this item's meshes, which can differ for men and women. Returns null if the item only has a texture.
	/// </summary>
	public List<string>? GetModelResName(bool male)
	{
		if (model.Length == 0)
			return null;
		var variants = model.Split('|');
		return [.. (male || variants.Length == 1 ? variants[0] : variants[1]).Split(';')];
	}

	public static string? GetModelPath(Part part) => part switch
	{
		Part.Costume or Part.Count => null,
		Part.Ball => BallAssets + "Models/",
		_ => PlayerAssets + "Models/",
	};

	public List<string>? GetTextureResPath() => texture.Length == 0 ? null : [.. texture.Split('|').Select(TexturePath)];

	string TexturePath(string name)
	{
		if (part == Part.Ball)
			return BallAssets + "Textures/" + name;
		if (part == Part.JerseyNumber)
			return PlayerAssets + "NumberTextures/" + name;
		if (name.Contains("skin", StringComparison.OrdinalIgnoreCase))
			return PlayerAssets + "Textures/skin/" + name;
		if (name.Contains("special", StringComparison.OrdinalIgnoreCase))
			return PlayerAssets + "Textures/" + name;
		return $"{PlayerAssets}Textures/{GetPartStr(part)?.ToLowerInvariant()}/{name}";
	}

	/// <summary>Returns the name that texture paths use for a body part or item, or null if there is none.</summary>
	public static string? GetPartStr(Part part) => part switch
	{
		Part.Jersey or Part.Shorts => "Cloth",
		Part.Boots => "Boot",
		Part.Armband => "Captain",
		Part.SkinColor => "Skin",
		Part.HairDecorate => "Hair",
		Part.Eyes => "Eye",
		Part.EyesDecorate => "Eyeglasses",
		Part.Mouth => "Mouth",
		Part.Beard => "Beard",
		Part.FaceTattoo => "Facetatoo",
		Part.Gloves => "Glove",
		_ => null,
	};
}
