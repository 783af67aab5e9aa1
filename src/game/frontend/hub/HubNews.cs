using System.Collections;
using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Shows news and lessons in the hub, one between two matches. They wait until the player has pressed nothing for a while.
/// </summary>
public sealed class HubNews : HubPart
{
	/// <summary>Seconds in which a window zooms away, and the next one that it leads to may open.</summary>
	internal const float Pause = 0.4f;

	/// <summary>Seconds without a press after which he seems to have nothing else in mind.</summary>
	const float IdleTime = 2;

	/// <summary>
	/// The steps of a visit to the hub, most important first. Each one opens its window or does nothing. Only one of them may interrupt
	/// the player between two matches; the others are tried again on later visits, so their news must still be there.
	/// </summary>
	Action[] News =>
	[
		TryShowWeeklyLeagueRewardWindow,
		ShowClubLeft,
		ShowClubResult,
		TryShowStadiumUpgradeWindow,
		TryShowDailyLoginReward,
		ShowGuide,
		TryShowGrading,
		TryShowDailyLeagueReward,
		TryShowNewJerseyWindow,
		TryShowNumberExpiredTip,
		TryShowCostumeDue,
		TryShowWinningStreak,
		.. HasJustLost || HasJustLeftCareer || HasJustChosenMatch ? [] : Offers,
	];

	/// <summary>He comes from the choice of a match, and is about to play it.</summary>
	static bool HasJustChosenMatch => ViewManager.Instance.PreViewId is ViewID.GameSelectView or ViewID.StadiumsView;

	/// <summary>He has just left a level, and wants to go somewhere.</summary>
	static bool HasJustLeftCareer => ViewManager.Instance.PreViewId == ViewID.PveBackView;

	static bool HasJustLost => !Game.Instance.WinGame && ViewManager.Instance.PreViewId.StartsWith("GameCore/", StringComparison.Ordinal);

	Action[] Offers => [TryShowActivityWindow, TryShowIapPack];

	readonly List<Action> popupActions = [];
	bool newsBegun;
	Routine? showing;

	/// <summary>Whether this visit has already brought a window.</summary>
	bool hasShownWindow;

	/// <summary>Seconds for which he has stood here, and how many it takes. After a piece of news the next one may follow at once.</summary>
	float idleTime, requiredIdleTime = IdleTime;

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
		var window = ViewManager.Instance.windowsCount > 0 || MessageBox.IsOpen;
		var presses = Pointer.Phase != PointerPhase.None || Keys.Pressed.Count > 0;
		if (presses && !window)
			requiredIdleTime = IdleTime;
		idleTime = presses || window ? 0 : idleTime + Clock.Delta;
		if (Hub.isGuiding && idleTime >= IdleTime && Archive.GetGuidLevel() != GuidLevel.MatchGuide)
			ContinueAfterGuide();
	}

	/// <summary>Word and finger are gone, and the player is still here.</summary>
	void ContinueAfterGuide()
	{
		Hub.EndGuide();
		if (newsBegun)
			ShowNextPopupWindow();
		else
			ShowPopWindow();
	}

	public void ShowPopWindow()
	{
		if (Hub.isGuiding || Game.Instance.IsBeginner)
			return;
		newsBegun = true;
		popupActions.AddRange(News.Except(popupActions).ToArray());
		ShowNextPopupWindow();
	}

	/// <summary>Tells at the next quiet moment what has only just happened, before all that can wait.</summary>
	void ShowSoon(Action step)
	{
		popupActions.Remove(step);
		popupActions.Insert(0, step);
		if (newsBegun)
			ShowNextPopupWindow();
	}

	void ShowNextPopupWindow()
	{
		if (!Node.Gone && showing is null or { Done: true })
			showing = StartRoutine(ShowNews());
	}

	/// <summary>Ends with the hub. What a guide interrupts goes on after him.</summary>
	IEnumerator ShowNews()
	{
		while (popupActions.Count > 0 && !Hub.isGuiding)
		{
			// Nothing comes between two friends, or between two who are about to play.
			if (!IsIdle || ChatManager.Instance.HasFriendInvitation || FightToast.Current != null || BlockWindow.Instacne != null)
			{
				yield return null;
				continue;
			}
			// Most steps have nothing to tell.
			while (popupActions.Count > 0 && ViewManager.Instance.windowsCount == 0 && !Hub.isGuiding)
			{
				var step = popupActions[0];
				popupActions.RemoveAt(0);
				// The coach may still finish a lesson that has begun.
				if (!hasShownWindow && (step == ShowGuide || !DataCenter.Instance.WasInterrupted))
					step();
			}
			if (ViewManager.Instance.windowsCount > 0)
				OnWindowShown();
			(idleTime, requiredIdleTime) = (0, Pause);
		}
	}

	void OnWindowShown()
	{
		hasShownWindow = true;
		// A player who hasn't played since the start may only be looking around. Then each visit brings something.
		if (Game.Instance.Session.IsOver)
			DataCenter.Instance.MarkInterrupted();
	}

	void ShowGuide() => GetPart<HubGuide>().ShowNextStep();

	void TryShowGrading()
	{
		if (GradingSystemManager.Instance.canOpen && Partners.Instance.Url("rating") != null)
			GradingView.Open(ShowNextPopupWindow);
	}

	void TryShowDailyLeagueReward()
	{
		if (DataCenter.Instance.LeagueBonusOffered || !DataCenter.Instance.Login.LeagueRewardMax())
			return;
		DataCenter.Instance.MarkLeagueBonusOffered();
		Win_LeagueReward.Open(ShowNextPopupWindow);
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
		if (packs.Count == 0 || !TryCountOffer())
			return;
		Win_ActivityDLG.Open(CoordinateSysExt.RandomGet(packs)!, ShowNextPopupWindow);
	}

	// At most five a day, after the 3rd, 11th, 21st, 31st and 41st match.
	static bool TryCountOffer()
	{
		ReadOnlySpan<int> matches = [3, 11, 21, 31, 41];
		var shown = Archive.GetActivityPackShowCount();
		if (shown >= matches.Length || Archive.GetMatchCountToday() < matches[shown])
			return false;
		Archive.IncreaseActivityPackShowCount();
		return true;
	}

	void TryShowNumberExpiredTip()
	{
		if (!EquipManager.Instance.numberExpired)
			return;
		EquipManager.Instance.ClearNumberExpired();
		Win_Tip.Open(TextManager.Instance["TXT_Special number_Expired"], confirmed: static () => WardrobeNavigation.ToWardrobe(PlayerShowView.NumberPanelID));
	}

	/// <summary>Once for each costume, and no more than one a week.</summary>
	static void TryShowCostumeDue()
	{
		const string LastTip = "LastCostumePassDueTipTime";
		var state = EquipManager.Instance.GetCostumeState(out var costumeId);
		var now = Clock.Utc.UtcTicks;
		if (state == EquipManager.CostumeState.None || Stored.GetInt("Tiped" + costumeId) != 0
			|| now - (long.TryParse(Stored.GetText(LastTip, "0"), out var last) ? last : 0) <= 7 * TimeSpan.TicksPerDay)
			return;
		Stored.Set(LastTip, now.ToString(CultureInfo.InvariantCulture));
		ViewManager.Instance.OpenWindow(WindowID.Win_CosutmePassDueTip);
		Stored.Set("Tiped" + costumeId, 1);
	}

	void TryShowIapPack()
	{
		if (IapPackManager.Instance.HasNewPack(out var type))
			Win_IapPack.Open(type, ShowNextPopupWindow);
	}

	void TryShowWinningStreak()
	{
		if (DailyTaskManager.Instance.CanShowTask() && ActivityManager.Instance.enableWinningStreak)
			Hub.Node.GetBelow<WinningStreak>()?.ShowWinningStreak();
	}

	/// <summary>Half the hub waits for it, so it comes as soon as he stands here.</summary>
	internal void ShowNewStadium()
	{
		requiredIdleTime = Pause;
		ShowSoon(TryShowStadiumUpgradeWindow);
	}

	void TryShowStadiumUpgradeWindow()
	{
		var stadium = DataCenter.Instance.NewStadium;
		if (stadium == 0)
			return;
		var before = DataCenter.Instance.UnlockedMaxStaNum;
		DataCenter.Instance.OpenNewStadium();
		// Who played on at once may have passed one.
		if (before < 2)
		{
			Game.Instance.SendExternalMsg(new OpenStartPack());
			EventLog.LogEvent("UnlockedMaxStaNum2");
		}
		GameSceneManager.Instance.SwitchArtSceneImmediate(GameSceneManager.SceneName.Art01 + stadium - 1);
		Win_StadiumUpdate.Open(before, ShowNextPopupWindow);
	}

	/// <summary>The league speaks once: its piggy bank shows by the mark on its key.</summary>
	void TryShowWeeklyLeagueRewardWindow()
	{
		if (!DataCenter.Instance.Login.TakeLeagueResult())
			return;
		DataCenter.Instance.MarkLeagueBonusOffered();
		Win_WeekLeagueResultView1.Open(ShowNextPopupWindow);
	}

	// The club: how its match went, and why he has lost it.

	static void ShowClubResult()
	{
		if (DataCenter.Instance.Login.TakeClubResult() is { } result)
			Win_ClubResultView.Open(result);
	}

	/// <summary>The player has lost his club, perhaps while he was in a match.</summary>
	static void ShowClubLeft()
	{
		if (DataCenter.Instance.Login.TakeClubFarewell() is { } reason)
			ClubHelper.Hint(reason);
	}

	// The bonus that a film brings: for a while, or with the next win.

	/// <summary>The purse does not change yet, so he is told when it will.</summary>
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
