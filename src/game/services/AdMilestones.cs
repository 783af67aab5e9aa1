using System.Globalization;
using Engine;

namespace ZT4.Client;

/// <summary>
/// Reports to analytics when a new player has watched a certain number of ads, or when these ads have earned a certain revenue.
/// </summary>
sealed class AdMilestones : Singleton<AdMilestones>
{
	public const string Videos = "rv_count", Interstitials = "iv_count";

	const string FirstDayRevenue = "AdLTV_DayOne", RevenueKey = "earn_newltv", Currency = "USD", ReportedSuffix = "_t";

	const int MicrosPerDollar = 1_000_000, MicrosPerCent = MicrosPerDollar / 100;

	/// <summary>The numbers of watched ads that are reported to analytics as milestones.</summary>
	Dictionary<string, Dictionary<int, string>> countEvents = new()
	{
		[Videos] = new() { [2] = "" },
		[Interstitials] = new() { [4] = "", [6] = "", [10] = "", [12] = "" },
	};

	/// <summary>
	/// Events that are reported to analytics once per installation, as soon as one of their thresholds is reached. The thresholds are numbers
	/// of watched ads, except for FirstDayRevenue: its threshold is the ad revenue in US cents.
	/// </summary>
	Dictionary<string, Dictionary<string, int>> oneTimeEvents = new()
	{
		["active_1"] = new() { [Videos] = 4, [Interstitials] = 6 },
		["active_2"] = new() { [FirstDayRevenue] = 13, [Interstitials] = 13 },
		["active_3"] = new() { [FirstDayRevenue] = 12, [Interstitials] = 9 },
	};

	/// <summary>The ad revenue at which milestones are reported to analytics, in US cents.</summary>
	Dictionary<int, string> revenueEvents = new() { [7] = "", [13] = "", [20] = "" };

	/// <summary>Whether the game was installed today or yesterday.</summary>
	static bool IsNewUser => Day(Tool.GetCurrentDate()) - Day(SavedSettings.GetInt("install_date", Tool.GetCurrentDate())) <= 1;

	static int Day(int date) => DateOnly.TryParseExact(date.ToString(CultureInfo.InvariantCulture), "yyyyMMdd", out var day) ? day.DayNumber : 0;

	public override void Init()
	{
		if (!SavedSettings.Has("install_date"))
			SavedSettings.Set("install_date", Tool.GetCurrentDate());
	}

	/// <summary>
	/// Returns whether a saved value belongs to the installation, not to a player. Such values are kept when a different player logs in.
	/// </summary>
	public static bool BelongsToInstallation(string key) => key is "first_install" or "install_date" or RevenueKey
		|| key.StartsWith(Videos, StringComparison.Ordinal) || key.StartsWith(Interstitials, StringComparison.Ordinal)
		|| key.EndsWith(ReportedSuffix, StringComparison.Ordinal);

	/// <summary>
	/// Replaces the thresholds at which watched ads and ad revenue are reported to analytics. If a parameter is null, its current thresholds
	/// are kept.
	/// </summary>
	public void Load(Dictionary<string, Dictionary<int, string>>? countEvents, Dictionary<string, Dictionary<string, int>>? oneTimeEvents,
		Dictionary<int, string>? revenueEvents) =>
		(this.countEvents, this.oneTimeEvents, this.revenueEvents) =
			(countEvents ?? this.countEvents, oneTimeEvents ?? this.oneTimeEvents, revenueEvents ?? this.revenueEvents);

	public void RecordLimitAdsCountLog(string counter)
	{
		var count = SavedSettings.GetInt(counter) + 1;
		SavedSettings.Set(counter, count);
		if (!IsNewUser)
			return;
		if (countEvents.GetValueOrDefault(counter)?.TryGetValue(count, out var eventName) == true)
			ReportOnce($"{counter}_{count}", $"{counter}_{count}", eventName);
		RecordFirstCompleteEventCountLog(counter, count);
	}

	public void AddRevenue(AdEvent adEvent)
	{
		var (earnedMicrosBefore, earnedMicros) = (SavedSettings.GetInt(RevenueKey), (int)(adEvent.Revenue * MicrosPerDollar));
		SavedSettings.Set(RevenueKey, earnedMicrosBefore + earnedMicros);
		EventLog.LogEvent("admob_earned", [new("value", adEvent.Revenue), new("currency", Currency), new("Precision", adEvent.Precision)]);
		EventLog.LogEvent(adEvent.Kind == AdKind.Rewarded ? "earned2_Rewarded" : "earned2_Interstitial", "vv", earnedMicros);
		Partners.Instance.Analytics?.Track(AnalyticsChannel.Attribution, "ad_revenue", new Dictionary<string, object?>
		{
			["revenue"] = adEvent.Revenue,
			["currency"] = Currency,
			["network"] = adEvent.Network,
			["placement"] = adEvent.Position
		});
		if (!IsNewUser)
			return;
		foreach (var (cents, eventName) in revenueEvents)
			if (earnedMicrosBefore < cents * MicrosPerCent && earnedMicrosBefore + earnedMicros >= cents * MicrosPerCent)
				Report($"AdLTV_OneDay_{cents:D3}", eventName);
		RecordFirstCompleteEventCountLog(FirstDayRevenue, (earnedMicrosBefore + earnedMicros) / MicrosPerCent);
	}

	void RecordFirstCompleteEventCountLog(string counter, int count)
	{
		foreach (var (eventName, thresholds) in oneTimeEvents)
			if (thresholds.TryGetValue(counter, out var threshold) && threshold > 0 && count >= threshold)
				ReportOnce(eventName + ReportedSuffix, $"{counter}_t_{eventName}", eventName);
	}

	static void ReportOnce(string storageKey, string milestone, string eventName)
	{
		if (SavedSettings.GetInt(storageKey) != 0)
			return;
		SavedSettings.Set(storageKey, 1);
		Report(milestone, eventName);
	}

	static void Report(string milestone, string eventName)
	{
		if (eventName.Length > 0)
			Partners.Instance.Analytics?.Track(AnalyticsChannel.Attribution, eventName, new Dictionary<string, object?>());
		EventLog.LogEvent(milestone);
	}
}
