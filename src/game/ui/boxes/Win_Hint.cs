namespace ZT4.Client;

/// <summary>A hint to confirm.</summary>
public sealed class Win_Hint : UIWindowBase
{
	public static void Open(string text) => ViewManager.Instance.OpenWindow(WindowID.Win_Hint, [text]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetText("HintText", paras.GetText(0));
		this.SetText("OKText", TextManager.Instance["TXT_00116"]);
		this.SetButton("OKButton", null, CloseWindow);
	}
}
