using System.Security.Cryptography;
using System.Text;
using Base;

namespace Server;

/// <summary>
/// Checks what outside services have signed, with their public keys: files "keys/NAME.pem" in the data folder.
/// Without a key nothing of that service is believed.
/// </summary>
sealed class Signatures(string dataFolder)
{
	readonly Dictionary<string, RSA?> keys = [];

	/// <param name="service">For example "google" or "store".</param>
	/// <param name="signature">In Base64.</param>
	public bool IsSigned(string service, string data, string signature)
	{
		var bytes = new byte[signature.Length];
		return Key(service) is { } key && Convert.TryFromBase64String(signature, bytes, out var length)
			&& key.VerifyData(Encoding.UTF8.GetBytes(data), bytes[..length], HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1);
	}

	/// <summary>Takes an account id apart that comes as "id.signature"; null if it is not signed.</summary>
	public string? Account(string service, string proof) =>
		proof.LastIndexOf('.') is > 0 and var dot && IsSigned(service, proof[..dot], proof[(dot + 1)..]) ? proof[..dot] : null;

	RSA? Key(string service)
	{
		if (keys.TryGetValue(service, out var key))
			return key;

		var path = Path.Combine(dataFolder, "keys", service + ".pem");
		try
		{
			if (File.Exists(path))
			{
				key = RSA.Create();
				key.ImportFromPem(File.ReadAllText(path));
			}
		}
		catch (Exception e) when (e is ArgumentException or CryptographicException or IOException)
		{
			Log.Error($"{path} holds no public key: {e.Message}");
			key = null;
		}
		return keys[service] = key;
	}
}
