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
		foreach (var key in TextManager.Instance.GetLangTypes())
			if (Assets.Spawn("UIPrefab/ViewComponet/LanguageButtonItem_Text", content) is { } row)
			{
				rows[key] = row;
				foreach (var name in (ReadOnlySpan<string>)["SelectText", "UnselectText"])
					row.Get<Text>(name)!.Value = TextManager.Instance.GetLangName(key);
				row.GetBelow<Button>()!.SetClick(() => Choose(key));
			}
		Show();
		if (rows.GetValueOrDefault(TextManager.Instance.GetCurrLangType()) is { } current)
			current.ToBack();
	}

	void Choose(string key)
	{
		if (key == TextManager.Instance.GetCurrLangType())
			return;
		TextManager.Instance.SetLangType(key);
		if (Win_Settings.lanuageSelectText.Live() is { } label)
			label.Value = TextManager.Instance.GetLangName(key);
		Show();
	}

	void Show()
	{
		var current = TextManager.Instance.GetCurrLangType();
		foreach (var (key, row) in rows)
		{
			var selected = key == current;
			row.FindChildRecursive("SelectText")!.Active = row.FindChildRecursive("SelectImage")!.Active = selected;
			row.FindChildRecursive("UnselectText")!.Active = !selected;
			row.Rect!.Height = selected ? SelectedHeight : NormalHeight;
		}
	}

	public override void OnClose()
	{
		base.OnClose();
		if (enterLanguage != TextManager.Instance.currentLangType)
			AdsManager.Instance.ShowInterstitialAds("close_Language");
	}
}
