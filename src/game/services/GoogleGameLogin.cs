using Base;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Signs the player in with the platform's games service, if the server's configuration defines one.</summary>
public sealed class GoogleGameLogin : Singleton<GoogleGameLogin>
{
	public static bool Available => Partners.Instance.SignIn?.Offers(AccontType.Google) == true;

	/// <summary>Signs the player in with the platform's games service.</summary>
	/// <param name="onSuccess">Called with a token that proves the player's identity to the game server</param>
	public void Login(Action<string> onSuccess, Action? onFailure = null)
	{
		if (Partners.Instance.SignIn is { } service)
			service.SignIn(AccontType.Google, (token, _) => onSuccess(token), Fail);
		else
			Fail("the games service isn't available");

		void Fail(string reason)
		{
			Log.Info($"Can't sign in to the games service: {reason}");
			if (reason.Length > 0)
				MessageBox.ShowAlertBox(TextManager.Instance[Texts.LoginFailed]);
			onFailure?.Invoke();
		}
	}
}
