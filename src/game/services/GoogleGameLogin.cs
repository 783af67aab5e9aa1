namespace ZT4.Client;

/// <summary>Signs the player in with the games service, where the platform has one.</summary>
public sealed class GoogleGameLogin : Singleton<GoogleGameLogin>
{
	public static bool Available => false;

	/// <param name="onSuccess">runs when the player is signed in and his id stands in the player's state</param>
	public void Login(Action? onSuccess, Action? onFailure = null)
	{
		MessageBox.ShowAlertBox(TextManager.Instance["TXT_01042"], TextManager.Instance["TXT_00356"], true, null);
		onFailure?.Invoke();
	}
}
