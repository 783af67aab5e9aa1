using Base;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Signs the player in with the social network or a messenger, where there is one.</summary>
public static class SocialLogin
{
	public static bool Offers(AccontType kind) => Partners.Instance.SignIn?.Offers(kind) == true;

	/// <param name="onSuccess">gets the proof of his account for the game's server, and the name that he has there</param>
	public static void Login(AccontType kind, Action<string, string> onSuccess, Action? onFailure = null)
	{
		if (Partners.Instance.SignIn is not { } service)
		{
			Fail("this service isn't available");
			return;
		}
		service.SignIn(kind, (proof, name) =>
		{
			// The game keeps its own key from now on.
			service.SignOut(kind);
			onSuccess(proof, name);
		}, Fail);

		void Fail(string reason)
		{
			Log.Info($"Can't sign in with {kind}: {reason}");
			Win_ChangeHint.Open(TextManager.Instance[reason.Length > 0 ? Texts.NetworkError : Texts.LoginCancelled]);
			onFailure?.Invoke();
		}
	}
}
