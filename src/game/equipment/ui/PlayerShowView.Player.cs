using System.Collections;
using System.Numerics;
using Engine;

namespace ZT4.Client;

// Animates the player's character, which is shown next to the lists in the wardrobe.
partial class PlayerShowView
{
	const float TurnTime = 0.6f;

	Tween? turnTween;
	bool isTurnQueued;

	/// <summary>The normal rotation of the player's character in the menus.</summary>
	Quaternion frontRotation = Quaternion.Identity;

	internal static AnimationId IdleClip => DataCenter.Instance.male ? AnimationId.IdelMale1 : AnimationId.IdelFemal1;

	void ShowBall()
	{
		if (myPlayer == null)
			return;
		if (Node.GetBelow<DragPlayerRotate>() is { } rotation)
			rotation.SetTarget(myPlayer.GetModel());
		MenuPlayer.AttachBall();
		if (ball != null)
			ball.Node.Rotation = Quaternion.Identity;
		PlayOnce(AnimationId.Stopping, () => ball?.Node.SetParent(null));
	}

	/// <summary>
	/// Plays the animation in which the player's character turns around, points at the number on their back, and turns to the front again.
	/// </summary>
	internal void PlayTurnAround()
	{
		isTurnQueued = myPlayer?.CurrentAnimationId == AnimationId.Stopping;
		if (!isTurnQueued && myPlayer?.CurrentAnimationId != AnimationId.ShopTurnAround)
			PlayOnce(AnimationId.ShopTurnAround);
	}

	/// <summary>Plays an animation of the player's character once.</summary>
	void PlayOnce(AnimationId movement, Action? onDone = null) =>
		myPlayer?.SetAnimationClip(movement, true, AnimationManager.Instance.GetClipLength(myPlayer.Animator, movement), _ =>
		{
			onDone?.Invoke();
			ViewStartCourtine(PlayNextAnimation());
		}, true);

	IEnumerator PlayNextAnimation()
	{
		yield return null;
		if (isTurnQueued)
			PlayOnce(AnimationId.ShopTurnAround);
		else
			myPlayer?.CrossFaceClip(IdleClip, 0.2f);
		isTurnQueued = false;
	}

	/// <summary>
	/// Adjusts the player's character and the camera when another tab of the wardrobe opens. The character shows its back on the tab for
	/// jersey numbers, and the camera moves closer on the tab for the face.
	/// </summary>
	void TurnPlayer(int from, int to)
	{
		if (from == to)
			return;
		if (from == BaseAppearancePanelID || to == BaseAppearancePanelID)
			Back3DCamera.inst?.LookAtFace(to == BaseAppearancePanelID);
		if (myPlayer?.GetModel() is not { } model)
			return;
		var (start, end) = (model.LocalRotation, RestRotation(to));
		if (MathF.Abs(Quaternion.Dot(start, end)) < 0.9999f)
			AnimateRotation(model, t => Quaternion.Slerp(start, end, t));
	}

	Quaternion RestRotation(int panel) => panel == NumberPanelID ? frontRotation * Rotations.Around(Vector3.UnitY, 180) : frontRotation;

	/// <summary>Spins the player's character once, to show their new clothes from all sides.</summary>
	void SpinPlayer()
	{
		if (myPlayer?.GetModel() is { } model)
			AnimateRotation(model, t => RestRotation(showPanelId) * Rotations.Around(Vector3.UnitY, 360 * t));
	}

	void AnimateRotation(Node model, Func<float, Quaternion> rotationAt)
	{
		turnTween?.Kill();
		turnTween = Tween.Run(TurnTime, t => model.LocalRotation = rotationAt(t), model).With(Ease.InOut);
	}

	void ResetPlayer()
	{
		turnTween?.Kill();
		if (myPlayer?.GetModel() is { } model)
			model.LocalRotation = frontRotation;
		MenuPlayer.AttachBall();
		myPlayer?.CleanAnimationClips();
		AnimationManager.Instance.SetUpdateMyAnimation(false);
	}
}
