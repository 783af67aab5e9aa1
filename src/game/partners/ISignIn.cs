using Zt4Proto;

namespace ZT4.Client;

/// <summary>A service that knows who the player is and signs for it. All answers come on the main thread.</summary>
public interface ISignIn
{
	/// <summary>Whether it signs people in with accounts of this kind.</summary>
	bool Offers(AccontType kind);

	/// <param name="done">gets the proof for the game's server, and the player's name there</param>
	/// <param name="ended">gets the reason in the log's words; empty when the player himself went back</param>
	void SignIn(AccontType kind, Action<string, string> done, Action<string> ended);

	void SignOut(AccontType kind);
}
