using System.Security.Cryptography;
using Engine;

namespace ZT4.Client;

/// <summary>The random number by which the sandbox knows this installation again.</summary>
static class SandboxCustomer
{
	const string Key = "SandboxBuyer";

	public static string Id
	{
		get
		{
			if (Stored.GetText(Key) is { Length: > 0 } kept)
				return kept;
			var number = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(8));
			Stored.Set(Key, number);
			return number;
		}
	}
}
