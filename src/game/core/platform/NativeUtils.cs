namespace ZT4.Client;

/// <summary>What a phone's system would answer. A desktop has no package and nothing that shakes.</summary>
public static class NativeUtils
{
	public static string GetBundleVersionCode() => "";

	public static string GetBundleVersionName() => "";

	public static string GetBundleId() => "";

	/// <summary>Escaped for an address, blanks as %20.</summary>
	public static string EscapeUrl(string url) => Uri.EscapeDataString(url);

	public static bool IsSupportTaptic() => true;

	public static void Vibrate()
	{
	}
}
