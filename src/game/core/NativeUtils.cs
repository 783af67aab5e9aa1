namespace ZT4.Client;

/// <summary>What the program is called and what the machine can do.</summary>
public static class NativeUtils
{
	public static string GetBundleId() => Constants.AppName;

	/// <summary>Escaped for an address, blanks as %20.</summary>
	public static string EscapeUrl(string url) => Uri.EscapeDataString(url);

	public static bool IsSupportTaptic() => false;

	/// <summary>A desktop does not shake.</summary>
	public static void Vibrate()
	{
	}
}
