/*
 * Passes the text through the window's parameters to OnOpen, which fills in the content and lets
 * the button close the window.
 */
namespace ZT4.Client;

/// <summary>Shows a longer help text.</summary>
public sealed class Win_Help : UIWindowBase
{
	public static void Open(string text) => ViewManager.Instance.OpenWindow(WindowID.Win_Help, [text]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetButton("Button", null, CloseWindow);
		this.SetText("ContentText", paras.GetText(0));
	}
}
