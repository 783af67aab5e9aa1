using System.Security.Cryptography;
using System.Text;

namespace ZT4.Client;

/// <summary>Digests of texts, for signatures that others check.</summary>
public sealed class MD5Manager : Singleton<MD5Manager>
{
	/// <summary>In lower case.</summary>
	public string GetMD5Hash(string input) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(input)));

	public bool VerifyMD5Hash(string input, string hash) => GetMD5Hash(input).Equals(hash, StringComparison.OrdinalIgnoreCase);
}
