/*
 * Spreads a dictionary of settings from the analytics service over the ad, activity and milestone
 * managers and the configuration in memory. Each setting is checked by itself, so one that is
 * absent or of the wrong type doesn't stop the others. The two Table helpers turn nested
 * dictionaries into typed ones and drop rows that they can't read.
 */
using System.Globalization;

namespace ZT4.Client;

/// <summary>Applies settings from the analytics service, which override the configuration file.</summary>
public static class RemoteSettings
{
	public static void Fetch() => Partners.Instance.Analytics?.FetchSettings(Apply);

	public static void Apply(Dictionary<string, object>? settings)
	{
		if (settings == null)
			return;
		if (settings.GetValueOrDefault("interstitial_ads") is Dictionary<string, object> pages)
			AdsManager.Instance.interstitialAdsCfg.LoadCfg(pages);
		if (settings.GetValueOrDefault("enable_winning_streak") is bool streak)
			ActivityManager.Instance.enableWinningStreak = streak;
		// Numbers arrive as long; the value must fit an int but is stored as a long.
		if (settings.GetValueOrDefault("unlock_pve_fans") is long and >= 0 and <= int.MaxValue and var fans)
			Application.s_configInfo["unlock_pve_fans"] = fans;
		AdMilestones.Instance.Load(
			Table(settings, "User_arrive_progress_value", static v => Table(v, static eventName => eventName as string)),
			Table(settings, "User_first_complete_Event", static v => v is Dictionary<string, object> thresholds
				? thresholds.Where(static t => t.Value is long and <= int.MaxValue)
					.ToDictionary(static t => t.Key, static t => (int)(long)t.Value)
				: null),
			Table(settings.GetValueOrDefault("Adltv_OneDay"), static eventName => eventName as string));
	}

	/// <summary>
	/// Null means that the setting is absent or not a table; a table without readable rows comes
	/// back empty.
	/// </summary>
	static Dictionary<string, T>? Table<T>(Dictionary<string, object> settings, string key, Func<object, T?> read) where T : class =>
		settings.GetValueOrDefault(key) is not Dictionary<string, object> rows ? null
			: rows.Select(r => (r.Key, Value: read(r.Value))).Where(static r => r.Value != null)
				.ToDictionary(static r => r.Key, static r => r.Value!);

	/// <summary>Reads a table from the remote settings.</summary>
	static Dictionary<int, string>? Table(object? settings, Func<object, string?> read)
	{
		if (settings is not Dictionary<string, object> rows)
			return null;
		Dictionary<int, string> table = [];
		// "10" and "010" both parse to 10; the indexer lets the later row win, where Add would
		// throw.
		foreach (var (key, value) in rows)
			if (int.TryParse(key, CultureInfo.InvariantCulture, out var threshold) && read(value) is { } eventName)
				table[threshold] = eventName;
		return table;
	}
}
