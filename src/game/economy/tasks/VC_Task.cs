using System.Globalization;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// A task with several steps. For each completed step, the player gets experience, and golden balls that they can shoot at prizes.
/// </summary>
public sealed class VC_Task : ViewComponetBase
{
	/// <summary>How many times a new player gets extra experience for completing a step of a task. Must match the server's value.</summary>
	const int FirstSteps = 3;

	/// <summary>
	/// The experience that new players get for completing a step of a task, instead of the usual amount. Must match the server's value.
	/// </summary>
	const int ExperienceOfFirstSteps = 100;

	static readonly string[] icons =
	[
		"icon-target", "icon-ball", "icon-chest-common", "icon-skills", "icon-target", "icon-letter", "icon-league", "icon-friends", "icon-club",
	];

	internal const string ClaimButton = "GetButton";

	Timer? timer;

	/// <summary>The button that collects the task's reward, or opens the page where the player can work on the task.</summary>
	public Node? ActionButton =>
		Node.FindChildRecursive(ClaimButton) is { ActiveInTree: true } claim ? claim : Node.FindChildRecursive("CompleteButton");

	/// <summary>The position of the task, starting at 1.</summary>
	public int index { get; private set; }

	public static int Experience(Tasks stage) =>
		DataCenter.Instance.Login.userTaskInfo?.CompleteTotalCount < FirstSteps ? ExperienceOfFirstSteps : stage.TaskPoint;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.ReplaceText("GetText", TextManager.Instance[Texts.Claim]);
		this.ReplaceText("CompleteText", TextManager.Instance[Texts.GoToTask]);
		this.ReplaceText("RemainTipText", TextManager.Instance[Texts.NewTaskIn]);
		Node.Get<Button>("AdsUpdateButton")?.SetClick(RefreshByVideo);
	}

	/// <summary>Updates the button with which the player watches a video to get a new task.</summary>
	internal static void UpdateVideoButton(Button? button, string text)
	{
		if (button == null)
			return;
		var videosLeft = AdsManager.Instance.GetAdsRemainCount(AdsManager.TaskAdsId);
		button.Interactable = videosLeft > 0;
		foreach (var gray in button.Node.AllBelow<GrayImage>())
			gray.SetGrayEnable(videosLeft == 0);
		if (button.Node.GetBelow<Text>() is { } label)
			label.Value = videosLeft > 0 ? TextManager.Instance[text] : TextManager.Instance.Fill(Texts.LeftToday, videosLeft);
	}

	/// <summary>Shows the current step of a task, or the time until the player gets a new task.</summary>
	public void SetTaskInfo(UserTask task, int taskIndex, bool playAnim, Action<VC_Task, UserTask, Tasks> claim)
	{
		index = taskIndex;
		timer?.Cancel();
		var info = DataCenter.Instance.Login.allTaskInfo?.TaskInfo.ElementAtOrDefault(task.TaskId - 1);
		var isActive = task.RemainTime < 1 && info != null && task.TaskIndex > 0 && task.TaskIndex <= info.Tasks.Count;
		this.SetShown("View1", isActive);
		this.SetShown("View2", !isActive);
		if (!isActive)
		{
			WaitForNewTask();
			return;
		}
		var stage = info!.Tasks[task.TaskIndex - 1];
		ShowTexts(info, task, stage);
		ShowSteps(info, task);
		var complete = task.CompleteTask >= stage.Value;
		this.SetShown(ClaimButton, complete);
		this.SetShown("CompleteButton", !complete);
		this.SetShown("RefreshButton", !complete);
		Node.Get<Button>(ClaimButton)?.SetClick(() => claim(this, task, stage));
		Node.Get<Button>("CompleteButton")?.SetClick(() => GoToTask(info.GuidType));
		var title = Node.Get<Text>("TaskTitleText")?.Value ?? "";
		Node.Get<Button>("RefreshButton")?.SetClick(() =>
		{
			if (DataCenter.Instance.Login.userTaskInfo?.DailyFirst == true)
				Win_Reconfirm1.Open(title, taskIndex);
			else
				Win_Reconfirm2.Open(title, taskIndex);
		});
		if (playAnim && Node.FindChildRecursive("View1") is { } activePanel)
		{
			activePanel.LocalScale = new(0.9f);
			Tween.Scale(activePanel, System.Numerics.Vector3.One, 0.35f).With(Ease.Spring);
		}
	}

	void ShowTexts(TaskInfo info, UserTask task, Tasks stage)
	{
		var (title, detail) = (TextManager.Instance[info.TextTitle], TextManager.Instance[info.TextDetail]);
		var skill = info.SpecialTask == 0
			? ""
			: TextManager.Instance[SkillManager.Instance.GetServerSkill((uint)task.ItemId)?.SkillData?.Name ?? ""].ToString();
		this.ReplaceText("TaskTitleText", string.Format(CultureInfo.CurrentCulture, title, info.SpecialTask == 0 ? stage.Value : skill));
		this.ReplaceText("ExplanationText", string.Format(CultureInfo.CurrentCulture, detail, stage.Value, skill));
		this.ReplaceText("EXPText", $"+{Experience(stage)}");
		this.ReplaceText("PrograssText", $"{Math.Min(task.CompleteTask, stage.Value)} / {stage.Value}");
		GiftHelper.Show(Node, "TaskImage", "UI/kit/" + (icons.ElementAtOrDefault(info.GuidType) ?? icons[0]));
	}

	void ShowSteps(TaskInfo info, UserTask task)
	{
		if (Node.FindChildRecursive("Steps") is not { } stepNodes)
			return;
		for (var i = 0; i < info.Tasks.Count; i++)
		{
			var step = info.Tasks[i];
			var state = i + 1 < task.TaskIndex ? RewardStep.State.Collected
				: task.CompleteTask >= step.Value ? RewardStep.State.Ready
				: RewardStep.State.Pending;
			UITools.GetItem(stepNodes, i).Get<RewardStep>()
				?.Show(step.Value, "UI/kit/icon-golden-ball", step.GoldBall.ToString(CultureInfo.CurrentCulture), state);
		}
		UITools.HideChild(stepNodes, info.Tasks.Count);
		RewardBar.Fill(Node.FindChildRecursive("PrograssSlider"), RewardBar.Share(task.CompleteTask, [.. info.Tasks.Select(t => t.Value)]));
	}

	static void GoToTask(int guideType)
	{
		ViewManager.Instance.SwitchView(ViewID.MainView);
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgShowTaskGuid).Put("GuidType", guideType));
	}

	// Waiting for a new task

	float SecondsLeft => index switch
	{
		1 => DataCenter.Instance.Login.task1RemainTime,
		2 => DataCenter.Instance.Login.task2RemainTime,
		_ => DataCenter.Instance.Login.task3RemainTime,
	};

	void WaitForNewTask()
	{
		UpdateVideoButton(Node.Get<Button>("AdsUpdateButton"), Texts.UpdateNow);
		Events.VideoOffered(VideoPlacement.NewTask);
		ShowTime();
		timer = RegisterTimer(1, () =>
		{
			ShowTime();
			if (SecondsLeft > 0)
				return;
			Game.Instance.SendExternalMsg(new ReloadTaskMsg());
			timer?.Cancel();
		}, isLooped: true);
	}

	void ShowTime() => this.ReplaceText("RemainTimeText", TimeHelper.GetRemainTime((long)SecondsLeft));

	void RefreshByVideo()
	{
		AdsManager.Instance.WatchVideo(VideoPlacement.NewTask, () =>
		{
			Game.Instance.SendExternalMsg(new ChangeTask { ChangedIndex = index, IsFree = true });
			ViewManager.Instance.OpenCircleLoadingWindow();
		});
	}
}
