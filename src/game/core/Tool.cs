using System.Security.Cryptography;
using System.Text;
using Engine;

namespace ZT4.Client;

/// <summary>The account's key on this machine and its way to another one, and small things of many screens.</summary>
public static partial class Tool
{
	const string DeviceTokenKey = "deviceToken";

	/// <summary>The key to the player's own account; empty before he registered.</summary>
	public static string GetDeviceID() => Stored.GetText(DeviceTokenKey);

	public static void SetDeviceToken(string newToken) => Stored.Set(DeviceTokenKey, newToken);

	public static string GetClipboard() => Device.Clipboard;

	public static void SetClipboard(string text) => Device.Clipboard = text;

	/// <summary>The account's key as players carry it from machine to machine. It is only disguised: whoever has it has the account.</summary>
	public static string Encrypt(string str) => TransferKey is { } key
		? Convert.ToBase64String(key.EncryptCbc(Encoding.Unicode.GetBytes(str), key.IV))
		: str;

	/// <summary>The way back. A text that was never disguised stays as it is.</summary>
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

	/// <summary>The setting "transfer_key": four signs, the same for all who exchange keys.</summary>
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

	/// <summary>Today by UTC: 20261218.</summary>
	public static int GetCurrentDate() => Clock.Utc is var now ? now.Year * 10000 + now.Month * 100 + now.Day : 0;

	/// <summary>How many digits a number has; the sign does not count.</summary>
	public static int GetNumLength(int num)
	{
		var length = 1;
		for (; num is > 9 or < -9; num /= 10)
			length++;
		return length;
	}
}
