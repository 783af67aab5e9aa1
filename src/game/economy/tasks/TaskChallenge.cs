using System.Collections;
using Engine;

namespace ZT4.Client;

/// <summary>Slides in from above for a moment: a step of a daily task was reached. Several stand one below the other.</summary>
public sealed class TaskChallenge : Component
{
	/// <summary>From the canvas's upper edge.</summary>
	const float Hidden = 58, Shown = -78;

	/// <summary>From the canvas's middle: between the player's name and his purses.</summary>
	const float Aside = -245;

	const float Below = 90, Slide = 1, Stay = 0.8f;

	protected override void OnCreated()
	{
		// Before the next step changes it.
		var name = DataCenter.Instance.taskName ?? "";
		var title = TextManager.Instance[DailyTaskManager.Instance.taskTitle.GetValueOrDefault(name, name)];
		this.Write("TipText", TextManager.Instance.Fill(Texts.TaskStepReached, title));
	}

	protected override void OnStarted() => StartRoutine(Tell());

	IEnumerator Tell()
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
		var place = edge + Shown - Below * canvas.Children.Count(static c => c.Get<TaskChallenge>() != null || c.Get<FriendToast>() != null);
		Node.SetParent(canvas, keepWorldPose: false);
		Node.LocalPosition = new(Aside, edge + Hidden, 0);
		Tween.Move(Node, new(Aside, place, 0), Slide).OnDone(() =>
			Tween.Move(Node, new(Aside, edge + Hidden, 0), Slide).After(Stay).OnDone(Node.Destroy));
	}
}
