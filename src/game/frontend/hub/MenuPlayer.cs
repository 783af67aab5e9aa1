using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>The player as he stands behind the menus: hands on his hips, his ball beside him.</summary>
public static class MenuPlayer
{
	/// <summary>Degrees by which he turns to his left: a little towards the golden key of the hub, more towards the lists of a page.</summary>
	public const float HubAngle = 8, PageAngle = 16;

	const float TurnTime = 0.35f;

	/// <summary>Metres from his feet to the ball's middle: to his left, up and forward.</summary>
	static readonly Vector3 ballOffset = new(-0.45f, 0.168f, 0.07f);

	static Tween? turning;

	public static Node? Anchor => Dummys.Instance.GetDummyTransform(Dummys.DummyType.ChallengePlayer);

	public static AnimationId IdleClip => DataCenter.Instance.MyPlayerMsg?.BasicData?.Gender == "male" ? AnimationId.IdelMale1 : AnimationId.IdelFemal1;

	/// <summary>Puts him on his place, turned to one side. Where he is there already, he turns in his own time.</summary>
	public static void PlaceAndTurn(float angle)
	{
		if (Player.GetMyPlayer() is not { } player || player.GetModel() is not { } model || Anchor is not { } place)
			return;
		var at = CoordinateSysExt.ToMyVector3(place.Position);
		var (there, from, to) = (Vector3.Distance(player.GetPosition(), at) < 1, model.Rotation, place.Rotation * Rotations.Around(Vector3.UnitY, -angle));
		player.SetPosition(at);
		turning?.Kill();
		if (there)
			turning = Tween.Run(TurnTime, way => model.Rotation = Quaternion.Slerp(from, to, way), model).With(Ease.InOut);
		else
		{
			model.Rotation = to;
			// Nobody should see how he gets up from his last dive.
			player.SetAnimationClip(IdleClip);
		}
	}

	/// <summary>Lets him stand at ease, and go on doing so if he does already.</summary>
	public static void PlayIdle()
	{
		if (Player.GetMyPlayer() is not { } player)
			return;
		AnimationManager.Instance.SetUpdateMyAnimation(true);
		if (player.GetAnimationCurrentClipId() != IdleClip || player.Animator?.State != Entity.AnimationIdToName(IdleClip))
			player.CrossFaceClip(IdleClip, 0.2f);
	}

	/// <summary>The ball goes where his movement leads it.</summary>
	public static void AttachBall()
	{
		if (Ball.GetBall() is not { } ball || Player.GetMyPlayer()?.Node.FindChildRecursive("Dummy_idle_ball") is not { } lead)
			return;
		ball.Node.SetParent(lead, keepWorldPose: false);
		(ball.Node.LocalPosition, ball.Node.LocalScale) = (Vector3.Zero, Vector3.One);
	}

	public static void PlaceBall()
	{
		if (Ball.GetBall() is not { } ball || Anchor is not { } place)
			return;
		ball.Node.SetParent(null);
		ball.SetPosition(CoordinateSysExt.ToMyVector3(place.Position + Vector3.Transform(ballOffset, place.Rotation)));
		// Its face is behind, where a shooter stands.
		ball.SetRotation(place.Rotation * Rotations.Around(Vector3.UnitY, 180));
	}
}
