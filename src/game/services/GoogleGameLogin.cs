using Base;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Signs the player in with the games service, where there is one.</summary>
public sealed class GoogleGameLogin : Singleton<GoogleGameLogin>
{
	public static bool Available => Partners.Instance.SignIn?.Offers(AccontType.Google) == true;

	/// <param name="onSuccess">gets the proof of his account for the game's server</param>
	public void Login(Action<string> onSuccess, Action? onFailure = null)
	{
		if (Partners.Instance.SignIn is { } service)
			service.SignIn(AccontType.Google, (proof, _) => onSuccess(proof), Fail);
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
