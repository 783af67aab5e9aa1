namespace ZT4.Client;

/// <summary>Transfers an account to another computer. The player copies a code here and enters it there.</summary>
public static class AccountCode
{
	/// <summary>Whether accounts can be transferred. Accounts of a local server only exist on this computer.</summary>
	public static bool Available => !GameProgram.Options.HasLocalServer;

	public static void Show() => CopyDeviceTokenWindow.Open(
		static () => ViewManager.Instance.CloseWindow(WindowID.Win_CopyDeviceTokenWindow));

	/// <summary>
	/// Asks for the code of another account. The game stores only one account, so a guest is warned that they would lose their current one.
	/// </summary>
	/// <param name="onLoggedIn">Called when the server has accepted the code and the account's key is stored</param>
	public static void Enter(Action? onLoggedIn = null)
	{
		if (!Archive.IsRegistered() || !DataCenter.Instance.Login.NotBindThridAccount())
		{
			OpenCodeWindow(onLoggedIn);
			return;
		}
		Win_PromptBox.Open(TextManager.Instance["TXT_Code_Warning"], TextManager.Instance["TXT_Code_Show"], TextManager.Instance[Texts.SwitchAccountAnyway], answer =>
		{
			if (answer == Win_PromptBox.ActionType.Confirm)
				Show();
			else if (answer == Win_PromptBox.ActionType.UnConfirm)
				OpenCodeWindow(onLoggedIn);
		});
	}

	static void OpenCodeWindow(Action? onLoggedIn) => SetDeviceTokenWindow.Open(stored =>
	{
		if (stored)
			onLoggedIn?.Invoke();
		else
			ViewManager.Instance.CloseWindow(WindowID.Win_SetDeviceTokenWindow);
	});
}
