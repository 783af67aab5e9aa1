using System.Collections;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The task page, with tabs for daily tasks, the winning streak and tasks whose reward is golden balls.</summary>
public sealed class Win_TaskView : ViewComponetBase
{
	const string RowTemplate = "UIPrefab/Views/TaskReward/VC_TaskItem";
	const string TaskTab = "taskView", ChallengeTab = "ChallengeViewRoot", GoldenBallTab = "GoldenBallView";

	const float GuideDelay = 0.2f, TabWidth = 345;

	readonly List<string> panelNames = [];
	readonly List<VC_TaskItem> taskItems = [];
	readonly Dictionary<int, Routine> countdowns = [];

	/// <summary>The daily tasks in a fixed order, so that they don't move when the player collects a reward.</summary>
	DailyTaskType[] taskOrder = [];
	TabPageController tabs = null!;

	static DailyTaskManager Tasks => DailyTaskManager.Instance;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		panelNames.Clear();
		taskOrder = [];
		countdowns.Clear();
		tabs = TabPageController.Init(Node);
		tabs.SetCaption(TextManager.Instance["TXT_DailyTaskTitle"]);
		AddTab(TaskTab, "UI/Tab/tab_block_DailyTask", Texts.DailyTasks, hasTimer: true);
		if (ActivityManager.Instance.enableWinningStreak)
			AddTab(ChallengeTab, "UI/Tab/tab_block_Streak", "TXT_StreakChallenge_Title", hasTimer: false);
		AddTab(GoldenBallTab, "UI/TargetReward/task_blcok_turntable", Texts.GoldenBallTasks, hasTimer: false);
		// If the server has disabled the winning streak, its tab is missing, so open the first tab instead.
		var requestedTab = paras.Get<int>(0);
		tabs.TaptabButton(requestedTab == 1 ? Math.Max(0, panelNames.IndexOf(ChallengeTab)) : requestedTab);

		ViewStartCourtine(FillRows());
		OnStateChanged();
		ShowGuide();
	}

	void AddTab(string panelName, string icon, string captionId, bool hasTimer)
	{
		panelNames.Add(panelName);
		var tab = tabs.AddTabButton(icon, TextManager.Instance[captionId], () => ShowPanel(panelName), hasTimer);
		tab.Node.Rect!.Width = TabWidth;
		if (hasTimer)
			tab.SetTimerText("00:00:00");
	}

	void ShowPanel(string panelName)
	{
		tabs.CanRefreshAssert = true;
		foreach (var name in panelNames)
			if (Node.FindChildRecursive(name) is { } panel)
				panel.Active = name == panelName;
		if (panelName == GoldenBallTab)
			Node.GetBelow<Win_TaskReward>()?.StartGuide();
	}

	// Daily tasks

	IEnumerator FillRows()
	{
		taskItems.Clear();
		yield return null;
		if (Node.FindChildRecursive("TaskContent") is not { } list)
			yield break;
		foreach (var _ in Tasks.configs?.Configs ?? [])
			if (ViewManager.Instance.AddVCInCurrentView<VC_TaskItem>(RowTemplate, list) is { } item)
				taskItems.Add(item);
		Refresh();
	}

	/// <summary>Returns whether the player has unlocked the features that they need for a task.</summary>
	static bool IsOpen(DailyTaskRecord record) => record.Type switch
	{
		DailyTaskType.DailyTaskPve => PVEManager.EnablePVE && !PVEManager.Instance.IsPVElocked(),
		// Golden ball tasks earn spins of the lucky wheel before it's unlocked.
		DailyTaskType.DailyTaskLottery => DataCenter.Instance.UnlockedMaxStaNum > 1 || record.CompleteProgress > 0,
		_ => true,
	};

	/// <summary>Sorts the daily tasks, so that those with a reward to collect come first.</summary>
	static DailyTaskType[] SortTasks(IEnumerable<DailyTaskRecord> records) =>
	[
		.. records.OrderBy(static r => r.CollectProgress >= (Tasks.GetConfig(r.Type)?.CompleteCounts.LastOrDefault() ?? 0))
			.ThenBy(static r => !Tasks.IsReady(r)).ThenBy(static r => r.Type == DailyTaskType.DailyTaskAds)
			.ThenByDescending(Tasks.StepProgress).ThenBy(static r => r.Type).Select(static r => r.Type),
	];

	void Refresh()
	{
		if (Tasks.records is not { } today)
			return;
		var open = today.Records.Where(IsOpen).ToDictionary(static r => r.Type);
		if (!open.Keys.ToHashSet().SetEquals(taskOrder))
			taskOrder = SortTasks(open.Values);
		for (var i = 0; i < taskItems.Count; i++)
			taskItems[i].Node.Active = i < taskOrder.Length;
		foreach (var (item, type) in taskItems.Zip(taskOrder))
			if (Tasks.GetConfig(type) is { } config)
			{
				item.SetTaskInfo(config);
				item.UpdateTaskState(open[type]);
				item.SetLarge(type == taskOrder[0]);
			}
		CountDown(TaskTab, today.RefreshTime);
	}

	void UpdateBadges()
	{
		for (var i = 0; i < panelNames.Count; i++)
			tabs.GetRedDot(i).Active = panelNames[i] switch
			{
				TaskTab => Tasks.ShowDailyTaskTip(),
				ChallengeTab => WinningStreak.HasRewardChoice(),
				_ => Win_TaskReward.HasPrize,
			};
	}

	/// <param name="end">The end of the countdown, in seconds since 1970 (UTC)</param>
	void CountDown(string panelName, ulong end)
	{
		var index = panelNames.IndexOf(panelName);
		if (tabs.GetTabButtonWithIndex(index) is not { } tab)
			return;
		countdowns.GetValueOrDefault(index)?.Stop();
		countdowns[index] = ViewStartCourtine(Tick());

		IEnumerator Tick()
		{
			for (long left; (left = (long)end - TimeHelper.utcNow) >= 0;)
			{
				tab.SetTimerText(TimeHelper.CountDown(left));
				yield return Wait.Seconds(1);
			}
		}
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		switch (message)
		{
			case DailyTaskRecordMsg or CompleteDailyTaskMsg:
				Refresh();
				break;
			case CollectDailyTaskRewardMsg collected:
				Refresh();
				foreach (var item in taskItems)
					item.PlayRefreshAnimal(collected.Type);
				break;
			case ClientInnerMsg { Opcode: OPCODE_GAME.MsgPlayCloseAni }:
				ShowGuide();
				break;
		}
	}

	public override void OnStateChanged()
	{
		UpdateBadges();
		// If the player has ended their winning streak, show the time until they can start a new one.
		if (tabs.GetTabButtonWithIndex(panelNames.IndexOf(ChallengeTab)) is not { } streak)
			return;
		streak.ShowTimer(ActivityManager.Instance.IsStreakComplete);
		CountDown(ChallengeTab, ActivityManager.Instance.winningStreakRecordMsg.RefreshTime);
	}

	// Tutorial

	public void ShowGuide() => ViewStartCourtine(Guide());

	IEnumerator Guide()
	{
		yield return Wait.Seconds(GuideDelay);
		if (Archive.GetGuidLevel() != GuidLevel.TaskGuidPart1)
			yield break;
		switch (Archive.GetTaskGuideStep())
		{
			case 0:
				Archive.SetTaskGuideStep(1);
				Tutorial.ShowTip("TXT_TaskGuide_Matches", PointAtMatchTask, PromptStrip.Place.BesideTabs);
				break;
			default:
				Archive.SetGuidLevel(GuidLevel.WinningStreakReturn);
				// If the server has disabled the winning streak, its tab is missing, so don't explain it.
				if (tabs.GetTabButtonWithIndex(panelNames.IndexOf(ChallengeTab)) is { } tab)
					Tutorial.ShowTip(Texts.YourWinningStreak,
						() => Tutorial.Hint(tab.Node, direction: FingerGuide.MyDirection.down), PromptStrip.Place.BesideTabs);
				break;
		}
	}

	void PointAtMatchTask()
	{
		var task = taskItems.Find(static i => i.taskType == DailyTaskType.DailyTaskTour);
		Tutorial.Hint(task?.Node.FindChildRecursive("CompleteButton"), direction: FingerGuide.MyDirection.down);
	}
}
