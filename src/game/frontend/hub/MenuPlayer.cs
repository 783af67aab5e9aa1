using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Controls the player's character behind the menus. They stand with their hands on their hips, next to the ball.</summary>
public static class MenuPlayer
{
	/// <summary>
	/// How far the player turns to their left, in degrees: slightly towards
	/// the hub's match button, or further towards the lists on other pages.
	/// </summary>
	public const float HubAngle = 8, PageAngle = 16;

	const float TurnTime = 0.35f;

	/// <summary>The position of the ball relative to the player's feet, in metres.</summary>
	static readonly Vector3 ballOffset = new(-0.45f, 0.168f, 0.07f);

	static Tween? turning;

	public static Node? Anchor => Dummys.Instance.GetDummyTransform(Dummys.DummyType.ChallengePlayer);

	public static AnimationId IdleClip => DataCenter.Instance.MyPlayerMsg?.BasicData?.Gender == "male" ? AnimationId.IdelMale1 : AnimationId.IdelFemal1;

	/// <summary>
	/// Moves the player to their place in the menus and turns them by an angle. If they are already there, the turn is animated.
	/// </summary>
	public static void PlaceAndTurn(float angle)
	{
		if (Player.GetMyPlayer() is not { } player || player.GetModel() is not { } model || Anchor is not { } place)
			return;
		var at = CoordinateSysExt.ToMyVector3(place.Position);
		var (isInPlace, from, to) = (Vector3.Distance(player.GetPosition(), at) < 1, model.Rotation, place.Rotation * Rotations.Around(Vector3.UnitY, -angle));
		player.SetPosition(at);
		turning?.Kill();
		if (isInPlace)
			turning = Tween.Run(TurnTime, way => model.Rotation = Quaternion.Slerp(from, to, way), model).With(Ease.InOut);
		else
		{
			model.Rotation = to;
			// Switch to the idle animation immediately, because the player may still be lying on the ground after a dive.
			player.SetAnimationClip(IdleClip);
		}
	}

	/// <summary>Plays the idle animation, unless it's already playing.</summary>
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
		if (Ball.GetBall() is not { } ball || Anchor is not { } place)
			return;
		ball.Node.SetParent(null);
		ball.SetPosition(CoordinateSysExt.ToMyVector3(place.Position + Vector3.Transform(ballOffset, place.Rotation)));
		// The front of the ball normally faces the shooter. Turn it towards the camera.
		ball.SetRotation(place.Rotation * Rotations.Around(Vector3.UnitY, 180));
	}
}
