namespace ZT4.Client;

/// <summary>Signs the player in with the games service, where the platform has one.</summary>
public sealed class GoogleGameLogin : Singleton<GoogleGameLogin>
{
	public static bool Available => false;

	/// <summary>Calls back only when the player is signed in.</summary>
	public void Login(Action? onSuccess) => MessageBox.ShowAlertBox(TextManager.Instance["TXT_01042"], TextManager.Instance["TXT_00356"], true, null);
}
