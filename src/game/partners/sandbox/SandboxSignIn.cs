/*
 * Lets the player pick a test user and asks the sandbox for a proof of that identity. SignIn gets
 * an index into testUsers from the dialog, and hands the proof and name from the response to
 * onSuccess.
 */
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Signs the player in as one of three test users.</summary>
sealed class SandboxSignIn : ISignIn
{
	/// <summary>
	/// The dialog has three answer buttons, so a fourth name wouldn't appear.
	/// </summary>
	static readonly string[] testUsers = ["Ana", "Ben", "Chloe"];

	public bool Offers(AccontType kind) => kind is AccontType.Google or AccontType.FaceBook or AccontType.Qq;

	public void SignIn(AccontType kind, Action<string, string> onSuccess, Action<string> onFailure) =>
		Win_Sandbox.Ask(TextManager.Instance["TXT_Test_Who"], "", testUsers, index =>
		{
			// Cancelling gives -1, which is reported as a failure with an empty reason.
			if (index < 0)
				onFailure("");
			else
				SandboxClient.Request("sign-in", "prove", response =>
				{
					if (response is { } answer)
						onSuccess(answer.GetProperty("proof").GetString()!, answer.GetProperty("name").GetString()!);
					else
						onFailure("the sandbox refused to sign in");
				}, ("kind", kind.ToString()), ("name", testUsers[index]));
		});

	public void SignOut(AccontType kind)
	{
	}
}
