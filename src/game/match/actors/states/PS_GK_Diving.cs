using System.Numerics;

namespace ZT4.Client;

/// <summary>A dive: take-off, flight, landing, one after the other.</summary>
public sealed class PS_GK_Diving : PlayerState
{
	/// <summary>Metres of an upright leap that his stretched arms do for him.</summary>
	const float ArmReach = 0.2f;

	/// <summary>Game units from his soles to his hands, those between a ball and his soles, and how high he lies.</summary>
	const float Length = 215, Clearance = 30, Thickness = 80;

	/// <summary>Metres in each logic frame by which he is drawn further inside.</summary>
	const float MaxShift = 0.05f;

	/// <summary>Milliseconds for which he surely lies on the grass.</summary>
	const float LyingTime = 900;

	/// <summary>Metres that he is drawn nearer to the middle than he is.</summary>
	float shift;

	static readonly List<PlayerStateEnum> subStates =
		[PlayerStateEnum.PST_GK_DivingTakeoff, PlayerStateEnum.PST_GK_DivingFly, PlayerStateEnum.PST_GK_DivingLanding];

	public override PlayerStateEnum GetPlayerStateEnum() => PlayerStateEnum.PST_GK_Diving;

	public override List<PlayerStateEnum> GetSubStates() => subStates;

	public override void OnEnter(StateMachieParas? paras)
	{
		base.OnEnter(paras);
		shift = 0;
		RequestSubstate(PlayerStateEnum.PST_GK_DivingTakeoff, paras);
		Player.ReleaseBall();
	}

	public override void OnFixedUpdate()
	{
		base.OnFixedUpdate();
		PlaceModel();
		if (currentSubState is not { CurrentStateProgress: StateProgress.completed } phase)
			return;
		if (phase.GetPlayerStateEnum() == PlayerStateEnum.PST_GK_DivingTakeoff)
			RequestSubstate(PlayerStateEnum.PST_GK_DivingFly, null);
		else if (phase.GetPlayerStateEnum() == PlayerStateEnum.PST_GK_DivingFly)
			RequestSubstate(PlayerStateEnum.PST_GK_DivingLanding, null);
	}

	// What he reaches is reckoned from his place, so only his model is drawn elsewhere.
	void PlaceModel()
	{
		if (Player.GetModel() is not { Parent: { } body } model)
			return;
		shift += Math.Clamp(DistancePastPost() - shift, 0, MaxShift);
		var inwards = MathF.Sign(Player.GetPosition().Y);
		model.LocalPosition = Vector3.Transform(new(inwards * shift, HeightOffset(), 0), Quaternion.Inverse(body.Rotation));
	}

	// Upright he would meet a high ball with his face.
	float HeightOffset() => Player.GetAnimationCurrentClipId() is AnimationId.GkTakeoff90 or AnimationId.GkFly90 or AnimationId.GkFly90WB
		? -MathF.Min(Player.GetPosition().Z / Constants.COORDINATE_SCALE, ArmReach) : 0;

	/// <summary>Metres that a keeper comes down too far out who has leapt early, for the wrong corner; 0 while the ball may still meet him, and once it has.</summary>
	float DistancePastPost()
	{
		if (Player.Speed.Z > 0 || Player.GetAnimationCurrentClipId() is < AnimationId.GkFlyup45 or > AnimationId.GkLanding135WB
			|| GetGoal() is not { } goal || Ball is not { CollideBody: false, CollideHand: false } ball)
			return 0;
		var soles = Player.GetPosition().Y;
		var tooFar = (MathF.Abs(soles) + Length - goal.Width / 2) / Constants.COORDINATE_SCALE;
		// It is past him, or has come off something before him.
		if (ball is not { BallState: BallState.Flying, Speed.X: > 0 })
			return tooFar;
		if ((goal.GetPlaneX() - ball.GetPosition().X) / ball.Speed.X > LyingTime)
			return 0;
		var target = ball.BallTargetPos;
		return target.Z > Thickness ? tooFar : MathF.Min(tooFar, (MathF.Abs(soles) - target.Y * MathF.Sign(soles) - Clearance) / Constants.COORDINATE_SCALE);
	}
}
