using Base;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Signs the player in with a social network or a messenger, if the server's configuration defines such a service.</summary>
public static class SocialLogin
{
	public static bool Offers(AccontType kind) => Partners.Instance.SignIn?.Offers(kind) == true;

	/// <summary>Signs the player in with a social network or a messenger.</summary>
	/// <param name="onSuccess">Called with a token that proves the player's identity to the game server, and with the player's name</param>
	public static void Login(AccontType kind, Action<string, string> onSuccess, Action? onFailure = null)
	{
		if (Partners.Instance.SignIn is not { } service)
		{
			Fail("this service isn't available");
			return;
		}
		service.SignIn(kind, (token, name) =>
		{
			// Sign out of the social network after the login, because the game then uses its own account token.
			service.SignOut(kind);
			onSuccess(token, name);
		}, Fail);

		void Fail(string reason)
		{
			Log.Info($"Can't sign in with {kind}: {reason}");
			Win_ChangeHint.Open(TextManager.Instance[reason.Length > 0 ? Texts.NetworkError : Texts.LoginCancelled]);
			onFailure?.Invoke();
		}
	}
}
