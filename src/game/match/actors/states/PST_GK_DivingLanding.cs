using System.Numerics;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// The last phase of a dive or a sidestep. In a dive, the keeper lands; in a sidestep, the keeper moves to the side. Afterwards, the keeper
/// can dive again.
/// </summary>
public sealed class PST_GK_DivingLanding : DivePhase
{
	/// <summary>The speed of a sidestep, in metres per second.</summary>
	public static float moveSpeed { get; } = 3;

	const uint PauseBeforeRedive = 2;

	/// <summary>The length of the transition from the flight to the landing animation, as a fraction of the landing animation.</summary>
	const float LandingFade = 0.2f;

	float turnEndShare;

	AnimationEventInfo? animationCallBack, closeToOver;

	public override PlayerStateEnum GetPlayerStateEnum() => PlayerStateEnum.PST_GK_DivingLanding;

	public override void OnEnter(StateMachieParas? paras)
	{
		base.OnEnter(paras);
		ResetTurn();
		var isSidestep = IsSidestep;
		if (!isSidestep && !IsShortJump)
			Land();
		animationCallBack = CallAt(isSidestep ? 0.8f : IsUprightLanding ? 0.1f : 1, OnAnimationEnd);
		closeToOver = CallAt(isSidestep ? 0.8f : 0.1f, () => Player.SetCanOperate(true));
		if (!isSidestep)
			Player.Speed = Vector3.Zero;
		Player.Acceleration = Vector3.Zero;
	}

	/// <summary>
	/// Whether the keeper has jumped straight up and the shot is over. The reaction to the result can then start without waiting for the end
	/// of the landing.
	/// </summary>
	bool IsUprightLanding => Player.GetAnimationCurrentClipId() is AnimationId.GkLanding90 or AnimationId.GkLanding90WB
		&& Ball is { BallResult: not BallResult.Unknow } && Game.Instance.GameType != GAME_TYPE.GAME_PVE;

	void Land()
	{
		var (speed, verticalAcceleration) = (Player.Speed, Player.Acceleration.Z);
		var rollsOver = -0.5f * speed.Z / verticalAcceleration < ZT4.Client.Player.GetKeeperConfig<int>("LandingRollHeight")
			&& MathF.Abs(speed.Y) > ZT4.Client.Player.GetKeeperConfig<float>("LandingRollSpeed");
		AnimationId? id = CurrentClip switch
		{
			"gk_flydown_45_NB" => rollsOver ? AnimationId.GkLanding45Roll : AnimationId.GkLanding_45,
			"gk_flyup_45_WB" => AnimationId.GkLanding45WB,
			"gk_flydown_135_NB" => rollsOver ? AnimationId.GkLanding135Roll : AnimationId.GkLanding135,
			"gk_flyup_135_WB" => AnimationId.GkLanding135WB,
			_ => null,
		};
		(TurnFrom, TurnTo) = (Player.GetRotation(), FacingPitch);
		turnEndShare = id == null ? 1 : LandingFade;
		FadeTo(id ?? (CurrentClip.EndsWith("_WB", StringComparison.Ordinal) ? AnimationId.GkLanding90WB : AnimationId.GkLanding90),
			LandingFade);
	}

	public override void OnFixedUpdate()
	{
		base.OnFixedUpdate();
		StayAboveGround();
		if (CurrentStateProgress == StateProgress.completed)
			return;
		UpdateTurn(turnEndShare);
		if (IsSidestep)
		{
			var distance = moveSpeed * Constants.COORDINATE_SCALE * Time.DeltaTimeS;
			var isLeft = Player.GetAnimationCurrentClipId() == AnimationId.GkMoveToLeft;
			Player.SetPosition(Player.GetPosition() + new Vector3(0, isLeft ? -distance : distance, 0));
		}
	}

	void OnAnimationEnd()
	{
		CurrentStateProgress = StateProgress.completed;
		if (TurnTo != TurnFrom)
			Player.SetRotation(TurnTo);
		RemoveEvents();
		StandStill();
		LogicTickTaskManager.Instance.AddTask(new()
		{
			Duration = PauseBeforeRedive,
			Task = static () => Game.Instance.ReciveMessage(new RediveMsg { FrameId = FrameManager.Instance.FrameId + 1 }),
		});
	}

	void RemoveEvents()
	{
		RemoveEvent(ref animationCallBack);
		RemoveEvent(ref closeToOver);
	}

	public override void OnExit()
	{
		StandStill();
		base.OnExit();
		RemoveEvents();
		if (!IsUprightLanding)
			Ball?.ReleaseFromHoldingState();
	}
}
