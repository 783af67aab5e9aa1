using System.Globalization;
using Zt4Proto;

namespace Server;

/// <summary>Simulates sign-in services, in which players can sign in under any name.</summary>
sealed class SandboxSignIn(World world, SandboxKeys keys) : SandboxPartner("sign-in")
{
	/// <summary>How long a login token is valid, in seconds.</summary>
	const int ValidTime = 300;

	/// <summary>
	/// The age of the expired login tokens that the sandbox sends to test whether the game server rejects them, in seconds.
	/// </summary>
	const int ExpiredTokenAge = 600;

	public override SandboxReply? Handle(string action, SandboxQuery query)
	{
		if (action != "prove")
			return null;

		var answer = TakeAnswer();
		// Use a hash of the name as the account id, because names can contain any characters.
		var account = Convert.ToHexStringLower(System.Security.Cryptography.SHA256.HashData(System.Text.Encoding.UTF8.GetBytes(query["name"])))[..16];
		if (!Enum.TryParse<AccontType>(query["kind"], ignoreCase: true, out var kind) || query["name"].Length == 0 || answer == SandboxAnswer.Refused)
			return SandboxReply.Json(new { refused = true });

		var until = world.Now + (answer == SandboxAnswer.Twice ? ValidTime - ExpiredTokenAge : ValidTime);
		var claim = string.Create(CultureInfo.InvariantCulture, $"{account}|{until}");
		return answer == SandboxAnswer.Lost ? SandboxReply.NoAnswer
			: SandboxReply.Json(new
			{
				name = query["name"],
				proof = $"{claim}.{keys.Sign(Signatures.ServiceName(kind), claim, answer == SandboxAnswer.Forged)}",
			});
	}
}
