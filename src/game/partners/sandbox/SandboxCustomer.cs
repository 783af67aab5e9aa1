using System.Security.Cryptography;
using Engine;

namespace ZT4.Client;

/// <summary>Provides a random ID that identifies this installation in the sandbox.</summary>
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
