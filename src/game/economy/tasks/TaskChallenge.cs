using System.Collections;
using Engine;

namespace ZT4.Client;

/// <summary>Slides in from above for a moment: a step of a daily task was reached. Several stand one below the other.</summary>
public sealed class TaskChallenge : Component
{
	/// <summary>From the canvas's upper edge.</summary>
	const float HiddenOffset = 58, ShownOffset = -78;

	/// <summary>From the canvas's middle: between the player's name and his purses.</summary>
	const float SideOffset = -245;

	const float Spacing = 90, SlideTime = 1, VisibleTime = 0.8f;

	protected override void OnCreated()
	{
		// Before the next step changes it.
		var name = DataCenter.Instance.taskName ?? "";
		var title = TextManager.Instance[DailyTaskManager.Instance.taskTitle.GetValueOrDefault(name, name)];
		this.Write("TipText", TextManager.Instance.Fill(Texts.TaskStepReached, title));
	}

	protected override void OnStarted() => StartRoutine(SlideIn());

	IEnumerator SlideIn()
	{
		// A chest has the stage to itself, and a match's score stands where this would.
		while (ViewManager.Instance is var views && (views.IsWindowOpen(WindowID.Win_OpenChestShow) || views.IsWidgetShow(WidgetID.ScoreBoard) || views.IsWidgetShow(WidgetID.GW_PveBoard)))
			yield return null;
		if (World.Find("Canvas") is not { } canvas)
		{
			Node.Destroy();
			yield break;
		}
		var edge = canvas.Rect!.Height / 2;
		var place = edge + ShownOffset - Spacing * canvas.Children.Count(static c => c.Get<TaskChallenge>() != null || c.Get<FriendToast>() != null);
		Node.SetParent(canvas, keepWorldPose: false);
		Node.LocalPosition = new(SideOffset, edge + HiddenOffset, 0);
		Tween.Move(Node, new(SideOffset, place, 0), SlideTime).OnDone(() =>
			Tween.Move(Node, new(SideOffset, edge + HiddenOffset, 0), SlideTime).After(VisibleTime).OnDone(Node.Destroy));
	}
}
