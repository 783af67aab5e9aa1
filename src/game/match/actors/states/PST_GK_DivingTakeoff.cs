using System.Numerics;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The take-off phase of a dive. It selects the animation and starts the jump.</summary>
public sealed class PST_GK_DivingTakeoff : DivePhase
{
	// If a human player aims the keeper's dive further to the side than this, in centimetres, the keeper takes a sidestep instead of staying
	// in place.
	const float moveThreadHold = 20;

	// If a human player aims the keeper's dive lower than this, in centimetres, the keeper squats instead of jumping up.
	const float squatThreadHold = 80;

	// If a human player aims the keeper's dive further to the side than ShortJumpWidth divided by this number, the keeper jumps sideways
	// instead of taking a sidestep.
	const float jumpRefVal = 3.5f;

	const float RobotStandingReach = 33.5f, RobotSquatHeight = 53, MinHighDiveHeight = 50;

	SGKeepingParams m_DivingParams = new();
	AnimationEventInfo? startAnimationCallBackInfo, endAnimationCallBackInfo;

	public override PlayerStateEnum GetPlayerStateEnum() => PlayerStateEnum.PST_GK_DivingTakeoff;

	/// <summary>Returns the animation with which a robot keeper reacts to a ball close to them.</summary>
	/// <param name="touch0">The horizontal distance to the ball</param>
	/// <param name="touch1">The height of the ball</param>
	public static AnimationId TouchToShortJumpAnidIdByAI(float touch0, float touch1) =>
		MathF.Abs(touch0) < RobotStandingReach && touch1 < RobotSquatHeight ? AnimationId.GkShortJumpLowNb
		: touch0 > 0 ? AnimationId.GkMoveToRight : AnimationId.GkMoveToLeft;

	public static AnimationId TouchToLongJumpAniId(float touch0, float touch1)
	{
		var uprightWidth = ZT4.Client.Player.GetKeeperConfig<float>("ShortJumpWidth") / 3;
		return touch0 > uprightWidth ? AnimationId.GkTakeoff45
			: touch0 < -uprightWidth ? AnimationId.GkTakeoff135
			: touch1 >= MinHighDiveHeight ? AnimationId.GkTakeoff90
			: touch0 > 0 ? AnimationId.GkTakeoff45 : AnimationId.GkTakeoff135;
	}

	static AnimationId ShortJump(float touch0, float touch1)
	{
		var sidestepWidth = ZT4.Client.Player.GetKeeperConfig<float>("ShortJumpWidth") / jumpRefVal;
		if (touch0 > sidestepWidth)
			return AnimationId.GkShortJumpRNB;
		if (touch0 < -sidestepWidth)
			return AnimationId.GkShortJumpLNB;
		if (touch0 > moveThreadHold && touch0 < sidestepWidth)
			return AnimationId.GkMoveToRight;
		if (touch0 < -moveThreadHold && touch0 > -sidestepWidth)
			return AnimationId.GkMoveToLeft;
		return touch1 < squatThreadHold ? AnimationId.GkShortJumpLowNb : AnimationId.GkShortJUmpNB;
	}

	public override void OnEnter(StateMachieParas? paras)
	{
		base.OnEnter(paras);
		Player.SetRotation(FacingPitch);
		Player.ResetModel();
		Ball?.ReleaseFromHoldingState();
		ResetTurn();
		m_DivingParams = paras?.Get<SGKeepingParams>("params") ?? m_DivingParams;
		if (m_DivingParams.IsShortJump)
			StartShortJump();
		else
			StartLongJump();
	}

	void StartShortJump()
	{
		var (side, height) = (m_DivingParams.Touch[0], m_DivingParams.Touch[1]);
		var id = Player.IsRobot ? TouchToShortJumpAnidIdByAI(side, height) : ShortJump(side, height);
		Player.SetAnimationClip(id);
		if (Player.IsRobot && id != AnimationId.GkShortJumpLowNb)
			Launch();
		else
			StandStill();
		CurrentStateProgress = StateProgress.completed;
	}

	void StartLongJump()
	{
		var direction = m_DivingParams.Direction;
		if (direction.Count < 3 || direction[0] == 0 && direction[1] == 0 && direction[2] == 0)
		{
			// If the dive has no direction, end the take-off immediately. Otherwise the keeper would stay in this phase forever.
			CurrentStateProgress = StateProgress.completed;
			return;
		}

		TurnFrom = Player.GetRotation();
		TurnTo = TurnFrom * Rotations.FromTo(Vector3.UnitY, new(direction[1], direction[2], direction[0]));
		StandStill();
		Player.SetAnimationClip(TouchToLongJumpAniId(m_DivingParams.Touch[0], m_DivingParams.Touch[1]), false, -1, null, true);
		startAnimationCallBackInfo = CallAt(0, Launch);
		endAnimationCallBackInfo = CallAt(1, End);
		Player.PlayAnimation();
	}

	void Launch()
	{
		var velocity = m_DivingParams.Velocity;
		Player.Speed = new(velocity[0], velocity[1], velocity[2]);
		if (SimpleLog.Instance.LogLevel == LogLevel.Info)
			SimpleLog.Instance.LogInfo("keeper jump speed:" + Player.Speed.ToStringWithFormat("f8"));
		Player.Acceleration = new(0, 0, -Player.GetGravity());
	}

	void End()
	{
		CurrentStateProgress = StateProgress.completed;
		RemoveEvents();
	}

	void RemoveEvents()
	{
		RemoveEvent(ref startAnimationCallBackInfo);
		RemoveEvent(ref endAnimationCallBackInfo);
	}

	public override void OnFixedUpdate()
	{
		base.OnFixedUpdate();
		UpdateTurn();
		StayAboveGround();
	}

	public override void OnExit()
	{
		base.OnExit();
		RemoveEvents();
	}
}
