namespace ZT4.Client;

/// <summary>The five looks of chests. Their pictures, cards and light belong together.</summary>
/// <param name="Kind">names the pictures in the kit: closed, ajar and open</param>
/// <param name="Colour">of the card, as a word of the kit</param>
/// <param name="Light">of the rays behind it</param>
public sealed record ChestLook(string Kind, string Colour, string Light)
{
	/// <summary>The pictures leave room above for an open lid; so much larger a closed chest fills its place.</summary>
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

	/// <param name="icon">as the catalogue names it, with or without its folder</param>
	public static ChestLook Of(string icon) => looks.GetValueOrDefault(icon[(icon.LastIndexOf('/') + 1)..], common);
}
