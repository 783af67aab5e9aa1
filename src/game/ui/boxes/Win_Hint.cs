namespace ZT4.Client;

/// <summary>Shows a hint with an OK button.</summary>
public sealed class Win_Hint : UIWindowBase
{
	Action? onClosed;

	/// <param name="onClosed">Called when the player has closed the hint</param>
	public static void Open(string text, Action? onClosed = null) => ViewManager.Instance.OpenWindow(WindowID.Win_Hint, [text, onClosed]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		onClosed = paras.Get<Action>(1);
		this.SetText("HintText", paras.GetText(0));
		this.SetText("OKText", TextManager.Instance[Texts.Ok]);
		this.SetButton("OKButton", null, OnBackKey);
	}

	public override void OnBackKey()
	{
		CloseWindow();
		onClosed?.Invoke();
	}
}
