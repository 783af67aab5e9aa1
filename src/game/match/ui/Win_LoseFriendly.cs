using Engine;

namespace ZT4.Client;

/// <summary>Ends a match between two who had invited each other: won or lost, against whom, and home again.</summary>
public sealed class Win_LoseFriendly : UIWindowBase
{
	public Image? winResultImage { get; set; }

	public Image? loseResultImage { get; set; }

	public Text? resultText1 { get; set; }

	public Text? resultText2 { get; set; }

	public Text? desc2Text { get; set; }

	public Text? playerNameText { get; set; }

	public Button? returnButton { get; set; }

	public override bool EnabledBlock => false;

	public static void Open(Action goHome) => ViewManager.Instance.OpenWindow(WindowID.Win_LoseFriendly, [goHome]);

	public override void OnOpen(object?[] paras)
	{
		var goBack = paras.FirstOrDefault() as Action;
		returnButton?.SetClick(() =>
		{
			CloseWindow();
			goBack?.Invoke();
		});
		Write(Node.Find("BackText")?.Get<Text>(), "TXT_00678");
		if (playerNameText != null)
			playerNameText.Value = DataCenter.Instance.OppPlayerMsg?.BasicData?.Nickname ?? "";

		var won = Game.Instance.WinGame;
		Write(resultText1, "TXT_01091");
		Write(resultText2, "TXT_01100");
		Write(desc2Text, won ? "TXT_01101" : "TXT_01102");
		Show(resultText1, won);
		Show(winResultImage, won);
		Show(resultText2, !won);
		Show(loseResultImage, !won);
		if (Node.Get<Image>("BG") is { } ground)
			ground.Sprite = ResourceManager.Instance.Load<Sprite>(won ? "UI/Match/bg_win" : "UI/Match/bg_lose");

		static void Write(Text? text, string id)
		{
			if (text != null)
				text.Value = TextManager.Instance[id];
		}

		static void Show(Component? part, bool show)
		{
			if (part != null)
				part.Node.Active = show;
		}
	}
}
