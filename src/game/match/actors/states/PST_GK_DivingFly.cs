using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>
/// The flight phase of a dive. The keeper's model is tilted sideways in the air and returns to its normal orientation before the landing.
/// </summary>
public sealed class PST_GK_DivingFly : DivePhase
{
	/// <summary>After the shot has been decided, the keeper's sideways speed is multiplied by this in each logic frame.</summary>
	const float SideSpeedDamping = 0.8f;

	/// <summary>
	/// The factor by which the keeper's gravity increases when the shot has been decided. With normal gravity, the keeper would stay in the
	/// air for too long.
	/// </summary>
	const float FallAccelerationFactor = 2.2f;

	/// <summary>The minimum time that a falling keeper's model takes to rotate back to its normal orientation, in milliseconds.</summary>
	const float MinTurnTime = 150;

	/// <summary>The duration of the transition to the falling animation, as a fraction of that animation.</summary>
	const float FallFade = 0.3f;

	float m_RotTimeLength, m_curRotTime;
	bool isFallingFaster;

	public override PlayerStateEnum GetPlayerStateEnum() => PlayerStateEnum.PST_GK_DivingFly;

	public override void OnEnter(StateMachieParas? paras)
	{
		base.OnEnter(paras);
		m_curRotTime = -1;
		isFallingFaster = false;
		if (IsShortJump)
			return;
		if (IsSidestep)
			CurrentStateProgress = StateProgress.completed;
		else if (Player.GetAnimationCurrentClipId() == AnimationId.GkTakeoff45)
			StartSidewaysFlight(90, AnimationId.GkFlyup45NB);
		else if (Player.GetAnimationCurrentClipId() == AnimationId.GkTakeoff135)
			StartSidewaysFlight(-90, AnimationId.GkFlyup135NB);
		else
			Player.SetAnimationClip(AnimationId.GkFly90);
	}

	// Starts the animation of a sideways flight, which already shows the keeper lying on their side. The take-off has also tilted the keeper's
	// model sideways, so rotate the model back by 90 degrees. Otherwise, the keeper would be tilted twice.
	void StartSidewaysFlight(float roll, AnimationId id)
	{
		Player.SetRotation(Player.GetRotation() * Rotations.Around(Vector3.UnitZ, roll));
		Player.SetAnimationClip(id);
	}

	public override void OnFixedUpdate()
	{
		base.OnFixedUpdate();
		// Once the shot has been decided, slow the keeper down. Otherwise, they could land outside the goal, far from where they met the ball.
		if (Ball is { BallResult: not BallResult.Unknow } && Game.Instance.GameType != GAME_TYPE.GAME_PVE)
		{
			Player.Speed *= new Vector3(1, SideSpeedDamping, 1);
			if (!isFallingFaster)
				Player.Acceleration *= FallAccelerationFactor;
			isFallingFaster = true;
		}
		var position = Player.GetPosition();
		if (Player.Speed.Z <= 0 && !IsShortJump)
			TurnBack(position.Z, -Player.Acceleration.Z);
		if (position.Z <= 0)
		{
			Player.SetPosition(position with { Z = 0 });
			CurrentStateProgress = StateProgress.completed;
		}
		if (m_curRotTime < 0)
			return;
		m_curRotTime += Time.DeltaTimeMs;
		Player.SetRotation(m_curRotTime >= m_RotTimeLength ? TurnTo : Quaternion.Lerp(TurnFrom, TurnTo, m_curRotTime / m_RotTimeLength));
	}

	void TurnBack(float height, float gravity)
	{
		if (CurrentClip.StartsWith("gk_flyup_45", StringComparison.Ordinal))
		{
			if (CurrentClip.StartsWith("gk_flyup_45_NB", StringComparison.Ordinal))
				FadeTo(AnimationId.GkFlydown45, FallFade);
			m_RotTimeLength = MathF.Sqrt(Math.Max(height, 0) / gravity);
		}
		else if (CurrentClip.StartsWith("gk_flyup_135", StringComparison.Ordinal))
		{
			if (CurrentClip == "gk_flyup_135_NB")
				FadeTo(AnimationId.GkFlydown135, FallFade);
			m_RotTimeLength = MathF.Sqrt(2 * Math.Max(height, 0) / gravity);
		}
		else
			return;
		m_RotTimeLength = Math.Max(m_RotTimeLength, MinTurnTime);
		(TurnFrom, TurnTo, m_curRotTime) = (Player.GetRotation(), FacingPitch, 0);
	}
}
