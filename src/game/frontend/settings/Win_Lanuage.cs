/*
 * Builds one row per language and applies a choice at once, without a confirmation. OnOpen fills
 * the dictionary of rows, Choose changes the language in TextManager, and Show restyles the rows
 * from that state, so TextManager alone holds the selection.
 */
using Engine;

namespace ZT4.Client;

/// <summary>Lets the player choose the game's language.</summary>
public sealed class Win_Lanuage : UIWindowBase
{
	const float SelectedHeight = 105, NormalHeight = 87;

	readonly Dictionary<string, Node> rows = [];
	int enterLanguage;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		enterLanguage = TextManager.Instance.currentLangType;
		this.SetButton("CloseNationButton", null, CloseWindow);
		if (Node.FindChildRecursive("ChooseNationContent") is not { } content)
			return;
		foreach (var language in TextManager.Instance.GetLangTypes())
			if (Assets.Spawn("UIPrefab/ViewComponet/LanguageButtonItem_Text", content) is { } row)
			{
				rows[language] = row;
				foreach (var name in (ReadOnlySpan<string>)["SelectText", "UnselectText"])
					row.Get<Text>(name)!.Value = TextManager.Instance.GetLangName(language);
				row.GetBelow<Button>()!.SetClick(() => Choose(language));
			}
		Show();
		if (rows.GetValueOrDefault(TextManager.Instance.GetCurrLangType()) is { } current)
			current.ToBack();
	}

	void Choose(string language)
	{
		// Clicking the row that is already selected must not reload the language.
		if (language == TextManager.Instance.GetCurrLangType())
			return;
		TextManager.Instance.SetLangType(language);
		// The label belongs to the settings window, which sets it to null on closing, so it may be
		// missing here.
		if (Win_Settings.lanuageSelectText.Live() is { } label)
			label.Value = TextManager.Instance.GetLangName(language);
		Show();
	}

	void Show()
	{
		var current = TextManager.Instance.GetCurrLangType();
		foreach (var (language, row) in rows)
		{
			var selected = language == current;
			row.FindChildRecursive("SelectText")!.Active = row.FindChildRecursive("SelectImage")!.Active = selected;
			row.FindChildRecursive("UnselectText")!.Active = !selected;
			row.Rect!.Height = selected ? SelectedHeight : NormalHeight;
		}
	}

	public override void OnClose()
	{
		base.OnClose();
		// Compares with the language at opening, so a player who switches away and back again gets
		// no ad.
		if (enterLanguage != TextManager.Instance.currentLangType)
			AdsManager.Instance.ShowInterstitialAds("close_Language");
	}
}
