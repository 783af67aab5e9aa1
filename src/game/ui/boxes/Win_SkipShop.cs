namespace ZT4.Client;

/// <summary>Tells the player that they don't have enough diamonds, and offers ways to get more.</summary>
public sealed class Win_SkipShop : UIWindowBase
{
	bool needAnimation = true;

	public override bool NeedAnimation => needAnimation;

	public static void Open(string title) => ViewManager.Instance.OpenWindow(WindowID.Win_SkipShop, [title]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetText("TitleText", paras.GetText(0));
		this.SetText("EnsureText", TextManager.Instance[Texts.GetMore]);
		this.SetText("CancleText", TextManager.Instance[Texts.Cancel]);
		this.SetButton("CancleButton", null, CloseWindow);
		this.SetButton("EnsureButton", null, () =>
		{
			needAnimation = false;
			CloseWindow();
			Win_LackAssets.Open(GetAssetsType.Gem);
		});
	}
}
