namespace ZT4.Client;

/// <summary>Provides information about the program and the features of the device.</summary>
public static class NativeUtils
{
	public static string GetBundleId() => Constants.AppName;

	/// <summary>Escapes text for use in a URL.</summary>
	public static string EscapeUrl(string url) => Uri.EscapeDataString(url);

	public static bool IsSupportTaptic() => false;

	/// <summary>Does nothing, because desktop computers can't vibrate.</summary>
	public static void Vibrate()
	{
	}
}
