using Zt4Proto;

namespace ZT4.Client;

// Lets the keeper get up after a dive.
public sealed partial class VC_Keeping
{
	/// <summary>The progress of the get-up animation at which the keeper can act again, from 0 to 1.</summary>
	const float StandUpOverTime = 0.8f;

	/// <summary>
	/// If a robot keeper gets up closer than this to a post, in metres, they run back to the middle of the goal before the next dive. This
	/// only applies to timed career tasks.
	/// </summary>
	const float PostDistance = 1.5f;

	/// <summary>
	/// Returns the animation with which the keeper gets up after a landing, and how far it moves the keeper sideways in metres.
	/// </summary>
	static (AnimationId Clip, float LateralMovement)? GetStandUp(AnimationId landing) => landing switch
	{
		AnimationId.GkShortJumpLNB => (AnimationId.gkSaveMiddleLNbGetUp, 1.58f),
		AnimationId.GkShortJumpRNB => (AnimationId.gkSaveMiddleRNbGetUp, -1.64f),
		AnimationId.GkLanding_45 or AnimationId.GkLanding45WB => (AnimationId.gkLanding45NBGetUp, -1.65f),
		AnimationId.GkLanding45Roll => (AnimationId.gkLandingBelow45NbGetUp, -2.091f),
		AnimationId.GkLanding135 or AnimationId.GkLanding135WB => (AnimationId.gkLanding135NBGetUp, 1.6f),
		AnimationId.GkLanding135Roll => (AnimationId.gk_landingOver135NBGetUp, 2.03f),
		_ => null,
	};

	static readonly Dictionary<AnimationId, float> lateralMovements = Enum.GetValues<AnimationId>()
		.Select(GetStandUp).OfType<(AnimationId Clip, float LateralMovement)>()
		.DistinctBy(c => c.Clip).ToDictionary(c => c.Clip, c => c.LateralMovement);

	static bool NeedReturnCheck => IsCareer && PVEServer.Instance.CurrLevelInfo is { IsSeries: true, mode: PveMode.Shooting };

	float AnimationSpeed
	{
		set => AnimationManager.Instance.SetSpeed(IsMine, value);
	}

	bool IsDecided => !IsCareer && ball!.BallResult != BallResult.Unknow;

	void StandUp()
	{
		if (IsDecided)
		{
			StayDown();
			return;
		}
		if (!NeedReturnCheck)
			keeper.StateMachine.Stop();
		var settings = GameConfigurations.Instance;
		var speed = IsMine ? settings.GetMyConfig<float>("AnimationGetUpSpeed") : settings.GetOppConfig<float>("AnimationGetUpSpeed");
		if (IsSeriesKeeper)
			speed *= SeriesSpeed;
		if (MathF.Abs(speed) > 0.0001f)
			AnimationSpeed = speed;

		if (GetStandUp(keeper.GetAnimationCurrentClipId()) is { } standUp)
		{
			StartReturn(standUp.LateralMovement);
			keeper.SetAnimationClip(standUp.Clip, true, StandUpOverTime, _ => ReStartKeep(true), true);
		}
		else
			ReStartKeep(false);
	}

	// After the shot is decided, a keeper on the ground stays there. A keeper who landed on their feet reacts to the result.
	void StayDown()
	{
		keeper.StateMachine.Stop();
		var clip = keeper.GetAnimationCurrentClipId();
		if (clip == AnimationId.GkLanding90WB || GetStandUp(clip) == null && ball!.BallState != BallState.BeHold)
			VC_Shooting7.PlayKeeperReaction(keeper, beaten: ball!.BallResult == BallResult.Goal);
	}

	// Stops the get-up animation if the round ends or is replayed before the keeper is on their feet.
	void CancelStandUp()
	{
		roundState.ReturnDistance = 0;
		keeper.CleanAnimationClips();
		AnimationManager.Instance.ResetSpeed();
	}

	void ReStartKeep(bool needCalAniOffset) => After(0, () =>
	{
		AnimationManager.Instance.ResetSpeed();
		SwitchAni(needCalAniOffset);
	});

	void SwitchAni(bool needCalAniOffset)
	{
		FinishReturn();
		if (needCalAniOffset && lateralMovements.TryGetValue(keeper.GetAnimationCurrentClipId(), out var lateralMovement))
		{
			keeper.Animator!.NormalizedTime = 1;
			keeper.Animator.Update(0);
			var keeperAnchor = Dummys.Instance.GetDummyTransform(Dummys.DummyType.DummyGK)!.Position;
			var x = CoordinateSysExt.ToEngineVector3(keeper.GetPosition()).X + lateralMovement;
			var position = CoordinateSysExt.ToMyVector3(new(x, keeperAnchor.Y, keeperAnchor.Z));
			keeper.SetPosition(position.X, position.Y, position.Z);
		}
		if (NeedReturnCheck && CheckReturn())
			MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgKeeperReuturnStart));
		else if (IsDecided)
		{
			// The keeper's position now includes the sideways movement of the get-up animation. Switch to the default pose, because the last pose of
			// that animation would move the keeper's model sideways a second time.
			keeper.SetAnimationClip(AnimationId.GkReady);
			VC_Shooting7.PlayKeeperReaction(keeper, beaten: ball!.BallResult == BallResult.Goal);
		}
		else
			ResetPlayer();
	}

	bool CheckReturn()
	{
		var x = CoordinateSysExt.ToEngineVector3(keeper.GetPosition()).X;
		return x < goal!.GetLeftPoint().X + PostDistance || x > goal.GetRightPoint().X - PostDistance;
	}

	void ResetPlayer()
	{
		keeper.StateMachine.StartPlayerStateMachine();
		keeper.SetCanOperate(true);
		HaveDived = false;
	}
}
