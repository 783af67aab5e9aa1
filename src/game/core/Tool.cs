using System.Security.Cryptography;
using System.Text;
using Engine;

namespace ZT4.Client;

/// <summary>
/// Manages the account token on this device and its transfer to other devices. Also contains small helpers for several screens.
/// </summary>
public static partial class Tool
{
	const string DeviceTokenKey = "deviceToken";

	/// <summary>Returns the token of the player's account, or an empty string if the player hasn't registered.</summary>
	public static string GetDeviceID() => Stored.GetText(DeviceTokenKey);

	public static void SetDeviceToken(string newToken) => Stored.Set(DeviceTokenKey, newToken);

	public static string GetClipboard() => Device.Clipboard;

	public static void SetClipboard(string text) => Device.Clipboard = text;

	/// <summary>
	/// Encodes an account token so that the player can copy it to another device. This isn't real protection: anyone with the code can use
	/// the account.
	/// </summary>
	public static string Encrypt(string str) => TransferKey is { } key
		? Convert.ToBase64String(key.EncryptCbc(Encoding.Unicode.GetBytes(str), key.IV))
		: str;

	/// <summary>Decodes an account token. Text that isn't encoded is returned unchanged.</summary>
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
	/// The key for the transfer of accounts, from the text file "transfer_key". It must have four characters. Both devices need the same
	/// key.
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

	/// <summary>Returns how many digits a number has. The sign isn't counted.</summary>
	public static int GetNumLength(int num)
	{
		var length = 1;
		for (; num is > 9 or < -9; num /= 10)
			length++;
		return length;
	}
}
