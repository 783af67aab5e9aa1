/*
 * Encrypts the id from the archive into a transfer code, appends it to the window's text and
 * copies it to the clipboard on request. The download button runs the callback that was passed to
 * Open.
 */
using Engine;

namespace ZT4.Client;

/// <summary>Shows the account transfer code, which the player can enter on another computer.</summary>
public sealed class CopyDeviceTokenWindow : UIWindowBase
{
	public static void Open(Action onDownload) => ViewManager.Instance.OpenWindow(WindowID.Win_CopyDeviceTokenWindow, [onDownload]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		var code = Tool.Encrypt(Archive.GetThridId());
		if (Node.Get<Text>("DeviceTokenText") is { } text)
			text.Value = text.DisplayedText + code;
		Node.FindChildRecursive("Download")?.GetBelow<Button>()?.SetClick(() => paras.Get<Action>(0)?.Invoke());
		Node.FindChildRecursive("CopyButton")?.GetBelow<Button>()?.SetClick(() =>
		{
			Tool.SetClipboard(code);
			Win_SystemTip.Open(TextManager.Instance["TXT_Code_Copied"]);
		});
	}
}
