namespace ZT4.Client;

/// <summary>Transfers an account to another computer with a code that the player copies here and enters there.</summary>
public static class AccountCode
{
	/// <summary>Whether accounts can be transferred to another computer. Accounts on a local server can't be transferred.</summary>
	public static bool Available => !GameProgram.Options.HasLocalServer;

	public static void Show() => CopyDeviceTokenWindow.Open(
		static () => ViewManager.Instance.CloseWindow(WindowID.Win_CopyDeviceTokenWindow));

	/// <summary>
	/// Asks the player for the account transfer code from another computer. Guests are first warned that they would lose their current
	/// account.
	/// </summary>
	public static void Enter(Action? onLoggedIn = null)
	{
		if (!Archive.IsRegistered() || !DataCenter.Instance.Login.NotBindThridAccount())
		{
			OpenCodeWindow(onLoggedIn);
			return;
		}
		var warning = TextManager.Instance["TXT_Code_Warning"];
		Win_PromptBox.Open(warning, TextManager.Instance["TXT_Code_Show"], TextManager.Instance[Texts.SwitchAccountAnyway], answer =>
		{
			if (answer == Win_PromptBox.ActionType.Confirm)
				Show();
			else if (answer == Win_PromptBox.ActionType.UnConfirm)
				OpenCodeWindow(onLoggedIn);
		});
	}

	static void OpenCodeWindow(Action? onLoggedIn) => SetDeviceTokenWindow.Open(isAccepted =>
	{
		if (isAccepted)
			onLoggedIn?.Invoke();
		else
			ViewManager.Instance.CloseWindow(WindowID.Win_SetDeviceTokenWindow);
	});
}
