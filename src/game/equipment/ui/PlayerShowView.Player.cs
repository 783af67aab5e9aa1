using System.Collections;
using System.Numerics;
using Engine;

namespace ZT4.Client;

// The player beside the lists. He stops the ball when the view opens, and turns to show what a tab is about.
partial class PlayerShowView
{
	const float TurnTime = 0.6f;

	Tween? turning;

	/// <summary>How he stands in the menus.</summary>
	Quaternion front = Quaternion.Identity;

	internal static AnimationId IdleClip => DataCenter.Instance.male ? AnimationId.IdelMale1 : AnimationId.IdelFemal1;

	void ShowBall()
	{
		if (myPlayer == null)
			return;
		if (Node.GetBelow<DragPlayerRotate>() is { } hand)
			hand.Hold(myPlayer.GetModel());
		LayBallAtFeet();
		if (ball != null)
			ball.Node.Rotation = Quaternion.Identity;
		myPlayer.SetAnimationClip(AnimationId.Stopping, true, AnimationManager.Instance.GetClipLength(myPlayer.Animator, AnimationId.Stopping), _ =>
		{
			ball?.Node.SetParent(null);
			MonoHelper.StartRoutine(NextFrameIdle(myPlayer));
		}, true);
	}

	void LayBallAtFeet()
	{
		if (ball == null || myPlayer?.Node.FindChildRecursive("Dummy_idle_ball") is not { } feet)
			return;
		ball.Node.SetParent(feet, keepWorldPose: false);
		ball.Node.LocalPosition = Vector3.Zero;
		ball.Node.LocalScale = Vector3.One;
	}

	static IEnumerator NextFrameIdle(Player player)
	{
		yield return null;
		if (!player.Gone)
			player.CrossFaceClip(IdleClip, 0.2f);
	}

	/// <summary>A number is read from behind, a face from near by.</summary>
	void TurnPlayer(int from, int to)
	{
		if (from == to)
			return;
		if (from == BaseAppearancePanelID || to == BaseAppearancePanelID)
			Back3DCamera.inst?.LookAtFace(to == BaseAppearancePanelID);
		if (myPlayer?.GetModel() is not { } model)
			return;
		var (start, end) = (model.LocalRotation, Rest(to));
		if (MathF.Abs(Quaternion.Dot(start, end)) < 0.9999f)
			TurnBy(model, t => Quaternion.Slerp(start, end, t));
	}

	Quaternion Rest(int panel) => panel == NumberPanelID ? front * Turn.Around(Vector3.UnitY, 180) : front;

	/// <summary>Shows what is new from all sides.</summary>
	void TurnOnce()
	{
		if (myPlayer?.GetModel() is { } model)
			TurnBy(model, t => Rest(showPanelId) * Turn.Around(Vector3.UnitY, 360 * t));
	}

	void TurnBy(Node model, Func<float, Quaternion> at)
	{
		turning?.Kill();
		turning = Tween.Run(TurnTime, t => model.LocalRotation = at(t), model).With(Ease.InOut);
	}

	void LeavePlayer()
	{
		turning?.Kill();
		if (myPlayer?.GetModel() is { } model)
			model.LocalRotation = front;
		LayBallAtFeet();
		myPlayer?.CleanAnimationClips();
		AnimationManager.Instance.StepMine(false);
	}
}
