/*
 * Runs the golden ball tab: a list of tasks, an experience bar and the exchange of experience for
 * a spin. OnOpen creates a row for each task, and Refresh fills the rows from the login data. A
 * claimed reward goes through ClaimReward to AnimateReward, which plays the animation before it
 * sends GetTaskReward; the answer opens the target game. RequestSpin asks for a spin, and the
 * experience is deducted when an answer arrives. While flyingIcons has entries, the Back key and
 * refreshes from messages are held off.
 */
using System.Collections;
using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Shows three tasks whose rewards are golden balls and experience. Players can exchange experience for spins of the lucky wheel.
/// </summary>
public sealed class Win_TaskReward : ViewComponetBase
{
	const int MaxTotalEXP = 300;

	const string RowTemplate = "UIPrefab/Window/TaskReward/VC_Task";

	const int FlyingIconCount = 7;

	const float FlightTime = 0.8f, IconDelay = 0.06f, CountTime = 1, BallTime = 0.4f, BannerTime = 1.2f, GuideDelay = 0.2f;

	readonly List<VC_Task> taskList = [];
	readonly List<Node> flyingIcons = [];
	/// <summary>
	/// The position of a task that was just replaced, counted from 1, or 0 for none.
	/// </summary>
	int changedTask;
	/// <summary>
	/// Tells the answer to RequestSpin apart from a PlayerChipInfo message that arrives for another
	/// reason. SpendExperience clears it, so a later PlayerChipInfo doesn't deduct the experience
	/// again.
	/// </summary>
	bool spinRequested;

	/// <summary>Whether the Back key closes the page. It doesn't during the animation for a collected reward.</summary>
	public override bool EscKeyBack => flyingIcons.Count == 0;

	static void SetBusy(bool busy)
	{
		// This disables the whole current view, not just this page, so the tabs don't react
		// either.
		if (ViewManager.Instance.GetCurrentView is { } view)
			view.GetOrAdd<CanvasGroup>().Interactable = !busy;
	}

	static UserTaskInfo? Progress => DataCenter.Instance.Login.userTaskInfo;

	/// <summary>
	/// Whether the player can collect anything on this page: the reward for a task, or a spin of the lucky wheel in exchange for
	/// experience.
	/// </summary>
	public static bool HasPrize =>
		Progress is { } progress && (progress.TotalEXP >= MaxTotalEXP || progress.AllTask.Any(DataCenter.Instance.Login.IsComplete));

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		taskList.Clear();
		this.ReplaceText("TipText", TextManager.Instance[Texts.CollectExperienceToSpin]);
		Node.Get<Button>("RulerButton")?.SetClick(() => ViewManager.Instance.OpenWindow(WindowID.Win_Ruler));
		Node.Get<Button>("GoButton")?.SetClick(RequestSpin);
		if (Node.FindChildRecursive("TaskContent") is { } list)
			foreach (var _ in Progress?.AllTask ?? [])
				if (ViewManager.Instance.AddVCInCurrentView<VC_Task>(RowTemplate, list) is { } task)
					taskList.Add(task);
		Refresh();
	}

	void Refresh()
	{
		if (Progress is not { } progress)
			return;
		// Rows are created in OnOpen but the task list can change later, so stop at the shorter of
		// the two.
		for (var i = 0; i < taskList.Count && i < progress.AllTask.Count; i++)
			taskList[i].SetTaskInfo(progress.AllTask[i], i + 1, changedTask == i + 1, ClaimReward);
		// The replaced task is marked in a single refresh, so forget it now.
		changedTask = 0;
		ShowExperience(progress.TotalEXP);
	}

	/// <summary>
	/// The total is a float because the tween in AnimateReward passes values in between. The text
	/// cuts off decimals and stops at the maximum: 299.7 gives "299 / 300", and 340 gives "300 /
	/// 300".
	/// </summary>
	void ShowExperience(float total)
	{
		this.ReplaceText("EXPSliderText", $"{(int)Math.Min(total, MaxTotalEXP)} / {MaxTotalEXP}");
		RewardBar.Fill(Node.FindChildRecursive("EXPSlider"), total / MaxTotalEXP);
		foreach (var (name, shown) in new[]
		{
			("GoButton", total >= MaxTotalEXP),
			("RulerButton", total < MaxTotalEXP),
			("TipText", total < MaxTotalEXP),
		})
			if (Node.FindChildRecursive(name) is { } node)
				node.Active = shown;
		if (Node.Get<Image>("TurnTableBG") is { } wheel)
			wheel.Alpha = total >= MaxTotalEXP ? 1 : 0.5f;
	}

	// Asks the server to exchange the player's experience for a spin of the lucky wheel.
	void RequestSpin()
	{
		spinRequested = true;
		Game.Instance.SendExternalMsg(new ZhuanPanReward());
		Game.Instance.SendExternalMsg(new LotteryGetFreeTimes());
	}

	void SpendExperience()
	{
		spinRequested = false;
		// Experience above the price is kept: 340 becomes 40, while 300 or less becomes 0.
		if (Progress is { } progress)
			progress.TotalEXP = progress.TotalEXP > MaxTotalEXP ? progress.TotalEXP - MaxTotalEXP : 0;
		ShowExperience(Progress?.TotalEXP ?? 0);
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		switch (message)
		{
			case ChangeTask change:
				// Remember the position until the next Refresh, which marks the row. A failed
				// change marks none.
				changedTask = change.Success ? change.ChangedIndex : 0;
				ViewManager.Instance.CloseCircleLoadingWindow();
				break;
			// During the animation, a refresh would overwrite the bar while the tween is counting
			// it up.
			case UserTaskInfo or AdsResetTime when flyingIcons.Count == 0:
				Refresh();
				break;
			case GetTaskReward balls:
				// If the message doesn't contain the number of golden balls, keep the current one.
				if (balls.GoldCount > 0)
					DataCenter.Instance.SetBallCount(balls.GoldCount);
				if (Assets.Exists(ViewManager.ViewIdToViewPrefabPath(ViewID.GameRewardView)))
					ViewManager.Instance.SwitchView(ViewID.GameRewardView);
				break;
			case PlayerChipInfo { OtherFreeTimes: > 0 } when spinRequested:
				SpendExperience();
				Win_ActivitiesGiftBag.Open(closeOther: true);
				break;
			case ZhuanPanReward { Content: { } chest }:
				SpendExperience();
				ReceiveRewardHandler.OpenChests([chest], static () => { });
				break;
		}
	}


	void ClaimReward(VC_Task slot, UserTask task, Tasks stage) => ViewStartCourtine(AnimateReward(slot, task, stage));

	IEnumerator AnimateReward(VC_Task slot, UserTask task, Tasks stage)
	{
		SetBusy(true);
		FingerGuide.CloseBlock();
		// If an image is missing, the icons start at the row itself or end at the page itself.
		var (from, to) = (slot.Node.FindChildRecursive("TaskImage") ?? slot.Node, Node.FindChildRecursive("EXPImage") ?? Node);
		// Icons start 0.06 seconds apart and fly for 0.8, so they overlap. The last one lands
		// after about 1.16 seconds, before the count ends at about 1.42.
		for (var i = 0; i < FlyingIconCount; i++)
		{
			FlyIcon("UI/kit/icon-exp", from.Position, to.Position);
			yield return Wait.Seconds(IconDelay);
		}
		// The tween changes just the display; the stored total stays as it is.
		var total = Progress?.TotalEXP ?? 0;
		Tween.Value(total, total + VC_Task.Experience(stage), CountTime, ShowExperience, Node);
		yield return Wait.Seconds(CountTime);

		var ball = CreateIcon("UI/kit/icon-golden-ball", from.Position);
		Tween.MoveWorld(ball, Node.Position, BallTime);
		Tween.Scale(ball, new Vector3(4), BallTime).OnDone(() => ShowBanner(true));
		// This wait starts together with the ball's flight of 0.4 seconds, so the banner is
		// visible for about 0.8 seconds.
		yield return Wait.Seconds(BannerTime);
		EndFlight();
		SetBusy(false);
		Events.TaskRewardReceived(task.TaskId);
		// Set the count before the answer arrives, because an answer without a count keeps the
		// current one.
		DataCenter.Instance.SetBallCount(stage.GoldBall);
		Game.Instance.SendExternalMsg(new GetTaskReward
		{
			GoldCount = stage.GoldBall,
			MaxStadium = DataCenter.Instance.UnlockedMaxStaNum,
			TaskId = task.TaskId,
			TaskIndex = slot.index,
		});
	}

	Node CreateIcon(string imagePath, Vector3 position)
	{
		var icon = Node.Create("Flying", Node);
		icon.MakeRect().Size = new(78);
		icon.Add<Image>().Sprite = ResourceManager.Instance.Load<Sprite>(imagePath);
		icon.Position = position;
		// The list owns the icon until EndFlight destroys it.
		flyingIcons.Add(icon);
		return icon;
	}

	/// <summary>Moves an icon along a high arc.</summary>
	void FlyIcon(string imagePath, Vector3 from, Vector3 to)
	{
		var icon = CreateIcon(imagePath, from);
		// The icon follows a quadratic Bézier curve, which rises to half the control point's extra
		// height. For a level flight of 100 units, the control point is 40 higher and the icon
		// passes the middle at 20.
		var controlPoint = (from + to) / 2 + new Vector3(0, Vector3.Distance(from, to) * 0.4f, 0);
		Tween.Run(FlightTime, t => icon.Position =
			Vector3.Lerp(Vector3.Lerp(from, controlPoint, t), Vector3.Lerp(controlPoint, to, t), t), icon)
			.OnDone(() => icon.Active = false);
	}

	/// <summary>Shows or hides the banner that announces the target game, where players shoot golden balls at prizes.</summary>
	void ShowBanner(bool shown)
	{
		if (Node.FindChildRecursive("BonusTime") is not { } banner)
			return;
		banner.Active = shown;
		banner.ToFront();
	}

	/// <summary>
	/// OnClose calls this too, in case the page closes in mid-flight. Without icons it just hides
	/// the banner.
	/// </summary>
	void EndFlight()
	{
		ShowBanner(false);
		foreach (var icon in flyingIcons)
			icon.Destroy();
		flyingIcons.Clear();
	}


	/// <summary>Whether the tutorial continues in the hub after the player has left this page.</summary>
	bool continuesInHub;

	public void StartGuide() => ViewStartCourtine(Guide());

	IEnumerator Guide()
	{
		yield return Wait.Seconds(GuideDelay);
		// Wait for open windows to close, but stop waiting if the player leaves the tab. In that
		// case the saved step is unchanged, and the tip can appear on a later visit.
		yield return Wait.Until(() => !Node.ActiveInTree || ViewManager.Instance.windowsCount == 0);
		if (!Node.ActiveInTree)
			yield break;
		var claimableTask = taskList.Find(t => t.ActionButton is { Name: VC_Task.ClaimButton });
		switch (Archive.GetGoldenBallGuide())
		{
			case GoldenBallGuide.Tasks:
				// With a reward to claim, the hint points at it and the CollectReward step is
				// skipped. Otherwise that step stays saved until a visit finds a claimable task.
				Archive.SetGoldenBallGuide(claimableTask == null ? GoldenBallGuide.CollectReward : GoldenBallGuide.Targets);
				Tutorial.ShowTip(Texts.WhatGoldenBallTasksBring,
					() => Tutorial.Hint((claimableTask ?? taskList.LastOrDefault())?.ActionButton), place: PromptStrip.Place.BesideTabs);
				break;
			case GoldenBallGuide.CollectReward when claimableTask != null:
				Archive.SetGoldenBallGuide(GoldenBallGuide.Targets);
				Tutorial.Hint(claimableTask.ActionButton);
				break;
			case GoldenBallGuide.DailyTasks:
				Archive.SetGoldenBallGuide(GoldenBallGuide.Over);
				continuesInHub = DataCenter.Instance.UnlockedMaxStaNum <= 2;
				Tutorial.ShowTip(Texts.NewTasksEveryDay, place: PromptStrip.Place.BesideTabs);
				break;
		}
	}

	public override void OnClose()
	{
		base.OnClose();
		EndFlight();
		// Don't continue this tutorial in the hub while another one explains the winning streak.
		if (continuesInHub && Archive.GetGuidLevel() != GuidLevel.WinningStreakReturn)
			MonoHelper.StartRoutine(ContinueInHub());
		continuesInHub = false;
	}

	/// <summary>
	/// MonoHelper runs this static routine, so it doesn't depend on the page that is closing.
	/// </summary>
	static IEnumerator ContinueInHub()
	{
		yield return Wait.Until(static () => ViewManager.Instance.CurrentViewID == ViewID.MainView);
		// Let one more frame pass after the hub has become the current view before the message
		// goes out.
		yield return null;
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgContinueMatchGuid));
	}
}
