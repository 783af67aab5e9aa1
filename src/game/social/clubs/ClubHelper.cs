using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Draws the clubs' emblems, a sign over a ground, each in its own colour, and leads to the clubs' pages.</summary>
public static class ClubHelper
{
	/// <summary>Who has fewer stadiums learns that there are clubs, and no more.</summary>
	public const int RequiredStadium = 3;

	/// <summary>Clubs on a page of the list.</summary>
	public const int PageSize = 4;

	/// <summary>The frame of the clubs' pages.</summary>
	public const string Frame = "UIPrefab/ViewComponet/Club/ClubTabs";

	const string Pictures = "UI/ClubIcons/", NoClub = Pictures + "clubicon_noclub";

	/// <summary>Signs that a president may choose.</summary>
	public static readonly string[] FrontIconList = [.. Enumerable.Range(1, 12).Select(static n => $"clubicon_front{n:00}")];

	/// <summary>Grounds that a president may choose.</summary>
	public static readonly string[] BackIconList = [.. Enumerable.Range(1, 6).Select(static n => $"clubicon_back{n:00}")];

	/// <summary>Colours of either, as the server wants them.</summary>
	public static string[] ReadColours() => [.. ReadExcel.Rows("DataDesign/IconColor").Select(static row => row.Text("colour"))];

	/// <param name="hex">RRGGBBAA; anything else is white</param>
	public static Colour HexToColor(string hex) => hex.Length >= 8 && !hex.AsSpan(0, 8).ContainsAnyExcept("0123456789abcdefABCDEF") ? Colour.Parse("#" + hex[..8]) : Colour.White;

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

	public static void ShowEmblem(Node root, ClubRecord? club) => ShowEmblem(root, club?.Flag1, club?.Flag1Color, club?.Flag2, club?.Flag2Color);

	// The ways to the pages

	/// <summary>The answer comes to the screen that asked, which hands it to <see cref="ShowClubs"/>.</summary>
	public static void FindClubs() => Game.Instance.SendExternalMsg(new NextCanJoinClubsMsg { Count = PageSize });

	public static void ShowClubs() => Go(ViewID.JoinClubView);

	/// <summary>For whoever had no club when his screen opened: the server has just given him one.</summary>
	public static void OpenOwnClub()
	{
		if (DataCenter.Instance.Login.IsInClub)
			Go(ViewID.ClubView);
	}

	static void Go(string view)
	{
		if (ViewManager.Instance.CurrentViewID != view)
			ViewManager.Instance.SwitchView(view);
	}

	/// <summary>Asks for a club's page, which opens when it comes.</summary>
	public static void Open(uint clubId) => Game.Instance.SendExternalMsg(new OtherClubDataMsg { ClubId = clubId });

	public static void ShowUnlockHint(bool closeOther = false) => Win_TipBox.Open(TextManager.Instance.Fill(Texts.OpensWithStadium, RequiredStadium), closeOther);

	public static void Hint(string textId) => Win_Hint.Open(TextManager.Instance[textId]);
}
