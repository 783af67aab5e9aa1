using System.Text.Json;
using Base;
using Engine;

namespace ZT4.Client;

// Manages interstitials, which are full-screen ads that appear between two pages of the game.
partial class AdsManager
{
	const string RecordKey = "interstitial_ads_record";

	/// <summary>How long the game waits for a full-screen ad to appear, in milliseconds.</summary>
	const long MaxInterstitialWaitMs = 5000;

	/// <summary>How many full-screen ads were shown today when a window closed, counted separately for each type of window.</summary>
	int[] viewShowAdsCount = new int[(int)InterstitialAdsViewType.Count];

	/// <summary>The rules that decide when the game shows full-screen ads.</summary>
	public InterstitialAdsCfg interstitialAdsCfg { get; private set; } = new(enable: false);

	/// <summary>Whether the player has already seen a rewarded video or a full-screen ad since the last match.</summary>
	bool watchedAdsAfterMatch;

	/// <summary>Whether a full-screen ad should be shown when the hub opens.</summary>
	bool needWatchInterstitialAd;

	int matchesSinceInterstitial;

	/// <summary>
	/// How many times the player has restarted a career task. After a few restarts, the game shows a full-screen ad and starts counting again.
	/// </summary>
	int pveRetryCount;

	void HandleLoadConfig()
	{
		interstitialAdsCfg = new();
		if (ZT4.Application.TryGetConfigValue<object>("interstitial_ads", out var found) && found is Dictionary<string, object> rules)
			interstitialAdsCfg.LoadCfg(rules);
	}

	/// <summary>
	/// Whether this player sees full-screen ads. Players who have paid for something, have few fans or own an unlimited ad ticket never see
	/// them.
	/// </summary>
	public bool CanWatchInterstitialAds() => loader != null && interstitialAdsCfg.enable && !StoreManager.Instance.HaveRecharge
		&& SpecialAdTicketCount(SpecialAdTicketType.InterstitialAds) != -1
		&& !(DataCenter.Instance.MyPlayerMsg?.BasicData?.Fans < interstitialAdsCfg.fansLimit);

	/// <summary>Shows a full-screen ad.</summary>
	public bool WatchInterstitialAds(string position)
	{
		if (loader == null)
			return false;
		EventLog.LogEvent("need_interstitial", "position", position);
		GlobalBlock.Open(MaxInterstitialWaitMs);
		// Suspend the connection timeout before the ad opens, because the client might not receive anything while the ad is visible.
		RecordWatchVideo(true);
		if (!loader.ShowInterstitialAd(position, OnInterstitialOver))
		{
			OnInterstitialOver();
			return false;
		}
		AdMilestones.Instance.RecordLimitAdsCountLog(AdMilestones.Interstitials);
		return true;
	}

	/// <summary>Shows a full-screen ad after every few matches.</summary>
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

	/// <summary>
	/// Forgets whether the player watched a rewarded video after the previous match. Must be called when the result of a new match is shown.
	/// </summary>
	public void OnResultOpened() => watchedAdsAfterMatch = false;

	public void OnVideoWatchedAfterMatch() => watchedAdsAfterMatch = true;

	/// <summary>Decides whether the hub shows a full-screen ad after the window with the match result has closed.</summary>
	public void OnResultClosed() => needWatchInterstitialAd |= CanWatchInterstitialAds() && !watchedAdsAfterMatch;

	public void ShowPendingInterstitial(string position)
	{
		if (needWatchInterstitialAd)
			needWatchInterstitialAd = !WatchInterstitialAds(position);
	}

	public void CountRetry(int level)
	{
		if (level >= interstitialAdsCfg.pveBaseLevelLimit)
			pveRetryCount++;
	}

	/// <summary>Shows a full-screen ad after the player has restarted a few career tasks.</summary>
	public void ShowInterstitialBetweenRetries(string position)
	{
		if (CanWatchInterstitialAds() && pveRetryCount >= interstitialAdsCfg.pveRetryCount && WatchInterstitialAds(position))
			pveRetryCount = 0;
	}

	void OnInterstitialOver()
	{
		ViewManager.Instance.CloseWindow(WindowID.GlobalBlock);
		RecordWatchVideo(false);
	}

	/// <summary>
	/// Shows a full-screen ad, unless the player is exempt from such ads, for example because they have bought something with real money.
	/// </summary>
	public void ShowInterstitialAds(string position)
	{
		if (CanWatchInterstitialAds())
			NextFrame(() => WatchInterstitialAds(position));
	}

	/// <summary>Shows a full-screen ad when a window closes, at most once a day for each type of window.</summary>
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

	/// <summary>Shows an ad in the next frame, unless the player has started to search for a match or was disconnected.</summary>
	static void NextFrame(Action show) => MonoHelper.WaitFrame(1, () =>
	{
		if (ViewManager.Instance.CurrentViewID is not (ViewID.MatchView or ViewID.DisconnectView))
			show();
	});

	/// <summary>Resets the daily limits for full-screen ads.</summary>
	public void CheckRecord()
	{
		Array.Clear(viewShowAdsCount);
		SaveInterstitialAdsRecord();
	}

	void SaveInterstitialAdsRecord() =>
		SavedSettings.Set(RecordKey, JsonSerializer.Serialize(new Dictionary<string, int[]> { [nameof(viewShowAdsCount)] = viewShowAdsCount }));

	/// <summary>Loads how many full-screen ads the player has seen today.</summary>
	public void LoadInterstitialAdsRecord(bool newUser)
	{
		if (newUser)
			Array.Clear(viewShowAdsCount);
		else if (SavedSettings.GetText(RecordKey) is { Length: > 0 } text)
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
