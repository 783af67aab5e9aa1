/*
 * Opens a window with one text and an OK button that closes it.
 */
namespace ZT4.Client;

/// <summary>Shows a hint with an OK button.</summary>
public sealed class Win_ChangeHint : UIWindowBase
{
	public static void Open(string text) => ViewManager.Instance.OpenWindow(WindowID.Win_ChangeHint, [text]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		// From a list of wordings the last is shown; otherwise the last parameter is the text.
		this.SetText("HintText", paras is [IReadOnlyList<string> { Count: > 0 } wordings] ? wordings[^1] : paras.GetText(paras.Length - 1));
		this.SetText("OKText", TextManager.Instance[Texts.Ok]);
		this.SetButton("OKButton", null, CloseWindow);
	}
}
