using Zt4Proto;

namespace ZT4.Client;

// Films that a player asks for, since they pay: an advertisement where there is a network, else one of the game's own.
partial class AdsManager
{
	AdShelf? shelf;

	/// <summary>The game's own film always is.</summary>
	public bool IsRewardedAdReady => shelf?.HasFilm != false;

	/// <summary>The player has asked for a film, and has not come back yet.</summary>
	public bool FilmRuns { get; private set; }

	/// <summary>Once the configuration has told whether there is a network, and the player what he allows.</summary>
	public void StartNetwork()
	{
		if (Partners.Instance.Films is not { } network || shelf != null)
			return;
		shelf = new(network);
		shelf.Start();
	}

	/// <summary>Calls back when the film has been seen to its end; else when it was closed before, or there is none.</summary>
	public void WatchVideo(FilmPlace place, Action seen, Action? failed = null)
	{
		var placementId = GetAdCodeIdByIndex(place.Film);
		Events.FilmChosen(place);
		EventLog.LogEvent("WatchVideo_Click");
		EventLog.LogEvent("video_start", "pos", placementId);
		FilmRuns = true;
		if (shelf == null)
			Win_Video.Open(() => Over(true), () => Over(false));
		else if (!shelf.ShowRewardAd(placementId, Over))
		{
			FilmRuns = false;
			failed?.Invoke();
			TellOfNone();
			return;
		}
		RecordWatchVideo(true);
		AdMilestones.Instance.RecordLimitAdsCountLog(AdMilestones.Films);

		void Over(bool? whole)
		{
			FilmRuns = false;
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
				TellOfNone();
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

	static void TellOfNone()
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
