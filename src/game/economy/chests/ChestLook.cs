namespace ZT4.Client;

/// <summary>The images and colours for a type of chest.</summary>
/// <param name="Colour">The colour of the card behind the chest, as used in image names</param>
/// <param name="Light">The colour of the light rays behind the chest, as a hex code</param>
public sealed record ChestLook(string Kind, string Colour, string Light)
{
	/// <summary>
	/// How much to enlarge the image of a closed chest. The image has empty space at the top for the open lid, so the chest itself is too
	/// small.
	/// </summary>
	public const float ClosedChestScale = 1.7f;

	static readonly ChestLook commonChest = new("common", "grey", "#C7D7E6");

	static readonly Dictionary<string, ChestLook> looks = new()
	{
		["Icon_Chest02"] = commonChest,
		["Icon_Chest06"] = new("stadium", "green", "#9CF08A"),
		["Icon_Chest03"] = new("rare", "blue", "#9BC8FF"),
		["Icon_Chest04"] = new("epic", "violet", "#D9A2FF"),
		["Icon_Chest05"] = new("legend", "gold", "#FFE28A"),
	};

	public string Closed => $"UI/kit/chest-{Kind}";

	public string Ajar => Closed + "-ajar";

	public string Open => Closed + "-open";

	public string Card => "UI/kit/card-" + Colour;

	/// <summary>Returns the images and colours for a chest's icon, or those of a common chest if the icon is unknown.</summary>
	public static ChestLook Of(string icon) => looks.GetValueOrDefault(icon[(icon.LastIndexOf('/') + 1)..], commonChest);
}
