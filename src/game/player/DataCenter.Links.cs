using System.Collections;
using System.Security.Cryptography;
using System.Text;
using Base;
using Engine;

namespace ZT4.Client;

// If the player has opened the game by clicking on an ad, reports the link in this ad to analytics. Example: "source,a;campaign,b".
partial class DataCenter
{
	const int MaxLinkLength = 1000;

	/// <summary>How long to wait for the player's advertising identifier before reporting a click on an ad to analytics, in seconds.</summary>
	const float IdentifierTimeout = 10;

	static readonly string[] requiredEntries = ["source", "campaign", "adsset", "adsid"];

	/// <summary>Links in ads that the player has clicked on to open the game, and that still have to be reported to analytics.</summary>
	readonly List<string> deepLinks = [];

	bool awaitsIdentifier;

	/// <summary>
	/// Reports to analytics that the player has opened the game by clicking on a link in an ad. The report is also sent to our own server if
	/// the link contains all details of the ad campaign.
	/// </summary>
	public void HandleDeepLink(string link)
	{
		deepLinks.Add(link);
		if (awaitsIdentifier)
			Timer.Register(IdentifierTimeout, LogDeepLink);
		else
			LogDeepLink();
	}

	void LogDeepLink()
	{
		foreach (var link in deepLinks)
			Report(link);
		deepLinks.Clear();
	}

	void Report(string link)
	{
		var entries = ParseLink(link);
		if (entries.Count == 0)
			return;
		EventLog.LogEvent("deepLink", [.. entries.Select(static e => new KeyValuePair<string, object?>(e.Key, e.Value))]);
		if (Partners.Instance.Url("links") is { } server && requiredEntries.All(entries.ContainsKey))
			MonoHelper.StartRoutine(Upload(server, entries));
	}

	/// <summary>Parses the link in an ad, such as "source,a;campaign,b". Ignores entries without a value, and repeated names.</summary>
	public static OrderedDictionary<string, string> ParseLink(string link)
	{
		OrderedDictionary<string, string> entries = [];
		foreach (var entry in link[..Math.Min(link.Length, MaxLinkLength)].Split(';'))
			if (entry.Split(',') is [{ Length: > 0 } name, var value, ..])
				entries.TryAdd(name, value);
		return entries;
	}

	/// <summary>
	/// Returns the signature for a report about a click on an ad. Our server checks it to reject invalid reports. The signature doesn't prove
	/// that a report is genuine, because players can find the salt in the client.
	/// </summary>
	/// <param name="salt">A text that the client and the server add to the report before they calculate its signature</param>
	public static string SignLink(string identifier, IReadOnlyDictionary<string, string> entries, string salt) =>
		Convert.ToHexStringLower(MD5.HashData(
			Encoding.UTF8.GetBytes(identifier + entries["campaign"] + entries["adsset"] + entries["adsid"] + salt)));

	IEnumerator Upload(string server, OrderedDictionary<string, string> entries)
	{
		var salt = ResourceManager.Instance.Load<string>("link_salt")?.Trim() ?? "";
		var language = Device.Language.Split('-');
		(string Key, string Value)[] query =
		[
			("game", "zt4"), .. requiredEntries.Select(name => (name, entries[name])), ("idfa", ADID), ("device", Environment.MachineName),
			("country", language.ElementAtOrDefault(1) ?? ""), ("language", language[0]), ("sign", SignLink(ADID, entries, salt)),
		];
		using var upload = new Download($"{server}?{string.Join('&', query.Select(static q => $"{q.Key}={Uri.EscapeDataString(q.Value)}"))}");
		while (!upload.Poll())
			yield return null;
		if (upload.Fault != null)
			Log.Info($"Can't report the opened link: {upload.Fault}");
	}
}
