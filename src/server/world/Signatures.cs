using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Base;
using Zt4Proto;

namespace Server;

/// <summary>
/// Verifies signatures of external services, such as stores and sign-in services. The public key of each service is a file "keys/NAME.pem"
/// in the data folder.
/// </summary>
sealed class Signatures(string dataFolder)
{
	/// <summary>The service that signs the receipts of purchases.</summary>
	public const string Store = "store";

	/// <summary>How far in the future a login token may expire, in seconds.</summary>
	const int MaxTokenAge = 300;

	readonly Dictionary<string, RSA?> keys = [];

	/// <summary>Returns the key for verifying the signatures of a simulated service, or null if the server uses the real service.</summary>
	public Func<string, RSA?> SimulatedKey { get; set; } = static _ => null;

	/// <summary>Returns the name of the service that signs the login tokens for this type of account.</summary>
	public static string ServiceName(AccontType kind) => kind.ToString().ToLowerInvariant();

	/// <summary>Whether a service has signed this data. Always false if the service's public key is missing.</summary>
	public bool IsSigned(string service, string data, string signature)
	{
		var bytes = new byte[signature.Length];
		return Key(service) is { } key && Convert.TryFromBase64String(signature, bytes, out var length)
			&& key.VerifyData(Encoding.UTF8.GetBytes(data), bytes[..length], HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1);
	}

	/// <summary>
	/// Returns the account that a login token belongs to, or null if the token is invalid. Tokens have the form "ACCOUNT|EXPIRY.SIGNATURE",
	/// where EXPIRY is a Unix time in seconds.
	/// </summary>
	public string? VerifyToken(string service, string token, long now) =>
		token.LastIndexOf('.') is > 0 and var dot && token[..dot] is var claim && claim.LastIndexOf('|') is > 0 and var bar
		&& long.TryParse(claim[(bar + 1)..], NumberStyles.None, CultureInfo.InvariantCulture, out var until)
		&& until >= now && until - now <= MaxTokenAge
		&& IsSigned(service, claim, token[(dot + 1)..]) ? claim[..bar] : null;

	RSA? Key(string service)
	{
		if (SimulatedKey(service) is { } simulatedKey)
			return simulatedKey;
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
