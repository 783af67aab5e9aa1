using System.Security.Cryptography;
using System.Text;

namespace Server;

/// <summary>
/// The keys with which the played partners sign: one each, or an account's name could pass as a receipt. They are made at first use
/// and never leave the memory.
/// </summary>
sealed class SandboxKeys : IDisposable
{
	const int Bits = 2048;

	readonly Dictionary<string, RSA> keys = [];

	public RSA Of(string service) => keys.TryGetValue(service, out var key) ? key : keys[service] = RSA.Create(Bits);

	/// <summary>The signature in Base64; a wrong one if it is to be forged.</summary>
	public string Sign(string service, string data, bool forged = false) =>
		Convert.ToBase64String(Of(service).SignData(Encoding.UTF8.GetBytes(forged ? data + " " : data), HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1));

	public void Dispose()
	{
		foreach (var key in keys.Values)
			key.Dispose();
	}
}
