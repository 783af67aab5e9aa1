using Engine;

namespace ZT4.Client;

/// <summary>Shows a message with a confirm button.</summary>
public sealed class Win_Tip : UIWindowBase
{
	bool isExitApp;

	public override bool EscKeyBack => !isExitApp;

	/// <param name="quits">Whether the OK button quits the game and is the only way to close the window</param>
	public static void Open(string text, bool quits = false, Action? onConfirmed = null) =>
		ViewManager.Instance.OpenWindow(WindowID.Win_Tip, [text, quits, onConfirmed]);

	public override void OnOpen(object?[] paras)
	{
		isExitApp = paras.Get<bool>(1);
		var onConfirmed = paras.Get<Action>(2);
		this.SetText("conmessage", paras.GetText(0));
		this.SetButton("confirmBtn", TextManager.Instance[Texts.Confirm], () =>
		{
			CloseWindow();
			if (isExitApp)
				Application.QuitGame();
			else
				onConfirmed?.Invoke();
		});
		this.SetButton("CloseButton", null, CloseWindow)?.Node.Active = !isExitApp;
		Get<Button>()?.SetClick(() =>
		{
			if (!isExitApp)
				CloseWindow();
		});
	}
}
