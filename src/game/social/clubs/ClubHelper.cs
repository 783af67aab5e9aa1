using Engine;

namespace ZT4.Client;

/// <summary>Draws the clubs' emblems: a sign over a ground, each in its own colour.</summary>
public static class ClubHelper
{
	const string Pictures = "UI/ClubIcons/", NoClub = Pictures + "clubicon_noclub";

	/// <param name="hex">RRGGBBAA; anything else is white</param>
	public static Colour HexToColor(string hex) => hex.Length >= 8 && hex.AsSpan(0, 8).ContainsAnyExcept("0123456789abcdefABCDEF") == false ? Colour.Parse("#" + hex[..8]) : Colour.White;

	/// <summary>Fills "Flag1", the sign, and "Flag2", the ground. A player without a club has no sign's name.</summary>
	public static void ShowEmblem(Node root, string? sign, string? signColour, string? ground, string? groundColour)
	{
		if (root.Get<Image>("Flag1") is not { } front || root.Get<Image>("Flag2") is not { } back)
			return;
		var member = !string.IsNullOrEmpty(sign);
		front.Sprite = ResourceManager.Instance.Load<Sprite>(member ? Pictures + sign : NoClub);
		front.Colour = member ? HexToColor(signColour ?? "") : Colour.White;
		back.Node.Active = member;
		if (!member)
			return;
		back.Sprite = ResourceManager.Instance.Load<Sprite>(Pictures + ground);
		back.Colour = HexToColor(groundColour ?? "");
	}
}
