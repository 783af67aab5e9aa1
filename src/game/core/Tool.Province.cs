using System.Collections;
using Base;

namespace ZT4.Client;

// Finds out in which Chinese province the player lives, by their IP address.
partial class Tool
{
	/// <summary>
	/// Passes the player's Chinese province to a callback. The callback isn't called if the player is abroad or their province is unknown.
	/// </summary>
	public static void FetchProvinceInfo(Action<string> onGet)
	{
		if (Partners.Instance.Url("address") is { } address && Partners.Instance.Url("region") is { } region)
			MonoHelper.StartRoutine(Fetch(address, region.TrimEnd('/'), onGet));
	}

	static IEnumerator Fetch(string addressService, string regionService, Action<string> onGet)
	{
		using var address = new Download(addressService, 6);
		while (!address.Poll())
			yield return null;
		// Only accept an IP address as the response, because it becomes part of the next URL.
		if (!System.Net.IPAddress.TryParse(address.Text.Trim(), out var ip))
			yield break;

		using var response = new Download($"{regionService}/service/getIpInfo.php?ip={ip}", 5);
		while (!response.Poll())
			yield return null;
		if (ParseRegion(response.Text) is not { } region)
			yield break;
		if (DataCenter.Instance.AllProvincesDictionary.ContainsKey(region))
			onGet(region);
		else
			Log.Error("player ip not in china");
	}

	/// <summary>Extracts the player's region from the response of the location service.</summary>
	static string? ParseRegion(string response)
	{
		var start = response.IndexOf("region", StringComparison.Ordinal);
		var end = start < 0 ? -1 : response.IndexOf(',', start);
		return end < 0 || response[start..end] is var entry && !entry.Contains(':')
			? null
			: entry[entry.IndexOf(':')..].Replace(":", "").Replace("\"", "").Trim();
	}
}
