using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Base;
using Zt4Proto;

namespace Server;

/// <summary>
/// Checks what outside services have signed, with their public keys: files "keys/NAME.pem" in the data folder.
/// Without a key nothing of that service is believed.
/// </summary>
sealed class Signatures(string dataFolder)
{
	/// <summary>The service that signs receipts.</summary>
	public const string Store = "store";

	/// <summary>Seconds for which a proof may be good.</summary>
	const int MaxProofAge = 300;

	readonly Dictionary<string, RSA?> keys = [];

	/// <summary>The keys of the services that this server plays itself; null for all others.</summary>
	public Func<string, RSA?> SimulatedKey { get; set; } = static _ => null;

	/// <summary>The service that signs for accounts of a kind.</summary>
	public static string Of(AccontType kind) => kind.ToString().ToLowerInvariant();

	/// <param name="service">For example "google" or "store".</param>
	/// <param name="signature">In Base64.</param>
	public bool IsSigned(string service, string data, string signature)
	{
		var bytes = new byte[signature.Length];
		return Key(service) is { } key && Convert.TryFromBase64String(signature, bytes, out var length)
			&& key.VerifyData(Encoding.UTF8.GetBytes(data), bytes[..length], HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1);
	}

	/// <summary>
	/// The account that a proof is about; null if it is not signed, or too old. It reads "ACCOUNT|UNTIL.SIGNATURE", with the Unix second
	/// until which it is good: whoever finds it later has no use for it.
	/// </summary>
	public string? Account(string service, string proof, long now) =>
		proof.LastIndexOf('.') is > 0 and var dot && proof[..dot] is var claim && claim.LastIndexOf('|') is > 0 and var bar
		&& long.TryParse(claim[(bar + 1)..], NumberStyles.None, CultureInfo.InvariantCulture, out var until) && until >= now && until - now <= MaxProofAge
		&& IsSigned(service, claim, proof[(dot + 1)..]) ? claim[..bar] : null;

	RSA? Key(string service)
	{
		if (SimulatedKey(service) is { } played)
			return played;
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
			Log.Error($"{path} doesn't contain a public key: {e.Message}");
			key = null;
		}
		return keys[service] = key;
	}
}
