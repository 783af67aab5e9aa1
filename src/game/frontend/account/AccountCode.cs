namespace ZT4.Client;

/// <summary>Carries a player's own account to another machine: a code that he copies here and enters there.</summary>
public static class AccountCode
{
	/// <summary>A code leads nowhere where each machine has accounts of its own.</summary>
	public static bool Available => !GameProgram.Options.HasLocalServer;

	public static void Show() => CopyDeviceTokenWindow.Open(
		static () => ViewManager.Instance.CloseWindow(WindowID.Win_CopyDeviceTokenWindow));

	/// <summary>This machine keeps one account only. Whoever would lose the one that he has is warned first.</summary>
	/// <param name="onLoggedIn">runs when the server knows the code's account, and its key is stored</param>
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
