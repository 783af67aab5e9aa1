using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Controls the player's character behind the menus.</summary>
public static class MenuPlayer
{
	/// <summary>How far the player's character turns towards the menu, in degrees.</summary>
	public const float HubAngle = 8, PageAngle = 16;

	const float TurnTime = 0.35f;

	/// <summary>The position of the ball relative to the feet of the player's character, in metres.</summary>
	static readonly Vector3 ballOffset = new(-0.45f, 0.168f, 0.07f);

	static Tween? rotationTween;

	public static Node? Anchor => Dummys.Instance.GetDummyTransform(Dummys.DummyType.ChallengePlayer);

	public static AnimationId IdleClip =>
		DataCenter.Instance.MyPlayerMsg?.BasicData?.Gender == "male" ? AnimationId.IdelMale1 : AnimationId.IdelFemal1;

	/// <summary>Moves the player's character to their place in the menus and turns them by an angle.</summary>
	public static void PlaceAndTurn(float angle)
	{
		if (Player.GetMyPlayer() is not { } player || player.GetModel() is not { } model || Anchor is not { } anchor)
			return;
		var position = CoordinateSysExt.ToMyVector3(anchor.Position);
		var isInPlace = Vector3.Distance(player.GetPosition(), position) < 1;
		var (from, to) = (model.Rotation, anchor.Rotation * Rotations.Around(Vector3.UnitY, -angle));
		player.SetPosition(position);
		rotationTween?.Kill();
		if (isInPlace)
			rotationTween = Tween.Run(TurnTime, progress => model.Rotation = Quaternion.Slerp(from, to, progress), model).With(Ease.InOut);
		else
		{
			model.Rotation = to;
			// Switch to the idle animation immediately, because the player's character may still be lying on the ground after a dive.
			player.SetAnimationClip(IdleClip);
		}
	}

	public static void PlayIdle()
	{
		if (Player.GetMyPlayer() is not { } player)
			return;
		AnimationManager.Instance.SetUpdateMyAnimation(true);
		if (player.GetAnimationCurrentClipId() != IdleClip || player.Animator?.State != Entity.AnimationIdToName(IdleClip))
			player.CrossFaceClip(IdleClip, 0.2f);
	}

	/// <summary>Attaches the ball to the player's character, so that the animation moves the ball.</summary>
	public static void AttachBall()
	{
		if (Ball.GetBall() is not { } ball || Player.GetMyPlayer()?.Node.FindChildRecursive("Dummy_idle_ball") is not { } ballParent)
			return;
		ball.Node.SetParent(ballParent, keepWorldPose: false);
		(ball.Node.LocalPosition, ball.Node.LocalScale) = (Vector3.Zero, Vector3.One);
	}

	public static void PlaceBall()
	{
		if (Ball.GetBall() is not { } ball || Anchor is not { } anchor)
			return;
		ball.Node.SetParent(null);
		ball.SetPosition(CoordinateSysExt.ToMyVector3(anchor.Position + Vector3.Transform(ballOffset, anchor.Rotation)));
		// Turn the front of the ball towards the camera, because it normally faces the shooter.
		ball.SetRotation(anchor.Rotation * Rotations.Around(Vector3.UnitY, 180));
	}
}
