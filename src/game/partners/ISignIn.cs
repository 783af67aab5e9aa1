using Zt4Proto;

namespace ZT4.Client;

/// <summary>An external service that verifies the player's identity, and must run all callbacks on the main thread.</summary>
public interface ISignIn
{
	bool Offers(AccontType kind);

	/// <summary>Signs the player in with the external service.</summary>
	/// <param name="onSuccess">Receives a token for the game server, and the player's name</param>
	/// <param name="onFailure">Receives the error message for the log, or an empty string if the player cancelled</param>
	void SignIn(AccontType kind, Action<string, string> onSuccess, Action<string> onFailure);

	void SignOut(AccontType kind);
}
