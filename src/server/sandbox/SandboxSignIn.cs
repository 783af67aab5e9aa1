using System.Globalization;
using Zt4Proto;

namespace Server;

/// <summary>Lets everybody in as whom he likes, and signs for it.</summary>
sealed class SandboxSignIn(World world, SandboxKeys keys) : SandboxPartner("sign-in")
{
	/// <summary>Seconds for which a proof is good.</summary>
	const int ValidTime = 300;

	/// <summary>Of the proofs that are signed as they should be, but too long ago.</summary>
	const int ExpiredFor = 600;

	public override SandboxReply? Handle(string deed, SandboxQuery words)
	{
		if (deed != "prove")
			return null;

		var answer = TakeAnswer();
		// An account's id is a word, whatever its owner is called.
		var account = Convert.ToHexStringLower(System.Security.Cryptography.SHA256.HashData(System.Text.Encoding.UTF8.GetBytes(words["name"])))[..16];
		if (!Enum.TryParse<AccontType>(words["kind"], ignoreCase: true, out var kind) || words["name"].Length == 0 || answer == SandboxAnswer.Refused)
			return SandboxReply.Json(new { refused = true });

		var until = world.Now + (answer == SandboxAnswer.Twice ? ValidTime - ExpiredFor : ValidTime);
		var claim = string.Create(CultureInfo.InvariantCulture, $"{account}|{until}");
		return answer == SandboxAnswer.Lost ? SandboxReply.NoAnswer
			: SandboxReply.Json(new { name = words["name"], proof = $"{claim}.{keys.Sign(Signatures.Of(kind), claim, answer == SandboxAnswer.Forged)}" });
	}
}
