namespace ZT4.Client;

/// <summary>The images and colours for a type of chest.</summary>
/// <param name="Colour">The colour of the card behind the chest</param>
/// <param name="Light">The colour of the light rays behind the chest</param>
public sealed record ChestLook(string Kind, string Colour, string Light)
{
	/// <summary>The scale of closed chests. Their images have empty space at the top, where the lid of an open chest would be.</summary>
	public const float ClosedChestScale = 1.7f;

	static readonly ChestLook common = new("common", "grey", "#C7D7E6");

	static readonly Dictionary<string, ChestLook> looks = new()
	{
		["Icon_Chest02"] = common,
		["Icon_Chest06"] = new("stadium", "green", "#9CF08A"),
		["Icon_Chest03"] = new("rare", "blue", "#9BC8FF"),
		["Icon_Chest04"] = new("epic", "violet", "#D9A2FF"),
		["Icon_Chest05"] = new("legend", "gold", "#FFE28A"),
	};

	public string Closed => $"UI/kit/chest-{Kind}";

	public string Ajar => Closed + "-ajar";

	public string Open => Closed + "-open";

	public string Card => "UI/kit/card-" + Colour;

	/// <summary>Returns the appearance of a chest.</summary>
	/// <param name="icon">The name of the chest's icon, with or without its folder</param>
	public static ChestLook Of(string icon) => looks.GetValueOrDefault(icon[(icon.LastIndexOf('/') + 1)..], common);
}
