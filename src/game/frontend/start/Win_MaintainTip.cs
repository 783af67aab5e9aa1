using Engine;

namespace ZT4.Client;

/// <summary>Tells the player why the server isn't available, for example because of maintenance.</summary>
public sealed class Win_MaintainTip : UIWindowBase
{
	public override void OnBackKey() => MessageBox.AskToQuit();

	public static void Open(string notice) => ViewManager.Instance.OpenWindow(WindowID.Win_MaintainTip, [notice], closeOther: true);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		var notice = paras[0]?.ToString() ?? "";
		Node.Child("Text")!.Get<Text>()!.Value = notice.StartsWith("TXT_", StringComparison.Ordinal) ? TextManager.Instance[notice] : notice;
		Node.Get<Button>("QuitButton")!.SetClick(Application.QuitGame);
	}
}
