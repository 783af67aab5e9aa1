using System.Security.Cryptography;
using System.Text;
using Engine;

namespace ZT4.Client;

/// <summary>Manages the token that identifies the player's account, and its transfer to other devices.</summary>
public static partial class Tool
{
	const string DeviceTokenKey = "deviceToken";

	/// <summary>Returns the token of the player's account, or an empty string if the player hasn't registered.</summary>
	public static string GetDeviceID() => SavedSettings.GetText(DeviceTokenKey);

	public static void SetDeviceToken(string newToken) => SavedSettings.Set(DeviceTokenKey, newToken);

	public static string GetClipboard() => Device.Clipboard;

	public static void SetClipboard(string text) => Device.Clipboard = text;

	/// <summary>
	/// Encodes an account token as text for another device. Keep the text secret, because anyone who has it can use the account.
	/// </summary>
	public static string Encrypt(string str) => TransferKey is { } key
		? Convert.ToBase64String(key.EncryptCbc(Encoding.Unicode.GetBytes(str), key.IV))
		: str;

	/// <summary>Decodes an account token that was copied from another device.</summary>
	public static string Decrypt(string str)
	{
		try
		{
			return TransferKey is { } key ? Encoding.Unicode.GetString(key.DecryptCbc(Convert.FromBase64String(str), key.IV)) : str;
		}
		catch (Exception e) when (e is FormatException or CryptographicException)
		{
			return str;
		}
	}

	/// <summary>
	/// The key that encrypts account tokens for the transfer to another device, which needs the same key. If the text file "transfer_key"
	/// doesn't contain exactly four characters, tokens aren't encrypted.
	/// </summary>
	static DES? TransferKey
	{
		get
		{
			if (ResourceManager.Instance.Load<string>("transfer_key")?.Trim() is not { Length: 4 } text)
				return null;
			var des = DES.Create();
			des.Key = des.IV = Encoding.Unicode.GetBytes(text);
			return des;
		}
	}

	/// <summary>Returns today's date in UTC as a number, such as 20261218.</summary>
	public static int GetCurrentDate() => Clock.Utc is var now ? now.Year * 10000 + now.Month * 100 + now.Day : 0;

	public static int GetNumLength(int num)
	{
		var length = 1;
		for (; num is > 9 or < -9; num /= 10)
			length++;
		return length;
	}
}
