using System.Collections;
using Engine;

namespace ZT4.Client;

/// <summary>
/// A notification about a completed step of a daily task. It slides in from the top of the screen. Several notifications are stacked.
/// </summary>
public sealed class TaskChallenge : Component
{
	/// <summary>Vertical positions relative to the upper edge of the canvas, in canvas units.</summary>
	const float HiddenOffset = 58, ShownOffset = -78;

	/// <summary>The horizontal position relative to the centre of the canvas. It's between the player's name and their coins.</summary>
	const float SideOffset = -245;

	const float Spacing = 90, SlideTime = 1, VisibleTime = 0.8f;

	protected override void OnCreated()
	{
		// Read the name now, because another completed task may overwrite it.
		var name = DataCenter.Instance.taskName ?? "";
		var title = TextManager.Instance[DailyTaskManager.Instance.taskTitle.GetValueOrDefault(name, name)];
		this.Write("TipText", TextManager.Instance.Fill(Texts.TaskStepReached, title));
	}

	protected override void OnStarted() => StartRoutine(SlideIn());

	IEnumerator SlideIn()
	{
		// Wait while a chest is being opened, or during a match. The notification would cover the score.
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
