using Engine;

namespace ZT4.Client;

/// <summary>The account's key on this machine, the clipboard, and small things of many screens.</summary>
public static partial class Tool
{
	const string DeviceTokenKey = "deviceToken";

	/// <summary>Logic milliseconds of the match clock.</summary>
	public static uint GetFrameTime() => FrameManager.Instance.GetFrameTime();

	/// <summary>The key to the player's own account; empty before he registered.</summary>
	public static string GetDeviceID() => Stored.GetText(DeviceTokenKey);

	public static void SetDeviceToken(string newToken) => Stored.Set(DeviceTokenKey, newToken);

	public static string GetClipboard() => Device.Clipboard;

	public static void SetClipboard(string text) => Device.Clipboard = text;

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
