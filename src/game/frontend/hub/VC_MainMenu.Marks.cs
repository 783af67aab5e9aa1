/*
 * Decides which small signs on the hub are lit and what they say. InitMarks makes the first pass
 * over them and starts the looped timer behind TickBubble; after that HearMarks redraws only what
 * an incoming message touches. The bubble lives on two countdowns and the flag isShowTip, and a
 * tap on the hub can wind tipTime back. Finished tasks are judged by Done alone, which feeds both
 * the mark on the folded menu and the guide steps in InitMarks. The checks for a new day stand
 * apart and rely on stored records, not on the state of the menu.
 */
using System.Collections;
using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

// Small signs of what is new: hints in a bubble, red dots, the winning streak; and what a new day resets.
partial class VC_MainMenu
{
	/// <summary>
	/// Counted in ticks of TickBubble: a full round is 15 ticks hidden and 5 shown.
	/// </summary>
	const int BubbleHidden = 15, BubbleShown = 5;
	const string NeverLogged = "2020/01/01 00:00:00";

	/// <summary>Whether the list of keys is open.</summary>
	static bool scrollViewActive = true;

	int tipTime = BubbleHidden, hideTipTime = BubbleShown;
	bool isShowTip;

	void InitMarks()
	{
		Show("ActivitiesFirstTipImage", Archive.GetFirstOpenActivity());
		Show("TaskFirstTipImage", Archive.GetFirstOpenTask());
		Show("RankFirstTipImage", Archive.GetFirstOpenRank());
		Show("ClubFirstTipImage", Archive.GetFirstOpenClub());
		InitAtivityRedTip();
		OnClick("TaskButton", OnTaskButton);
		// A menu short enough to stay open needs no keys that fold it.
		if (Node.TryFind("MenuButtonOpen") != null)
		{
			UpdateMenuButtonState();
			OnClick("MenuButtonOpen", ToggleMenu);
			OnClick("MenuButtonClose", ToggleMenu);
		}

		// Must come before the check of the fans below: this one may clear the guide level and
		// that one may set it, so a player who meets both in one pass ends at TaskGuidPart1.
		if (!Archive.GetCompleteTask() && TaskIsComplete(3))
		{
			Archive.SetCompleteTask(1);
			// A good keeper has done that task in his first match, and still has all the rest to hear.
			if (Archive.GetGuidLevel() is >= GuidLevel.TaskGuidPart1 and <= GuidLevel.TaskGuidEnd)
				Archive.SetGuidLevel(GuidLevel.None);
		}
		if (Me.Fans > 499 && !Archive.GetShowTask())
		{
			Archive.SetShowTask(1);
			Archive.SetGuidLevel(GuidLevel.TaskGuidPart1);
		}
		if (Me.Fans > 999 && !Archive.GetShowActivity())
			Archive.SetShowActivity(1);
		var tasks = DailyTaskManager.Instance.CanShowTask();
		Show("TaskTipImage", tasks && DailyTaskManager.Instance.ShowDailyTaskTip());
		Show("TaskGroup", tasks);
		Show("ActivitiesGroup", DataCenter.Instance.UnlockedMaxStaNum > 1);

		// Without a streak record the end time counts as 0, which no present time is below, so the
		// modal stays hidden.
		Show("StreakModal", ActivityManager.Instance.enableWinningStreak && (ulong)TimeHelper.utcNow < (ActivityManager.Instance.winningStreakRecordMsg?.MedalEndTime ?? 0));
		SetWinningStreakVisible();
		UpdateLeagueRank();
		InitArrow();
		Show("RankTipImage", DataCenter.Instance.LeagueRewardMax());
		setBubbleTipActive(false);
		RegisterTimer(1, TickBubble, isLooped: true);
	}

	void HearMarks(IMessage message)
	{
		switch (message)
		{
			// The managers hear them after the screens.
			case GetHatPack or LoteryAllInfoMsg or DailyEnergyInit: RegisterTimer(0, InitAtivityRedTip); break;
			case WinningStreakChallengeMsg or WinningStreakFailContinueMsg: UpdateStreakState(); break;
		}
	}

	// Bubble

	void TickBubble()
	{
		// From a fresh start ticks 1 to 15 bring tipTime from 15 to 0, and tick 16 shows the
		// bubble. That same tick already takes hideTipTime from 5 to 4, so it hides again on tick
		// 21.
		if (tipTime < 1 && !isShowTip)
		{
			tipTime = BubbleHidden;
			setBubbleTipActive(true);
		}
		else if (hideTipTime < 1 && isShowTip)
		{
			hideTipTime = BubbleShown;
			setBubbleTipActive(false);
		}
		if (isShowTip)
			hideTipTime--;
		else
			tipTime--;
	}

	void setBubbleTipActive(bool active)
	{
		// Set before the node is looked for, so the countdowns keep alternating even where the
		// menu has no bubble.
		isShowTip = active;
		if (Node.Find("Bubllehometip") is not { } bubble)
			return;
		bubble.Active = active;
		if (active && bubble.Get<Text>("TipText") is { } text)
			text.Value = VC_Load.LoadingTip();
	}

	// Tasks and events

	static bool Done(UserTask task) => task is { RemainTime: < 1, TaskIndex: > 0 }
		&& DataCenter.Instance.allTaskInfo?.TaskInfo.ElementAtOrDefault(task.TaskId - 1)?.Tasks.ElementAtOrDefault(task.TaskIndex - 1) is { } stage
		&& task.CompleteTask >= stage.Value;

	/// <summary>
	/// Task and stage numbers start at 1: TaskId 3 with TaskIndex 1 reads TaskInfo[2].Tasks[0]. An
	/// index out of range counts as not done, and a missing task list gives false.
	/// </summary>
	static bool ShouldShowTaskTip() => DataCenter.Instance.userTaskInfo?.AllTask.Any(Done) == true;

	static bool TaskIsComplete(int taskId) => DataCenter.Instance.userTaskInfo?.AllTask.Any(t => t.TaskId == taskId && Done(t)) == true;

	void ToggleMenu()
	{
		// The field is static, so a folded list stays folded when the menu is built anew.
		scrollViewActive = !scrollViewActive;
		UpdateMenuButtonState();
	}

	void UpdateMenuButtonState()
	{
		Show("ScrollView", scrollViewActive);
		// MenuButtonOpen is seen while the list is open and is thus the key that folds it;
		// MenuButtonClose unfolds it.
		Show("MenuButtonOpen", scrollViewActive);
		Show("MenuButtonClose", !scrollViewActive);
		// The folded list hides its own task mark, so the key that remains carries it.
		if (!scrollViewActive && Node.Find("MenuButtonClose")?.Find("TipImage") is { } mark)
			mark.Active = ShouldShowTaskTip() && Archive.GetShowTask();
	}

	void OnTaskButton()
	{
		Archive.SetFirstOpenTask();
		Show("TaskFirstTipImage", false);
		Go(ViewID.Daily_TaskView);
	}

	void InitAtivityRedTip() => Show("ActivityNotificationTip",
		LotteryManager.Instance.FreeGemLotteryCounts > 0 && TimeHelper.Now > LotteryManager.Instance.CountDownTime
		|| ActivityManager.Instance.HaveEnergyCanGet() || Tips.Instance.hasNewGambling() || VC_HatDays.CanClaim);

	// A new day

	IEnumerator StartCheckNextDay()
	{
		yield return null;
		if (!TimeHelper.IsNextDay())
			yield break;
		Archive.ClearActivityPackRecord();
		AdsManager.Instance.CheckRecord();
	}

	static void checkDailyLog()
	{
		const string Key = "lastLogTime", Format = "yyyy/MM/dd HH:mm:ss";
		var now = TimeHelper.LocalTime;
		var last = Stored.GetText(Key, NeverLogged);
		// Only the calendar day counts: a stamp of 23:59 no longer holds at 00:01. A missing or
		// unreadable stamp counts as not logged.
		if (last != NeverLogged && DateTime.TryParseExact(last, Format, CultureInfo.InvariantCulture, DateTimeStyles.None, out var time) && time.Date == now.Date)
			return;
		EventLog.LogEvent("CoinCount", "count", (float)Me.CoinCount);
		EventLog.LogEvent("GemCount", "count", (float)Me.Diamond);
		EventLog.LogEvent("powerups", "count", SkillManager.Instance.GetSkillCount());
		EventLog.LogEvent("Jerseynumbers", "count", EquipManager.Instance.getNumberRecordsCount());
		EventLog.LogEvent("EquipedKeepSkill", "count", SkillManager.Instance.GetEquipedKeepSkillCount());
		EventLog.LogEvent("EquipedShootSkill", "count", SkillManager.Instance.GetEquipedShootSkillCount());
		// Written after the events and in the invariant culture, so that the exact parse above can
		// read it back whatever the language of the device.
		Stored.Set(Key, now.ToString(Format, CultureInfo.InvariantCulture));
	}

	// Winning streak and league

	void SetWinningStreakVisible()
	{
		var shown = (!PVEManager.EnablePVE || !Career) && DailyTaskManager.Instance.CanShowTask() && ActivityManager.Instance.enableWinningStreak;
		Show("WinningStreak", shown);
		// Coming from a match's result the progress is drawn at once; otherwise it waits for a
		// streak message in HearMarks.
		if (shown && ViewManager.Instance.PreViewId == ViewID.ResultView)
			UpdateStreakState();
	}

	void UpdateStreakState()
	{
		if (DailyTaskManager.Instance.CanShowTask() && ActivityManager.Instance.enableWinningStreak)
			Node.GetBelow<WinningStreak>()?.UpdateProgress();
	}

	// Shown again, it speaks the present language.
	void UpdateStreakMutilLangue()
	{
		if (Node.Find("WinningStreak") == null)
			return;
		Show("WinningStreak", false);
		SetWinningStreakVisible();
	}

	/// <summary>
	/// Place 0 means no place yet and leaves the text empty.
	/// </summary>
	void UpdateLeagueRank() => Write("LeagueRankText", DataCenter.Instance.CurrentPlayerRank == 0 ? "" : Fill("TXT_01103", DataCenter.Instance.CurrentPlayerRank, DataCenter.Instance.leagueGroupDataList.Count));

	// On Mondays the places have just been drawn anew.
	void InitArrow()
	{
		var data = DataCenter.Instance;
		// League level 1 is compared on Mondays too. Where both flags are set, up wins over down.
		var compares = Clock.Utc.DayOfWeek != DayOfWeek.Monday || data.currentLeagueLv == 1;
		ShowArrow(!compares ? 0 : data.showUpArrow ? 1 : data.showDownArrow ? 2 : 0);
	}

	/// <param name="way">1 up, 2 down, anything else shows the place</param>
	void ShowArrow(int way)
	{
		var arrow = way is 1 or 2;
		Show("RankingArrow", arrow);
		if (arrow && Node.Get<Image>("RankingArrow") is { } image)
			image.Sprite = ResourceManager.Instance.Load<Sprite>(way == 1 ? "UI/Main/icon_arrowup" : "UI/Main/icon_arrowdown");
		UpdateLeagueRank();
	}
}
