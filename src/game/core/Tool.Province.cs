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

		using var answer = new Download($"{regionService}/service/getIpInfo.php?ip={ip}", 5);
		while (!answer.Poll())
			yield return null;
		if (RegionIn(answer.Text) is not { } region)
			yield break;
		if (DataCenter.Instance.AllProvincesDictionary.ContainsKey(region))
			onGet(region);
		else
			Log.Error("player ip not in china");
	}

	/// <summary>Extracts the player's region from the response of the location service.</summary>
	static string? RegionIn(string answer)
	{
		var at = answer.IndexOf("region", StringComparison.Ordinal);
		var end = at < 0 ? -1 : answer.IndexOf(',', at);
		return end < 0 || answer[at..end] is var entry && !entry.Contains(':')
			? null
			: entry[entry.IndexOf(':')..].Replace(":", "").Replace("\"", "").Trim();
	}
}
