using System.Collections;
using Engine;

namespace ZT4.Client;

/// <summary>A notification that the player has completed a step of a daily task.</summary>
public sealed class TaskChallenge : Component
{
	const float HiddenOffset = 58, ShownOffset = -78;

	const float SideOffset = -245;

	const float Spacing = 90, SlideTime = 1, VisibleTime = 0.8f;

	protected override void OnCreated()
	{
		// Read the daily task's name immediately, because the next completed task will overwrite it.
		var name = DataCenter.Instance.taskName ?? "";
		var title = TextManager.Instance[DailyTaskManager.Instance.taskTitle.GetValueOrDefault(name, name)];
		this.ReplaceText("TipText", TextManager.Instance.Fill(Texts.TaskStepReached, title));
	}

	protected override void OnStarted() => StartRoutine(SlideIn());

	IEnumerator SlideIn()
	{
		// Wait until the player has finished their match or opened their chest, because the notification would cover part of the screen.
		while (ViewManager.Instance is var views && (views.IsWindowOpen(WindowID.Win_OpenChestShow)
			|| views.IsWidgetShow(WidgetID.ScoreBoard) || views.IsWidgetShow(WidgetID.GW_PveBoard)))
			yield return null;
		if (World.Find("Canvas") is not { } canvas)
		{
			Node.Destroy();
			yield break;
		}
		var top = canvas.Rect!.Height / 2;
		var shownY = top + ShownOffset
			- Spacing * canvas.Children.Count(static c => c.Get<TaskChallenge>() != null || c.Get<FriendToast>() != null);
		Node.SetParent(canvas, keepWorldPose: false);
		Node.LocalPosition = new(SideOffset, top + HiddenOffset, 0);
		Tween.Move(Node, new(SideOffset, shownY, 0), SlideTime).OnDone(() =>
			Tween.Move(Node, new(SideOffset, top + HiddenOffset, 0), SlideTime).After(VisibleTime).OnDone(Node.Destroy));
	}
}
