using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows club emblems, which consist of a symbol and a background, and opens the pages about clubs.</summary>
public static class ClubHelper
{
	/// <summary>The stadium that players must unlock before they can join a club.</summary>
	public const int RequiredStadium = 3;

	/// <summary>How many clubs the list shows per page.</summary>
	public const int PageSize = 4;

	/// <summary>The template with the tabs of the club pages.</summary>
	public const string TabsTemplate = "UIPrefab/ViewComponet/Club/ClubTabs";

	const string IconFolder = "UI/ClubIcons/", NoClub = IconFolder + "clubicon_noclub";

	/// <summary>The available symbols for club emblems.</summary>
	public static readonly string[] FrontIconList = [.. Enumerable.Range(1, 12).Select(static n => $"clubicon_front{n:00}")];

	/// <summary>The available backgrounds for club emblems.</summary>
	public static readonly string[] BackIconList = [.. Enumerable.Range(1, 6).Select(static n => $"clubicon_back{n:00}")];

	/// <summary>Returns the colours that players can choose for club emblems, in the server's format.</summary>
	public static string[] ReadColours() => [.. ReadExcel.Rows("DataDesign/IconColor").Select(static row => row.Text("colour"))];

	/// <summary>Parses the colour of a club emblem, which has the format RRGGBBAA. Returns white if the colour is invalid.</summary>
	public static Colour HexToColor(string hex) =>
		hex.Length >= 8 && !hex.AsSpan(0, 8).ContainsAnyExcept("0123456789abcdefABCDEF") ? Colour.Parse("#" + hex[..8]) : Colour.White;

	/// <summary>Shows a club emblem, which consists of a symbol and a background.</summary>
	/// <param name="symbol">The name of the emblem's symbol, or an empty string if the player has no club</param>
	public static void ShowEmblem(Node root, string? symbol, string? symbolColour, string? background, string? backgroundColour)
	{
		if (root.Get<Image>("Flag1") is not { } front || root.Get<Image>("Flag2") is not { } back)
			return;
		var hasClub = !string.IsNullOrEmpty(symbol);
		front.Sprite = ResourceManager.Instance.Load<Sprite>(hasClub ? IconFolder + symbol : NoClub);
		front.Colour = hasClub ? HexToColor(symbolColour ?? "") : Colour.White;
		back.Node.Active = hasClub;
		if (!hasClub)
			return;
		back.Sprite = ResourceManager.Instance.Load<Sprite>(IconFolder + background);
		back.Colour = HexToColor(backgroundColour ?? "");
	}

	public static void ShowEmblem(Node root, ClubRecord? club) => ShowEmblem(root, club?.Flag1, club?.Flag1Color, club?.Flag2, club?.Flag2Color);

	// Opening the club pages

	/// <summary>Asks the server for clubs that the player can join.</summary>
	public static void FindClubs() => Game.Instance.SendExternalMsg(new NextCanJoinClubsMsg { Count = PageSize });

	public static void ShowClubs() => SwitchTo(ViewID.JoinClubView);

	/// <summary>Opens the page of the player's own club.</summary>
	public static void OpenOwnClub()
	{
		if (DataCenter.Instance.Login.IsInClub)
			SwitchTo(ViewID.ClubView);
	}

	static void SwitchTo(string view)
	{
		if (ViewManager.Instance.CurrentViewID != view)
			ViewManager.Instance.SwitchView(view);
	}

	/// <summary>Requests the data of a club, whose page opens when the server responds.</summary>
	public static void Open(uint clubId)
	{
		Game.Instance.SendExternalMsg(new OtherClubDataMsg { ClubId = clubId });
		ViewManager.Instance.OpenCircleLoadingWindow();
	}

	/// <summary>Opens the page of the requested club, unless the player has closed the loading animation in the meantime.</summary>
	internal static void Show(OtherClubDataMsg reply)
	{
		if (!ViewManager.Instance.IsWindowOpen(WindowID.Win_CircleLoading))
			return;
		ViewManager.Instance.CloseCircleLoadingWindow();
		// An invitation in the chat outlives its club.
		if (reply.Club == null)
			Hint(Texts.ClubDissolved);
		else
			Win_OtherClubPart.Open(reply);
	}

	public static void ShowUnlockHint(bool closeOther = false) => Win_TipBox.Open(StadiumManager.Instance.GetUnlockText(RequiredStadium), closeOther);

	public static void Hint(string textId) => Win_Hint.Open(TextManager.Instance[textId]);
}
