namespace ZT4.Client;

/// <summary>Signs the player in with the social network, where the platform has its service.</summary>
public static class SocialLogin
{
	public static bool Available => false;

	/// <param name="onSuccess">gets the network's id of the player</param>
	public static void Login(Action<string> onSuccess, Action? onFailure = null) => Fail(onFailure);

	/// <param name="onSuccess">gets the name that the player has there</param>
	public static void RequestName(Action<string> onSuccess, Action? onFailure = null) => Fail(onFailure);

	static void Fail(Action? onFailure)
	{
		ViewManager.Instance.OpenWindow(WindowID.Win_ChangeHint, false, TextManager.Instance["TXT_00467"]);
		onFailure?.Invoke();
	}
}
