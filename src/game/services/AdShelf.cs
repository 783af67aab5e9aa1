using Engine;

namespace ZT4.Client;

/// <summary>Keeps one advertisement of each kind ready, asks again with growing pauses when none came, and tells what they bring.</summary>
public sealed class AdShelf(IAdNetwork network)
{
	/// <summary>Seconds, and how they grow until they are longer than the last.</summary>
	const float FirstPause = 1, FirstPagePause = 3, Growth = 1.5f, LongestPause = 20;

	/// <summary>Whose advertisement of each kind was fetched last.</summary>
	readonly Dictionary<AdKind, string> owners = [];

	float pause = FirstPause, pagePause = FirstPagePause;
	string position = "";
	bool earned;
	Action<bool?>? filmOver;
	Action? pageShown;

	public bool HasFilm => network.IsReady(AdKind.Rewarded);

	public void Start()
	{
		network.News += Hear;
		network.Start(Archive.HasUserConsent(), Archive.IsAgeRestrictedUser());
		network.Load(AdKind.Rewarded);
		LoadInterstitial();
	}

	void LoadInterstitial()
	{
		if (network.IsReady(AdKind.FullPage))
			return;
		EventLog.LogEvent("Interstitial_request");
		network.Load(AdKind.FullPage);
	}

	/// <param name="over">hears whether the film was seen to its end; null when it was ready and did not come all the same</param>
	/// <returns>False if there is none; the next one is on its way.</returns>
	public bool ShowRewardAd(string place, Action<bool?> over)
	{
		if (!network.IsReady(AdKind.Rewarded))
		{
			network.Load(AdKind.Rewarded);
			EventLog.LogEvent("RewardedAd_showFailed");
			return false;
		}
		(earned, filmOver) = (false, over);
		EventLog.LogEvent("video_show", "tunnel", OwnerOf(AdKind.Rewarded));
		network.Show(AdKind.Rewarded, place);
		return true;
	}

	/// <param name="shown">runs as soon as it covers the screen</param>
	/// <returns>False if there is none; the next one is on its way.</returns>
	public bool ShowInterstitialAd(string place, Action shown)
	{
		position = place;
		if (!network.IsReady(AdKind.FullPage))
		{
			LoadInterstitial();
			EventLog.LogEvent("interstitial_showFailed");
			return false;
		}
		pageShown = shown;
		EventLog.LogEvent("Interstitial_show", [new("tunnel", OwnerOf(AdKind.FullPage)), new("position", place)]);
		network.Show(AdKind.FullPage, place);
		return true;
	}

	string OwnerOf(AdKind kind) => owners.GetValueOrDefault(kind, "");

	void Hear(AdNews news)
	{
		if (news.Deed == AdDeed.Loaded)
			owners[news.Kind] = news.Network;
		if (news.Deed == AdDeed.Paid)
			AdMilestones.Instance.Earn(news);
		else if (news.Kind == AdKind.Rewarded)
			HearOfFilm(news);
		else
			HearOfPage(news);
	}

	void HearOfFilm(AdNews news)
	{
		switch (news.Deed)
		{
			case AdDeed.Loaded:
				pause = FirstPause;
				EventLog.LogEvent("rewarded_ad_loaded");
				break;
			case AdDeed.NotShown:
				EndFilm(null);
				break;
			case AdDeed.Failed:
				EventLog.LogEvent("rewarded_ad_failed_to_load", "message", news.Reason);
				if (pause < LongestPause)
					pause *= Growth;
				Timer.Register(pause, () => network.Load(AdKind.Rewarded));
				break;
			case AdDeed.Shown: EventLog.LogEvent("rewarded_ad_opening"); break;
			case AdDeed.Earned: earned = true; break;
			case AdDeed.Closed:
				EventLog.LogEvent("rewarded_ad_closed");
				EndFilm(earned);
				break;
		}
	}

	void EndFilm(bool? whole)
	{
		var over = filmOver;
		filmOver = null;
		over?.Invoke(whole);
		network.Load(AdKind.Rewarded);
	}

	void HearOfPage(AdNews news)
	{
		switch (news.Deed)
		{
			case AdDeed.NotShown:
				EndBlock();
				LoadInterstitial();
				break;
			case AdDeed.Failed:
				EventLog.LogEvent("Interstitial_failed_load", "message", news.Reason);
				Timer.Register(pagePause, LoadInterstitial);
				if (pagePause < LongestPause)
					pagePause *= Growth;
				break;
			case AdDeed.Shown:
				EventLog.LogEvent("Interstitial_open", "position", position);
				EndBlock();
				// It comes unasked: what it covers waits for the player.
				Clock.Scale = 0;
				break;
			case AdDeed.Closed:
				Clock.Scale = 1;
				LoadInterstitial();
				break;
		}
	}

	void EndBlock()
	{
		var shown = pageShown;
		pageShown = null;
		shown?.Invoke();
	}
}
