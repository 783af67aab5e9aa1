using System.Security.Cryptography;
using Engine;

namespace ZT4.Client;

/// <summary>
/// Provides a random ID for this installation of the game. The sandbox, which simulates external services for tests, uses it to recognise
/// the player.
/// </summary>
static class SandboxCustomer
{
	const string Key = "SandboxBuyer";

	public static string Id
	{
		get
		{
			if (SavedSettings.GetText(Key) is { Length: > 0 } savedId)
				return savedId;
			var newId = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(8));
			SavedSettings.Set(Key, newId);
			return newId;
		}
	}
}
