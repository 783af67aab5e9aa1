using System.Collections;
using Base;

namespace ZT4.Client;

// Where in the world the player sits, as far as there are services that know it.
partial class Tool
{
	/// <summary>Calls back with the province, once it is known; never for a player outside them.</summary>
	public static void FetchProvinceInfo(Action<string> onGet)
	{
		if (Partners.Instance.Url("address") is { } address && Partners.Instance.Url("region") is { } region)
			MonoHelper.StartRoutine(Fetch(address, region.TrimEnd('/'), onGet));
	}

	static IEnumerator Fetch(string addressService, string regionService, Action<string> onGet)
	{
		using var address = new Download(addressService, 6);
		while (!address.Done())
			yield return null;
		// Only an address may become a part of the next question.
		if (!System.Net.IPAddress.TryParse(address.Text.Trim(), out var ip))
			yield break;

		using var answer = new Download($"{regionService}/service/getIpInfo.php?ip={ip}", 5);
		while (!answer.Done())
			yield return null;
		if (RegionIn(answer.Text) is not { } region)
			yield break;
		if (DataCenter.Instance.AllProvincesDictionary.ContainsKey(region))
			onGet(region);
		else
			Log.Error("player ip not in china");
	}

	/// <summary>The value of "region" in an answer; null without one.</summary>
	static string? RegionIn(string answer)
	{
		var at = answer.IndexOf("region", StringComparison.Ordinal);
		var end = at < 0 ? -1 : answer.IndexOf(',', at);
		return end < 0 || answer[at..end] is var entry && !entry.Contains(':') ? null : entry[entry.IndexOf(':')..].Replace(":", "").Replace("\"", "").Trim();
	}
}
