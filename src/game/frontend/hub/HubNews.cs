using System.Collections;
using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows news and tutorial hints in the hub when the player is idle.</summary>
public sealed class HubNews : HubPart
{
	/// <summary>How long the hub waits after a window has closed before it shows the next news or tutorial hint, in seconds.</summary>
	internal const float PauseAfterWindow = 0.4f;

	/// <summary>How long the player must be idle before news can appear, in seconds.</summary>
	const float IdleTime = 2;

	/// <summary>
	/// The methods that show news in the hub, starting with the most important news. Each method opens a window, or does nothing if there
	/// is no news.
	/// </summary>
	Action[] NewsActions =>
	[
		TryShowLostStreak,
		TryShowWeeklyLeagueRewardWindow,
		ShowClubLeft,
		ShowClubResult,
		TryShowStadiumUpgradeWindow,
		TryShowDailyLoginReward,
		TryExplainLeagueBonus,
		ShowGuide,
		TryShowGrading,
		TryShowDailyLeagueReward,
		TryShowNewJerseyWindow,
		TryShowNumberExpiredTip,
		TryShowExpiredCostume,
		TryShowWinningStreak,
		.. HasJustLost || HasJustLeftCareer || HasJustChosenMatch ? [] : OfferActions,
	];

	/// <summary>Whether the player has just returned from selecting a game mode or a stadium.</summary>
	static bool HasJustChosenMatch => ViewManager.Instance.PreViewId is ViewID.GameSelectView or ViewID.StadiumsView;

	static bool HasJustLeftCareer => ViewManager.Instance.PreViewId == ViewID.PveBackView;

	static bool HasJustLost => !Game.Instance.WinGame && ViewManager.Instance.PreViewId.StartsWith("GameCore/", StringComparison.Ordinal);

	Action[] OfferActions => [TryShowActivityWindow, TryShowIapPack];

	readonly List<Action> popupActions = [];
	bool hasStartedNews;
	Routine? newsRoutine;

	/// <summary>Whether a window with news has already appeared during this visit to the hub.</summary>
	bool hasShownWindow;

	/// <summary>Whether the player has seen today's login reward on the event page, where they can't collect it.</summary>
	bool hasSeenLoginCalendar;

	/// <summary>How long the player has been idle, in seconds.</summary>
	float idleTime;

	float requiredIdleTime = IdleTime;

	internal bool IsIdle => idleTime >= requiredIdleTime;

	public override void ReciveMessage(IMessage message)
	{
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgOpenWeekResult1: ShowSoon(TryShowWeeklyLeagueRewardWindow); break;
			case OPCODE_GAME.MsgExitClubView or OPCODE_GAME.MsgDissolveClub when IsCurrent: ShowSoon(ShowClubLeft); break;
			case OPCODE_GAME.OpClubMatchSettled: ShowSoon(ShowClubResult); break;
			case OPCODE_GAME.OpStartAdsAddition: ShowBonus((StartAdsAddition)message); break;
		}
	}

	public override void OnRenderUpdate()
	{
		var isWindowOpen = ViewManager.Instance.windowsCount > 0 || MessageBox.IsOpen;
		var hasInput = Pointer.Phase != PointerPhase.None || Keys.Pressed.Count > 0;
		if (hasInput && !isWindowOpen)
			requiredIdleTime = IdleTime;
		idleTime = hasInput || isWindowOpen ? 0 : idleTime + Clock.Delta;
		if (Hub.isGuiding && idleTime >= IdleTime && Archive.GetGuidLevel() != GuidLevel.MatchGuide)
			ContinueAfterGuide();
	}

	/// <summary>
	/// Ends a tutorial hint that the player has ignored, then opens the windows with news that couldn't appear during the hint.
	/// </summary>
	void ContinueAfterGuide()
	{
		Hub.EndGuide();
		if (hasStartedNews)
			ShowNextPopupWindow();
		else
			ShowPopWindow();
	}

	public void ShowPopWindow()
	{
		if (Hub.isGuiding || Game.Instance.IsBeginner)
			return;
		hasStartedNews = true;
		popupActions.AddRange(NewsActions.Except(popupActions).ToArray());
		ShowNextPopupWindow();
	}

	/// <summary>Shows a piece of news before all others, as soon as the player is idle.</summary>
	void ShowSoon(Action popupAction)
	{
		popupActions.Remove(popupAction);
		popupActions.Insert(0, popupAction);
		if (hasStartedNews)
			ShowNextPopupWindow();
	}

	void ShowNextPopupWindow()
	{
		if (!Node.Gone && newsRoutine is null or { Done: true })
			newsRoutine = StartRoutine(ShowNews());
	}

	/// <summary>
	/// Shows the most important news as soon as the player is idle. Only one window with news appears during each visit to the hub, except
	/// for news that can't wait.
	/// </summary>
	IEnumerator ShowNews()
	{
		while (popupActions.Count > 0 && !Hub.isGuiding)
		{
			// Don't show any news while the player is busy or has an invitation to a match.
			if (!IsIdle || ChatManager.Instance.HasFriendInvitation || FightToast.Current != null || BlockWindow.Instacne != null)
			{
				yield return null;
				continue;
			}
			// Check for rewards, special offers and other news, one after the other, until a window opens.
			while (popupActions.Count > 0 && ViewManager.Instance.windowsCount == 0 && !Hub.isGuiding)
			{
				var popupAction = popupActions[0];
				popupActions.RemoveAt(0);
				// If the player has already seen news since the last match, only show tutorial hints and what can't wait any longer.
				if (CannotWait(popupAction) || !hasShownWindow && (popupAction == ShowGuide || !DataCenter.Instance.WasInterrupted))
					popupAction();
			}
			if (ViewManager.Instance.windowsCount > 0)
				OnWindowShown();
			(idleTime, requiredIdleTime) = (0, PauseAfterWindow);
		}
	}

	/// <summary>
	/// Whether a piece of news can't wait: the next match ends the offer to restore a winning streak, and takes place in the new stadium.
	/// The login reward can't wait if the player has just seen it in the calendar.
	/// </summary>
	bool CannotWait(Action popupAction) =>
		popupAction == TryShowLostStreak || popupAction == TryShowStadiumUpgradeWindow
			|| popupAction == TryShowDailyLoginReward && hasSeenLoginCalendar;

	void OnWindowShown()
	{
		hasShownWindow = true;
		// After a match, show only one window with news until the next match.
		if (Game.Instance.Session.IsOver)
			DataCenter.Instance.MarkInterrupted();
	}

	void ShowGuide() => GetPart<HubGuide>().ShowNextStep();

	void TryShowGrading()
	{
		if (GradingSystemManager.Instance.canOpen && Partners.Instance.Url("rating") != null)
			GradingView.Open(ShowNextPopupWindow);
	}

	/// <summary>
	/// Shows the first league bonus before the next tutorial hint. Otherwise, players with few matches a day would only learn about it
	/// after more than a week.
	/// </summary>
	void TryExplainLeagueBonus()
	{
		if (Archive.GetLeagueReward() == 0)
			TryShowDailyLeagueReward();
	}

	void TryShowDailyLeagueReward()
	{
		if (DataCenter.Instance.LeagueBonusOffered || !DataCenter.Instance.Login.LeagueRewardMax())
			return;
		DataCenter.Instance.MarkLeagueBonusOffered();
		Win_LeagueReward.Open(ShowNextPopupWindow);
	}

	/// <summary>Lets the player collect today's login reward after they have seen it on the event page.</summary>
	internal void ShowLoginReward()
	{
		hasSeenLoginCalendar = true;
		requiredIdleTime = PauseAfterWindow;
		ShowSoon(TryShowDailyLoginReward);
	}

	void TryShowDailyLoginReward()
	{
		if (DataCenter.Instance is { UnlockedMaxStaNum: >= 2, Login.isShowLoginReward: true })
			Win_DailyLogin.Open(ShowNextPopupWindow);
	}

	void TryShowNewJerseyWindow()
	{
		if (EquipManager.Instance.NewUnlockedJerseyForShow is { } jerseys)
			Win_GetJersey.Open(jerseys, ShowNextPopupWindow);
	}

	void TryShowActivityWindow()
	{
		var packs = DataCenter.Instance.UnlockedMaxStaNum > 1 ? StoreManager.Instance.GetActivityPacks() : [];
		if (packs.Count == 0 || !CountOfferIfDue())
			return;
		Win_ActivityDLG.Open(CoordinateSysExt.RandomGet(packs)!, ShowNextPopupWindow);
	}

	// Show at most five special offers a day, after the 3rd, 11th, 21st, 31st and 41st match.
	static bool CountOfferIfDue()
	{
		ReadOnlySpan<int> dueAfterMatches = [3, 11, 21, 31, 41];
		var shown = Archive.GetActivityPackShowCount();
		if (shown >= dueAfterMatches.Length || Archive.GetMatchCountToday() < dueAfterMatches[shown])
			return false;
		Archive.IncreaseActivityPackShowCount();
		return true;
	}

	void TryShowNumberExpiredTip()
	{
		if (!EquipManager.Instance.numberExpired)
			return;
		EquipManager.Instance.ClearNumberExpired();
		Win_Tip.Open(TextManager.Instance["TXT_Special number_Expired"],
			onConfirmed: static () => WardrobeNavigation.ToWardrobe(PlayerShowView.NumberPanelID));
	}

	/// <summary>Reminds the player to renew an expired costume, once per costume and at most once a week.</summary>
	static void TryShowExpiredCostume()
	{
		const string LastTip = "LastCostumePassDueTipTime";
		var state = EquipManager.Instance.GetCostumeState(out var costumeId);
		var now = Clock.Utc.UtcTicks;
		if (state == EquipManager.CostumeState.None || SavedSettings.GetInt("Tiped" + costumeId) != 0
			|| now - (long.TryParse(SavedSettings.GetText(LastTip, "0"), out var last) ? last : 0) <= 7 * TimeSpan.TicksPerDay)
			return;
		SavedSettings.Set(LastTip, now.ToString(CultureInfo.InvariantCulture));
		ViewManager.Instance.OpenWindow(WindowID.Win_CosutmePassDueTip);
		SavedSettings.Set("Tiped" + costumeId, 1);
	}

	void TryShowIapPack()
	{
		if (IapPackManager.Instance.HasNewPack(out var type))
			Win_IapPack.Open(type, ShowNextPopupWindow);
	}

	/// <summary>Offers to restore a winning streak that the player has just lost. The next match ends this offer.</summary>
	void TryShowLostStreak()
	{
		if (ActivityManager.Instance.winningStreakRecordMsg.Lose)
			TryShowWinningStreak();
	}

	void TryShowWinningStreak()
	{
		if (DailyTaskManager.Instance.CanShowTask() && ActivityManager.Instance.enableWinningStreak)
			Hub.Node.GetBelow<WinningStreak>()?.ShowWinningStreak();
	}

	/// <summary>Announces a newly unlocked stadium as soon as the player is in the hub.</summary>
	internal void ShowNewStadium()
	{
		requiredIdleTime = PauseAfterWindow;
		ShowSoon(TryShowStadiumUpgradeWindow);
	}

	void TryShowStadiumUpgradeWindow() => TryAnnounceStadium(ShowNextPopupWindow);

	/// <summary>Celebrates a new stadium and selects it for the next match. Returns false if there is no new stadium.</summary>
	/// <param name="onClosed">Called when the window has closed</param>
	internal bool TryAnnounceStadium(Action? onClosed = null)
	{
		var data = DataCenter.Instance;
		if (!data.HasNewStadium)
			return false;
		// The player may have unlocked several stadiums at once.
		var previousStadium = data.AnnouncedStadium;
		if (previousStadium < 2)
			EventLog.LogEvent("UnlockedMaxStaNum2");
		if (!HubMatch.IsCareerSelected)
			GameSceneManager.Instance.SwitchArtSceneImmediate(GameSceneManager.SceneName.Art01 + data.UnlockedMaxStaNum - 1);
		Win_StadiumUpdate.Open(previousStadium, () =>
		{
			// If the connection has broken, announce the stadium again later.
			if (Connection.Instance.IsConnected)
				data.MarkStadiumAnnounced();
			onClosed?.Invoke();
		});
		OnWindowShown();
		return true;
	}

	/// <summary>Shows the player's result of the league week.</summary>
	void TryShowWeeklyLeagueRewardWindow()
	{
		if (!DataCenter.Instance.Login.TakeLeagueResult())
			return;
		// The player is about to see their league result, so don't show the league bonus in another window. The badge on the league button
		// already points to the bonus.
		DataCenter.Instance.MarkLeagueBonusOffered();
		Win_WeekLeagueResultView1.Open(ShowNextPopupWindow);
	}

	// Club news

	static void ShowClubResult()
	{
		if (DataCenter.Instance.Login.TakeClubResult() is { } result)
			Win_ClubResultView.Open(result);
	}

	/// <summary>Tells the player why they are no longer in their club.</summary>
	static void ShowClubLeft()
	{
		if (DataCenter.Instance.Login.TakeClubLeaveReason() is { } reason)
			ClubHelper.Hint(reason);
	}

	// Bonuses for watching a video

	/// <summary>Shows the bonus that the player has received for watching a video, and how long it lasts.</summary>
	static void ShowBonus(StartAdsAddition bonus)
	{
		ViewManager.Instance.CloseCircleLoadingWindow();
		if (ActivityManager.Instance.GetRandomAdsItem(bonus.Id) is not { } item)
			return;
		var text = Win_RandomAds.Describe(item);
		text = bonus.Id == ActivityManager.AttributesBonusId
			? $"{text}\n{TextManager.Instance.Fill(Texts.TimeLeft, TimeHelper.FormatWait(TimeSpan.FromSeconds(bonus.EndTime - TimeHelper.utcNow)))}"
			: TextManager.Instance.Fill("TXT_Bonus_NextWin", text);
		Win_SystemTip.Open(text);
	}
}
