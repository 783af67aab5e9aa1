using System.Text.Json;
using Base;
using Engine;

namespace ZT4.Client;

// Full pages between two screens, which nobody has asked for. Without an advertising network there are none.
partial class AdsManager
{
	const string RecordKey = "interstitial_ads_record";

	/// <summary>Milliseconds for which a page may take to come, while the game takes no touches.</summary>
	const long MaxInterstitialWait = 5000;

	/// <summary>Pages of this day, by the window after which they came.</summary>
	int[] viewShowAdsCount = new int[(int)InterstitialAdsViewType.Count];

	/// <summary>Off until the configuration file is there.</summary>
	public InterstitialAdsCfg interstitialAdsCfg { get; private set; } = new(enable: false);

	/// <summary>An offer after the match was taken, so no further film interrupts.</summary>
	bool watchedAdsAfterMatch;

	/// <summary>The hub tries to show a film when it opens.</summary>
	bool needWatchInterstitialAd;

	/// <summary>Matches since the last page that came after one.</summary>
	int matchesSinceInterstitial;

	/// <summary>New starts in the career since the last page there.</summary>
	int pveRetryCount;

	void HandleLoadConfig()
	{
		interstitialAdsCfg = new();
		if (ZT4.Application.TryGetConfigValue<object>("interstitial_ads", out var told) && told is Dictionary<string, object> rules)
			interstitialAdsCfg.LoadCfg(rules);
	}

	/// <summary>Who has paid, has few fans or owns the card against them sees none.</summary>
	public bool CanWatchInterstitialAds() =>
		loader != null && interstitialAdsCfg.enable && !StoreManager.Instance.HaveRecharge && SpecialAdTicketCount(SpecialAdTicketType.InterstitialAds) != -1
		&& !(DataCenter.Instance.MyPlayerMsg?.BasicData?.Fans < interstitialAdsCfg.fansLimit);

	/// <returns>False if there is none to show.</returns>
	public bool WatchInterstitialAds(string position)
	{
		if (loader == null)
			return false;
		EventLog.LogEvent("need_interstitial", "position", position);
		GlobalBlock.Open(MaxInterstitialWait);
		// The page may cover the screen within the call.
		RecordWatchVideo(true);
		if (!loader.ShowInterstitialAd(position, OnInterstitialShown))
		{
			OnInterstitialShown();
			return false;
		}
		AdMilestones.Instance.RecordLimitAdsCountLog(AdMilestones.Interstitials);
		return true;
	}

	/// <summary>A match is over: every so often a page follows.</summary>
	public void ShowInterstitialAfterMatch(string position)
	{
		if (!CanWatchInterstitialAds() || DataCenter.Instance.MyPlayerMsg?.BasicData?.Fans <= interstitialAdsCfg.fansLimit)
			return;
		if (matchesSinceInterstitial < interstitialAdsCfg.frequency - 1)
		{
			matchesSinceInterstitial++;
			return;
		}
		NextFrame(() => WatchInterstitialAds(position));
		watchedAdsAfterMatch = true;
		matchesSinceInterstitial = 0;
	}

	/// <summary>The window with a match's result opens.</summary>
	public void OnResultOpened() => watchedAdsAfterMatch = false;

	public void OnVideoWatchedAfterMatch() => watchedAdsAfterMatch = true;

	/// <summary>It closes. Who has seen nothing yet sees it in the hub.</summary>
	public void OnResultClosed() => needWatchInterstitialAd |= CanWatchInterstitialAds() && !watchedAdsAfterMatch;

	public void ShowPendingInterstitial(string position)
	{
		if (needWatchInterstitialAd)
			needWatchInterstitialAd = !WatchInterstitialAds(position);
	}

	/// <summary>A career level begins anew. In the first chapters it does not count.</summary>
	public void CountRetry(int chapter)
	{
		if (chapter >= interstitialAdsCfg.pveBaseLevelLimit)
			pveRetryCount++;
	}

	public void ShowInterstitialBetweenRetries(string position)
	{
		if (CanWatchInterstitialAds() && pveRetryCount >= interstitialAdsCfg.pveRetryCount && WatchInterstitialAds(position))
			pveRetryCount = 0;
	}

	void OnInterstitialShown()
	{
		ViewManager.Instance.CloseWindow(WindowID.GlobalBlock);
		RecordWatchVideo(false);
	}

	/// <summary>Shows a page at this place if this player sees any.</summary>
	public void ShowInterstitialAds(string position)
	{
		if (CanWatchInterstitialAds())
			NextFrame(() => WatchInterstitialAds(position));
	}

	/// <summary>The same for a window that closes, once a day for each kind.</summary>
	public void CheckShowInterstitialAdsInView(string position, InterstitialAdsViewType type)
	{
		if (!CanWatchInterstitialAds())
			return;
		if ((uint)type >= viewShowAdsCount.Length)
		{
			Log.Error($"inter ads record not contain type: {type}");
			return;
		}
		NextFrame(() =>
		{
			if (viewShowAdsCount[(int)type] >= 1 || !WatchInterstitialAds(position))
				return;
			viewShowAdsCount[(int)type]++;
			SaveInterstitialAdsRecord();
		});
	}

	/// <summary>A match that has just ended still lets the clock run. What closes a window may lead into the next one, and then there is no page.</summary>
	static void NextFrame(Action show) => MonoHelper.WaitFrame(1, () =>
	{
		if (ViewManager.Instance.CurrentViewID is not (ViewID.MatchView or ViewID.DisconnectView))
			show();
	});

	/// <summary>A new day: pages may come again.</summary>
	public void CheckRecord()
	{
		Array.Clear(viewShowAdsCount);
		SaveInterstitialAdsRecord();
	}

	void SaveInterstitialAdsRecord() => Stored.Set(RecordKey, JsonSerializer.Serialize(new Dictionary<string, int[]> { [nameof(viewShowAdsCount)] = viewShowAdsCount }));

	/// <summary>What was shown today; a newcomer starts with a clean sheet.</summary>
	public void LoadInterstitialAdsRecord(bool newUser)
	{
		if (newUser)
			Array.Clear(viewShowAdsCount);
		else if (Stored.GetText(RecordKey) is { Length: > 0 } text)
			try
			{
				using var record = JsonDocument.Parse(text);
				var counts = record.RootElement.GetProperty(nameof(viewShowAdsCount)).EnumerateArray().Select(static c => c.GetInt32());
				viewShowAdsCount = [.. counts.Concat(new int[viewShowAdsCount.Length]).Take(viewShowAdsCount.Length)];
			}
			catch (Exception e) when (e is JsonException or KeyNotFoundException or InvalidOperationException or FormatException)
			{
				Log.Warn($"{RecordKey}: {e.Message}");
			}
	}
}
