using System.Security.Cryptography;
using System.Text;

namespace Server;

/// <summary>
/// Creates the keys with which simulated services sign receipts and login tokens. Each service has its own key, so a login token can't be
/// used as a receipt.
/// </summary>
sealed class SandboxKeys : IDisposable
{
	const int Bits = 2048;

	readonly Dictionary<string, RSA> keys = [];

	public RSA Of(string service) => keys.TryGetValue(service, out var key) ? key : keys[service] = RSA.Create(Bits);

	/// <summary>Signs a text and returns the signature in Base64.</summary>
	/// <param name="forged">Whether to return an invalid signature, to test whether the game server rejects it</param>
	public string Sign(string service, string data, bool forged = false) =>
		Convert.ToBase64String(Of(service).SignData(
			Encoding.UTF8.GetBytes(forged ? data + " " : data), HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1));

	public void Dispose()
	{
		foreach (var key in keys.Values)
			key.Dispose();
	}
}
