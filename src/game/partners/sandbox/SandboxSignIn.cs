using Zt4Proto;

namespace ZT4.Client;

/// <summary>Signs the player in as one of three test users.</summary>
sealed class SandboxSignIn : ISignIn
{
	static readonly string[] testUsers = ["Ana", "Ben", "Chloe"];

	public bool Offers(AccontType kind) => kind is AccontType.Google or AccontType.FaceBook or AccontType.Qq;

	public void SignIn(AccontType kind, Action<string, string> done, Action<string> ended) =>
		Win_Sandbox.Ask(TextManager.Instance["TXT_Test_Who"], "", testUsers, key =>
		{
			if (key < 0)
				ended("");
			else
				SandboxClient.Request("sign-in", "prove", response =>
				{
					if (response is { } answer)
						done(answer.GetProperty("proof").GetString()!, answer.GetProperty("name").GetString()!);
					else
						ended("the sandbox refused to sign in");
				}, ("kind", kind.ToString()), ("name", testUsers[key]));
		});

	public void SignOut(AccontType kind)
	{
	}
}
