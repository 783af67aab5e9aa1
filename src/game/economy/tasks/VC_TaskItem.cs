/*
 * Drives one row of the daily task page: its texts, reward steps, progress bar and buttons.
 * Win_TaskView creates the rows and, on a refresh, calls SetTaskInfo, UpdateTaskState and SetLarge
 * in that order; the first stores the config from which the second reads the step counts. The
 * row's buttons either request the reward or lead through GoToTask to the place where the task is
 * done. After a reward is collected, PlayRefreshAnimal lights the row, and GoToTask ignores clicks
 * until the light goes out.
 */
using System.Collections;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A daily task with its progress and its rewards.</summary>
public sealed class VC_TaskItem : ViewComponetBase
{
	const float LightTime = 1, SwitchDelay = 0.5f;

	static readonly Colour completedColour = Colour.Parse("#A9C0D4");

	DailyTaskConfig config = new();

	bool isHighlighted;

	public DailyTaskType taskType => config.Type;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		Node.FindChildRecursive("BgImage")?.Get<UIFlowLight>()?.Disable();
		this.ReplaceText("CompleteText", TextManager.Instance[Texts.GoToTask]);
		this.ReplaceText("GetText", TextManager.Instance[Texts.Claim]);
	}

	// The names of these text ids are misleading. For example, "TXT_DailyTask_VideoDes" is the text for playing matches.
	static (string Icon, string TextId) IconAndText(DailyTaskType type) => type switch
	{
		DailyTaskType.DailyTaskAds => ("icon_AD", "TXT_DailyTask_WinerDes"),
		DailyTaskType.DailyTaskTour => ("icon_Win", "TXT_DailyTask_VideoDes"),
		DailyTaskType.DailyTaskPve => ("icon_PVE", "TXT_DailyTask_BallDes"),
		DailyTaskType.DailyTaskLottery => ("icon_lucky", "TXT_DailyTask_GamblersDes"),
		DailyTaskType.DailyTaskChest => ("icon_box", "TXT_DailyTask_ChestDes"),
		_ => throw new ArgumentOutOfRangeException(nameof(type), type, "This daily task has no icon and text."),
	};

	public void SetTaskInfo(DailyTaskConfig config)
	{
		this.config = config;
		GiftHelper.Show(Node, "taskIcon", "UI/DailyQuest/" + IconAndText(taskType).Icon);
		// The name of the enum member is the key in taskTitle, and the value found there is a text
		// id that is looked up in turn.
		this.ReplaceText("TaskTitleText", TextManager.Instance[DailyTaskManager.Instance.taskTitle[taskType.ToString()]]);
	}

	public void UpdateTaskState(DailyTaskRecord record)
	{
		var steps = config.CompleteCounts;
		// Without steps there is nothing to show, and steps[^1] below would throw on an empty
		// list.
		if (steps.Count == 0)
			return;
		// With steps 1, 3 and 5, a CollectProgress of 3 leaves the task incomplete, and 5
		// completes it.
		var complete = record.CollectProgress >= steps[^1];
		var ready = DailyTaskManager.Instance.IsReady(record);
		ShowSteps(record);
		// A daily task has several steps, each with its own reward. Show the first step with an uncollected reward, or the last step if the
		// player has collected all rewards.
		var shownStep = steps.FirstOrDefault(s => record.CollectProgress < s, steps[^1]);
		this.ReplaceText("ExplanationText", TextManager.Instance.Fill(IconAndText(taskType).TextId, shownStep));
		// The count is capped at the shown step. With steps 1, 3 and 5, CollectProgress 1 and
		// CompleteProgress 4, the shown step is 3 and the text is "3 / 3".
		this.ReplaceText("PrograssText", $"{Math.Min(record.CompleteProgress, shownStep)} / {shownStep}");
		if (Node.Get<Text>("ExplanationText") is { } text)
			text.Colour = complete ? completedColour : Colour.White;

		if (Node.Get<Image>("BgImage") is { } background)
		{
			background.Sprite = ResourceManager.Instance.Load<Sprite>(ready ? "UI/kit/row-own" : "UI/kit/row-alt");
			background.Alpha = complete ? 0.6f : 1;
		}
		this.SetShown("AllComplete", complete);
		this.SetShown("GetButton", ready);
		this.SetShown("CompleteButton", !complete && !ready);
		// The handler reads taskType when it's clicked, so it follows the config if the row is
		// given another task.
		Node.Get<Button>("GetButton")?.SetClick(() => DailyTaskManager.Instance.ReqeustCollectRewards(taskType));
		Node.Get<Button>("CompleteButton")?.SetClick(GoToTask);
	}

	public void SetLarge(bool large)
	{
		// The row must have a Rect and a "taskIcon" child, or this method throws. A missing
		// "ExplanationText" is tolerated.
		Node.Rect!.Height = large ? 186 : 156;
		Node.FindChildRecursive("taskIcon")!.Rect!.Size = new(large ? 132 : 105);
		if (Node.Get<Text>("ExplanationText") is { } text)
			(text.FontSize, text.Node.Rect!.Height) = large ? (42, 57) : (33, 44);
	}

	void ShowSteps(DailyTaskRecord record)
	{
		var steps = config.CompleteCounts;
		if (Node.FindChildRecursive("Steps") is { } stepNodes)
		{
			for (var i = 0; i < steps.Count && i < config.Rewards.Count; i++)
			{
				// Test for collected steps first, because a collected step normally passes the
				// second test too and would look ready again. With steps 1, 3 and 5,
				// CollectProgress 1 and CompleteProgress 3, the states are Collected, Ready and
				// Pending.
				var state = record.CollectProgress >= steps[i] ? RewardStep.State.Collected
					: record.CompleteProgress >= steps[i] ? RewardStep.State.Ready
					: RewardStep.State.Pending;
				UITools.GetItem(stepNodes, i).Get<RewardStep>()?.Show(steps[i], config.Rewards[i], state);
			}
			UITools.HideChild(stepNodes, steps.Count);
		}
		RewardBar.Fill(Node.FindChildRecursive("prograssSlider"), RewardBar.Share(record.CompleteProgress, steps));
	}

	void GoToTask()
	{
		// Ignore accidental clicks after the player has collected the reward, because this button has just replaced the "Claim" button.
		if (isHighlighted)
			return;
		var views = ViewManager.Instance;
		switch (taskType)
		{
			case DailyTaskType.DailyTaskAds: views.SwitchView(ViewID.MainView); break;
			case DailyTaskType.DailyTaskTour:
				// The player has followed the tutorial's advice unprompted. Moving on to step 1
				// makes Win_TaskView.Guide explain the winning streak next time, instead of
				// pointing at this task.
				if (Archive.GetGuidLevel() == GuidLevel.TaskGuidPart1 && Archive.GetTaskGuideStep() == 0)
					Archive.SetTaskGuideStep(1);
				GoToMatch(GAME_TYPE.GAME_QUICK_START);
				break;
			case DailyTaskType.DailyTaskPve:
				if (PVEManager.Instance.IsPVElocked())
					Win_TipBox.Open(TextManager.Instance["TXT_PveLockedTip"]);
				else
					GoToMatch(GAME_TYPE.GAME_PVE);
				break;
			// If the prefab doesn't exist, the guard fails and the default case shows the "coming
			// soon" tip. The chest case below works the same way.
			case DailyTaskType.DailyTaskLottery when Assets.Exists("UIPrefab/Window/" + WindowID.Win_ActivitiesGiftBag):
				Win_ActivitiesGiftBag.Open(closeOther: true);
				break;
			case DailyTaskType.DailyTaskChest when Assets.Exists(ViewManager.ViewIdToViewPrefabPath(ViewID.NewStoreView)):
				views.SwitchView(ViewID.NewStoreView, StorePart.ChestStore);
				break;
			default:
				Win_SystemTip.Open(TextManager.Instance["TXT_Gambling_ComingSoon"]);
				break;
		}
	}

	/// <summary>Opens the hub and selects a game mode.</summary>
	void GoToMatch(GAME_TYPE type)
	{
		// If the mode is already selected, no scene has to be switched, so the menu opens at once.
		if (Game.Instance.CurrSelectGameType == type)
		{
			VC_MainMenu.Open(VC_MainMenu.OpenReason.Play);
			return;
		}
		Game.Instance.CurrSelectGameType = type;
		ViewStartCourtine(OnBack());
	}

	public IEnumerator OnBack()
	{
		// Block further clicks on this row during the delay and the scene switch. The menu opens
		// after both have finished.
		Node.GetOrAdd<CanvasGroup>().Interactable = false;
		yield return Wait.Seconds(SwitchDelay);
		yield return ViewManager.Instance.SwitchToChosenScene();
		VC_MainMenu.Open(VC_MainMenu.OpenReason.Play);
	}

	/// <summary>Highlights the daily task if the player has just collected its reward.</summary>
	public void PlayRefreshAnimal(DailyTaskType type)
	{
		// Win_TaskView calls this on all its rows, so the rows of other tasks must ignore it.
		if (type == taskType && Node.FindChildRecursive("BgImage")?.Get<UIFlowLight>() is { } light)
			ViewStartCourtine(Highlight(light));
	}

	IEnumerator Highlight(UIFlowLight light)
	{
		light.Enable();
		isHighlighted = true;
		yield return Wait.Seconds(LightTime);
		isHighlighted = false;
		light.Disable();
	}
}
