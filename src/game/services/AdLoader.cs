using Engine;

namespace ZT4.Client;

/// <summary>Loads the next ad of each kind in advance, so that it can be shown without delay.</summary>
public sealed class AdLoader(IAdNetwork network)
{
	/// <summary>Delays before an ad is requested again after an error, in seconds. They grow with each further error.</summary>
	const float FirstRetryDelay = 1, FirstInterstitialRetryDelay = 3, MaxRetryDelay = 20;

	const float RetryDelayGrowth = 1.5f;

	/// <summary>The ad network that provided the latest ad of each kind.</summary>
	readonly Dictionary<AdKind, string> networks = [];

	float retryDelay = FirstRetryDelay, interstitialRetryDelay = FirstInterstitialRetryDelay;
	string interstitialPlacement = "";
	bool isEarned;
	Action<VideoResult>? onVideoEnded;
	Action? onInterstitialShown;

	public bool HasVideo => network.IsReady(AdKind.Rewarded);

	public void Start()
	{
		network.AdEventReceived += OnAdEvent;
		network.Start(Archive.HasUserConsent(), Archive.IsAgeRestrictedUser());
		network.Load(AdKind.Rewarded);
		LoadInterstitial();
	}

	void LoadInterstitial()
	{
		if (network.IsReady(AdKind.Interstitial))
			return;
		EventLog.LogEvent("Interstitial_request");
		network.Load(AdKind.Interstitial);
	}

	/// <summary>Shows a rewarded video.</summary>
	/// <returns>False if no video has been loaded yet. In this case, the callback isn't called</returns>
	public bool ShowRewardAd(string placement, Action<VideoResult> onEnded)
	{
		if (!network.IsReady(AdKind.Rewarded))
		{
			network.Load(AdKind.Rewarded);
			EventLog.LogEvent("RewardedAd_showFailed");
			return false;
		}
		(isEarned, onVideoEnded) = (false, onEnded);
		EventLog.LogEvent("video_show", "tunnel", NetworkOf(AdKind.Rewarded));
		network.Show(AdKind.Rewarded, placement);
		return true;
	}

	/// <summary>Shows a full-screen ad.</summary>
	/// <param name="onShown">Called when the ad appears, or when the ad network fails to show it</param>
	/// <returns>False if no ad has been loaded yet. In this case, the callback isn't called</returns>
	public bool ShowInterstitialAd(string placement, Action onShown)
	{
		interstitialPlacement = placement;
		if (!network.IsReady(AdKind.Interstitial))
		{
			LoadInterstitial();
			EventLog.LogEvent("interstitial_showFailed");
			return false;
		}
		onInterstitialShown = onShown;
		EventLog.LogEvent("Interstitial_show", [new("tunnel", NetworkOf(AdKind.Interstitial)), new("position", placement)]);
		network.Show(AdKind.Interstitial, placement);
		return true;
	}

	string NetworkOf(AdKind kind) => networks.GetValueOrDefault(kind, "");

	void OnAdEvent(AdEvent adEvent)
	{
		if (adEvent.Type == AdEventType.Loaded)
			networks[adEvent.Kind] = adEvent.Network;
		if (adEvent.Type == AdEventType.Paid)
			AdMilestones.Instance.AddRevenue(adEvent);
		else if (adEvent.Kind == AdKind.Rewarded)
			OnVideoEvent(adEvent);
		else
			OnInterstitialEvent(adEvent);
	}

	void OnVideoEvent(AdEvent adEvent)
	{
		switch (adEvent.Type)
		{
			case AdEventType.Loaded:
				retryDelay = FirstRetryDelay;
				EventLog.LogEvent("rewarded_ad_loaded");
				break;
			case AdEventType.NotShown:
				EndVideo(VideoResult.NotShown);
				break;
			case AdEventType.Failed:
				EventLog.LogEvent("rewarded_ad_failed_to_load", "message", adEvent.Reason);
				if (retryDelay < MaxRetryDelay)
					retryDelay *= RetryDelayGrowth;
				Timer.Register(retryDelay, () => network.Load(AdKind.Rewarded));
				break;
			case AdEventType.Shown: EventLog.LogEvent("rewarded_ad_opening"); break;
			case AdEventType.Earned: isEarned = true; break;
			case AdEventType.Closed:
				EventLog.LogEvent("rewarded_ad_closed");
				EndVideo(isEarned ? VideoResult.Completed : VideoResult.ClosedEarly);
				break;
		}
	}

	void EndVideo(VideoResult result)
	{
		var onEnded = onVideoEnded;
		onVideoEnded = null;
		onEnded?.Invoke(result);
		network.Load(AdKind.Rewarded);
	}

	void OnInterstitialEvent(AdEvent adEvent)
	{
		switch (adEvent.Type)
		{
			case AdEventType.NotShown:
				StopWaiting();
				LoadInterstitial();
				break;
			case AdEventType.Failed:
				EventLog.LogEvent("Interstitial_failed_load", "message", adEvent.Reason);
				Timer.Register(interstitialRetryDelay, LoadInterstitial);
				if (interstitialRetryDelay < MaxRetryDelay)
					interstitialRetryDelay *= RetryDelayGrowth;
				break;
			case AdEventType.Shown:
				EventLog.LogEvent("Interstitial_open", "position", interstitialPlacement);
				StopWaiting();
				// Pause the game while the full-screen ad is visible.
				Clock.Scale = 0;
				break;
			case AdEventType.Closed:
				Clock.Scale = 1;
				LoadInterstitial();
				break;
		}
	}

	void StopWaiting()
	{
		var onShown = onInterstitialShown;
		onInterstitialShown = null;
		onShown?.Invoke();
	}
}
