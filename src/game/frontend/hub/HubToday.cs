/*
 * Decides which of the hub's task, event and streak buttons and badges are visible. OnOpen first
 * moves the stored tutorial and unlock flags forward, then shows the groups from the current
 * state. Later messages refresh just the part that they concern. The progress lives in Archive, so
 * a step that is due but can't start yet is picked up by a later opening.
 */
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The hub's buttons for daily tasks, events and the winning streak.</summary>
public sealed class HubToday : HubPart
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetShown("ActivitiesFirstTipImage", Archive.GetFirstOpenActivity());
		this.SetShown("TaskFirstTipImage", Archive.GetFirstOpenTask());
		OnClick("TaskButton", OnTaskButton);
		OnClick("ActivitiesButton", OnActivitiesButton);

		// The stored flag makes this run once. It comes before the task guide below, which may set
		// the tutorial level again.
		if (!Archive.GetCompleteTask() && TaskIsComplete(3))
		{
			Archive.SetCompleteTask(1);
			// If the player has completed a task before the tutorial has explained tasks, skip this part of the tutorial.
			if (Archive.GetGuidLevel() is >= GuidLevel.TaskGuidPart1 and <= GuidLevel.TaskGuidEnd)
				Archive.SetGuidLevel(GuidLevel.None);
		}
		// True from 500 fans. The guide is stored as due instead of being started here, because
		// the player may still be on the way to their first skills; the next block then waits for
		// an opening after that part.
		if (Me.Fans > 499 && !Archive.GetShowTask())
		{
			Archive.SetShowTask(1);
			Archive.SetTaskGuideDue(true);
		}
		if (Archive.GetTaskGuideDue() && !IsGuidedToSkills)
		{
			Archive.SetTaskGuideDue(false);
			Archive.SetGuidLevel(GuidLevel.TaskGuidPart1);
		}
		if (Me.Fans > 999 && !Archive.GetShowActivity())
			Archive.SetShowActivity(1);
		var canShowTasks = DailyTaskManager.Instance.CanShowTask();
		OnStateChanged();
		this.SetShown("TaskGroup", canShowTasks);
		ShowActivities();
		SetWinningStreakVisible();
	}

	public override void ReciveMessage(IMessage message)
	{
		// Server messages are recognised by their type, but client messages share the type
		// ClientInnerMsg and need their operation code as well.
		switch (message)
		{
			case ClientInnerMsg when message.OpCode() == OPCODE_GAME.MsgReturnMain: UpdateStreakTexts(); break;
			case LoadStadiumsMsg:
			case ClientInnerMsg when message.OpCode() == OPCODE_GAME.MsgStadiumUpdateEnd:
				ShowActivities();
				break;
			case ClientInnerMsg when message.OpCode() == OPCODE_GAME.MsgRedTipUpdate: InitActivityRedTip(); break;
			case WinningStreakRecordMsg or WinningStreakChallengeMsg or WinningStreakFailContinueMsg: UpdateStreakState(); break;
		}
	}

	public override void OnStateChanged()
	{
		InitActivityRedTip();
		UpdateTaskBadge();
	}

	// Tasks and events

	void UpdateTaskBadge() => this.SetShown("TaskTipImage", DailyTaskManager.Instance.CanShowTask()
		&& (DailyTaskManager.Instance.ShowDailyTaskTip() || Win_TaskReward.HasPrize));

	/// <summary>Whether the player is still in the part of the tutorial that leads to their first skills.</summary>
	static bool IsGuidedToSkills => Archive.GetGuidLevel() is GuidLevel.GetDiamond or GuidLevel.GotoBuyChest or GuidLevel.SelectTourMatch
		or GuidLevel.ShowLeagueGroupGuid or GuidLevel.FirsMatch or GuidLevel.ShowCartas or GuidLevel.RecieveCartasSkill or GuidLevel.SelectSkill;

	/// <summary>
	/// Without task info the result of Any is null, and the comparison with true turns that into
	/// false.
	/// </summary>
	static bool TaskIsComplete(int taskId) =>
		DataCenter.Instance.Login.userTaskInfo?.AllTask.Any(t => t.TaskId == taskId && DataCenter.Instance.Login.IsComplete(t)) == true;

	void OnTaskButton()
	{
		// OnOpen reads this flag just once per opening, so the hint also has to be hidden by hand.
		Archive.SetFirstOpenTask();
		this.SetShown("TaskFirstTipImage", false);
		ViewManager.Instance.SwitchView(ViewID.Daily_TaskView);
	}

	void OnActivitiesButton()
	{
		Archive.SetFirstOpenActivity();
		this.SetShown("ActivitiesFirstTipImage", false);
		EventLog.LogEvent("events_click");
		Win_ActivitiesGiftBag.Open();
	}

	/// <summary>
	/// With one stadium unlocked the group is hidden; the second one brings it up.
	/// </summary>
	void ShowActivities() => this.SetShown("ActivitiesGroup", DataCenter.Instance.UnlockedMaxStaNum > 1);

	void InitActivityRedTip() => this.SetShown("ActivityNotificationTip",
		LotteryManager.Instance.HasFreeSpin || ActivityManager.Instance.HaveEnergyCanGet() || Tips.Instance.hasNewGambling() || VC_HatDays.CanClaim);

	// Winning streak and league

	void SetWinningStreakVisible()
	{
		// The panel needs tasks and the streak to be available. If PVE is enabled, it also
		// disappears while the career is selected.
		var shown = (!PVEManager.EnablePVE || !HubMatch.IsCareerSelected) && DailyTaskManager.Instance.CanShowTask()
			&& ActivityManager.Instance.enableWinningStreak;
		this.SetShown("WinningStreak", shown);
		// Coming from a result, the progress may have changed with the match. In other cases the
		// streak messages trigger the update.
		if (shown && ViewManager.Instance.PreViewId == ViewID.ResultView)
			UpdateStreakState();
	}

	void UpdateStreakState()
	{
		// Streak messages can arrive while the panel is hidden, so the conditions are checked here
		// again. The choice of career doesn't matter for this update.
		if (DailyTaskManager.Instance.CanShowTask() && ActivityManager.Instance.enableWinningStreak)
			Node.GetBelow<WinningStreak>()?.UpdateProgress();
	}

	// Hide and show the winning-streak panel to update its texts after a language change.
	void UpdateStreakTexts()
	{
		if (Node.FindChildRecursive("WinningStreak") == null)
			return;
		this.SetShown("WinningStreak", false);
		// Visibility is worked out anew instead of simply switched back on, so a panel that was
		// hidden for good reason stays hidden.
		SetWinningStreakVisible();
	}
}
