using Engine;

namespace ZT4.Client;

/// <summary>A message with a confirm button. Message, "Quit" if confirming ends the game, whether the close button shows, and what confirming does.</summary>
public sealed class Win_Tip : UIWindowBase
{
	bool isExitApp;

	public override bool EscKeyBack => !isExitApp;

	public override void OnOpen(object?[] paras)
	{
		isExitApp = paras.GetText(1) == "Quit";
		var confirmed = paras.Get<Action>(3);
		this.SetText("conmessage", paras.GetText(0));
		this.SetButton("confirmBtn", TextManager.Instance["TXT_00356"], () =>
		{
			CloseWindow();
			if (isExitApp)
				Application.QuitGame();
			else
				confirmed?.Invoke();
		});
		if (this.SetButton("CloseButton", null, CloseWindow) is { } close && paras.Length > 2 && paras[2] is bool shown)
			close.Node.Active = shown;
		Get<Button>()?.SetClick(() =>
		{
			if (!isExitApp)
				CloseWindow();
		});
	}
}
