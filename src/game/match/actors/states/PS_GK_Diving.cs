using System.Numerics;

namespace ZT4.Client;

/// <summary>A complete dive: take-off, flight and landing.</summary>
public sealed class PS_GK_Diving : PlayerState
{
	/// <summary>
	/// How much lower the model of a keeper is drawn when they jump straight up, in metres. Their stretched arms would otherwise be too high.
	/// </summary>
	const float MaxModelDrop = 0.2f;

	/// <summary>The length of a diving keeper with stretched arms, in centimetres.</summary>
	const float KeeperLength = 215;

	/// <summary>
	/// After a missed dive, a keeper whose body would overlap a goalpost is moved towards the centre of the goal. This is the minimum distance
	/// between their feet and the ball's path, in centimetres. If the keeper were moved further, the ball would fly through their body.
	/// </summary>
	const float MinBallClearance = 30;

	/// <summary>The height of a keeper who lies on the ground, in centimetres.</summary>
	const float LyingKeeperHeight = 80;

	/// <summary>
	/// How far a keeper whose body would overlap a goalpost is moved away from it in each logic frame, in metres. Larger steps would be
	/// noticeable.
	/// </summary>
	const float MaxShift = 0.05f;

	/// <summary>The minimum time that a keeper stays on the ground after a dive, in milliseconds.</summary>
	const float LyingTime = 900;

	/// <summary>How far the keeper's model is shifted towards the centre of the goal, in metres.</summary>
	float inwardShift;

	static readonly List<PlayerStateEnum> subStates =
		[PlayerStateEnum.PST_GK_DivingTakeoff, PlayerStateEnum.PST_GK_DivingFly, PlayerStateEnum.PST_GK_DivingLanding];

	public override PlayerStateEnum GetPlayerStateEnum() => PlayerStateEnum.PST_GK_Diving;

	public override List<PlayerStateEnum> GetSubStates() => subStates;

	public override void OnEnter(StateMachieParas? paras)
	{
		base.OnEnter(paras);
		inwardShift = 0;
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

	// Shifts the keeper's model, but not their position, because collisions depend on it.
	void PlaceModel()
	{
		if (Player.GetModel() is not { Parent: { } body } model)
			return;
		inwardShift += Math.Clamp(DistancePastPost() - inwardShift, 0, MaxShift);
		var inwards = MathF.Sign(Player.GetPosition().Y);
		model.LocalPosition = Vector3.Transform(new(inwards * inwardShift, HeightOffset(), 0), Quaternion.Inverse(body.Rotation));
	}

	// Returns the vertical offset of the keeper's model, in metres. If the keeper jumps straight up, the offset lowers the model, so that a
	// high ball meets the hands instead of the face.
	float HeightOffset() => Player.GetAnimationCurrentClipId() is AnimationId.GkTakeoff90 or AnimationId.GkFly90 or AnimationId.GkFly90WB
		? -MathF.Min(Player.GetPosition().Z / Constants.COORDINATE_SCALE, MaxModelDrop) : 0;

	/// <summary>
	/// Returns how far to move the keeper's model towards the centre of the goal, in metres, so that a keeper who missed the ball doesn't lie
	/// across a goalpost. Returns 0 if the keeper has touched the ball or may still reach it.
	/// </summary>
	float DistancePastPost()
	{
		if (Player.Speed.Z > 0 || Player.GetAnimationCurrentClipId() is < AnimationId.GkFlyup45 or > AnimationId.GkLanding135WB
			|| GetGoal() is not { } goal || Ball is not { CollideBody: false, CollideHand: false } ball)
			return 0;
		var feetY = Player.GetPosition().Y;
		var overlap = (MathF.Abs(feetY) + KeeperLength - goal.Width / 2) / Constants.COORDINATE_SCALE;
		// When the keeper's model is moved away from a goalpost, it must stay out of the ball's path. If the ball is no longer flying towards the
		// goal, this limit doesn't apply, so return the full distance.
		if (ball is not { BallState: BallState.Flying, Speed.X: > 0 })
			return overlap;
		if ((goal.GetPlaneX() - ball.GetPosition().X) / ball.Speed.X > LyingTime)
			return 0;
		var target = ball.BallTargetPos;
		return target.Z > LyingKeeperHeight
			? overlap
			: MathF.Min(overlap, (MathF.Abs(feetY) - target.Y * MathF.Sign(feetY) - MinBallClearance) / Constants.COORDINATE_SCALE);
	}
}
