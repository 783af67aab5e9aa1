using Zt4Proto;

namespace ZT4.Client;

// Films that a player asks for, since they pay: an advertisement where there is a network, else one of the game's own.
partial class AdsManager
{
	AdLoader? loader;

	/// <summary>The game's own film always is.</summary>
	public bool IsRewardedAdReady => loader?.HasVideo != false;

	/// <summary>The player has asked for a film, and has not come back yet.</summary>
	public bool IsVideoPlaying { get; private set; }

	/// <summary>Once the configuration has told whether there is a network, and the player what he allows.</summary>
	public void StartNetwork()
	{
		if (Partners.Instance.Ads is not { } network || loader != null)
			return;
		loader = new(network);
		loader.Start();
	}

	/// <summary>Calls back when the film has been seen to its end; else when it was closed before, or there is none.</summary>
	public void WatchVideo(VideoPlacement place, Action seen, Action? failed = null)
	{
		var placementId = GetAdCodeIdByIndex(place.NetworkIndex);
		Events.VideoChosen(place);
		EventLog.LogEvent("WatchVideo_Click");
		EventLog.LogEvent("video_start", "pos", placementId);
		IsVideoPlaying = true;
		if (loader == null)
			Win_Video.Open(() => Over(true), () => Over(false));
		else if (!loader.ShowRewardAd(placementId, Over))
		{
			IsVideoPlaying = false;
			failed?.Invoke();
			ShowNoVideoTip();
			return;
		}
		RecordWatchVideo(true);
		AdMilestones.Instance.RecordLimitAdsCountLog(AdMilestones.Videos);

		void Over(bool? whole)
		{
			IsVideoPlaying = false;
			var connected = Connection.Instance.IsConnected;
			if (whole == true && connected)
			{
				seen();
				DailyTaskManager.Instance.ReqeustCompleteDailyTask(DailyTaskType.DailyTaskAds);
				EventLog.LogEvent("video_success", "pos", placementId);
			}
			else
				failed?.Invoke();
			RecordWatchVideo(false);
			// A broken link takes the film away: nobody has closed it.
			if (whole == true || !connected)
				return;
			if (whole == null)
			{
				ShowNoVideoTip();
				return;
			}
			EventLog.LogEvent("WatchVideo_ClickShowFailed");
			// Nor has he when a friend's match begins.
			var view = ViewManager.Instance.CurrentViewID;
			MonoHelper.WaitFrame(1, () =>
			{
				if (ViewManager.Instance.CurrentViewID == view)
					Tip(Texts.VideoClosedTooEarly);
			});
		}
	}

	static void ShowNoVideoTip()
	{
		if (Tip(Texts.NoVideoAvailable))
			EventLog.LogEvent("NoWatchVideoTips");
		EventLog.LogEvent("WatchVideo_ClickShowFailed");
	}

	/// <returns>False while another tip stands there.</returns>
	static bool Tip(string id)
	{
		if (ViewManager.Instance.IsWindowOpen(WindowID.Win_SystemTip))
			return false;
		Win_SystemTip.Open(TextManager.Instance[id]);
		return true;
	}

	/// <summary>The player looks at something else, so his silence must not end the connection.</summary>
	public void RecordWatchVideo(bool playing)
	{
		Connection.Instance.ResetTimeoutCheck();
		Connection.Instance.Send(new StartWatchVideo { PlayingVideo = playing });
	}
}
