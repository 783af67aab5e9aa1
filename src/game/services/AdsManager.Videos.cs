using Zt4Proto;

namespace ZT4.Client;

// Shows videos for which the player gets a reward. If there is no ad network, the game plays one of its own videos instead.
partial class AdsManager
{
	AdLoader? loader;

	/// <summary>
	/// Whether a rewarded video can be shown. Always true without an ad network, because the game then plays its own videos.
	/// </summary>
	public bool IsRewardedAdReady => loader?.HasVideo != false;

	/// <summary>Whether the player is watching a rewarded video.</summary>
	public bool IsVideoPlaying { get; private set; }

	/// <summary>
	/// Starts the ad network, if the server's configuration defines one. Only call this after the player has answered the privacy questions.
	/// </summary>
	public void StartNetwork()
	{
		if (Partners.Instance.Ads is not { } network || loader != null)
			return;
		loader = new(network);
		loader.Start();
	}

	/// <summary>Shows a rewarded video.</summary>
	/// <param name="onWatched">Called if the player has watched the video to its end</param>
	/// <param name="onFailed">Called if the video was closed early or isn't available, or if the connection was lost</param>
	public void WatchVideo(VideoPlacement placement, Action onWatched, Action? onFailed = null)
	{
		var placementId = GetAdCodeIdByIndex(placement.NetworkIndex);
		Events.VideoChosen(placement);
		EventLog.LogEvent("WatchVideo_Click");
		EventLog.LogEvent("video_start", "pos", placementId);
		IsVideoPlaying = true;
		if (loader == null)
			Win_Video.Open(() => OnEnded(VideoResult.Completed), () => OnEnded(VideoResult.ClosedEarly));
		else if (!loader.ShowRewardAd(placementId, OnEnded))
		{
			IsVideoPlaying = false;
			onFailed?.Invoke();
			ShowNoVideoTip();
			return;
		}
		RecordWatchVideo(true);
		AdMilestones.Instance.RecordLimitAdsCountLog(AdMilestones.Videos);

		void OnEnded(VideoResult result)
		{
			IsVideoPlaying = false;
			var connected = Connection.Instance.IsConnected;
			if (result == VideoResult.Completed && connected)
			{
				onWatched();
				DailyTaskManager.Instance.ReqeustCompleteDailyTask(DailyTaskType.DailyTaskAds);
				EventLog.LogEvent("video_success", "pos", placementId);
			}
			else
				onFailed?.Invoke();
			RecordWatchVideo(false);
			// If the video was closed because the connection was lost, don't tell the player that they closed it too early.
			if (result == VideoResult.Completed || !connected)
				return;
			if (result == VideoResult.NotShown)
			{
				ShowNoVideoTip();
				return;
			}
			EventLog.LogEvent("WatchVideo_ClickShowFailed");
			// Either the player has closed the video too early, or the start of a match with a friend has closed it. A match opens another view in
			// the next frame. If the view hasn't changed by then, tell the player that they closed the video too early.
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

	static bool Tip(string id)
	{
		if (ViewManager.Instance.IsWindowOpen(WindowID.Win_SystemTip))
			return false;
		Win_SystemTip.Open(TextManager.Instance[id]);
		return true;
	}

	/// <summary>
	/// Informs the server that a video starts or ends, because the server only rewards videos that were long enough. Also suspends the
	/// connection timeout.
	/// </summary>
	public void RecordWatchVideo(bool playing)
	{
		Connection.Instance.ResetTimeoutCheck();
		Connection.Instance.Send(new StartWatchVideo { PlayingVideo = playing });
	}
}
