using Zt4Proto;

namespace ZT4.Client;

// Back on his feet after a dive.
public sealed partial class VC_Keeping
{
	/// <summary>The place in the stand-up clip at which the keeper can act again.</summary>
	const float StandUpOverTime = 0.8f;

	/// <summary>Scene units from a post within which a series keeper walks back first.</summary>
	const float PostDistance = 1.5f;

	/// <summary>How a landed keeper rises, and how far the clip takes him sideways in the scene.</summary>
	static (AnimationId Clip, float X)? StandUpOf(AnimationId landing) => landing switch
	{
		AnimationId.GkShortJumpLNB => (AnimationId.gkSaveMiddleLNbGetUp, 1.58f),
		AnimationId.GkShortJumpRNB => (AnimationId.gkSaveMiddleRNbGetUp, -1.64f),
		AnimationId.GkLanding_45 or AnimationId.GkLanding45WB => (AnimationId.gkLanding45NBGetUp, -1.65f),
		AnimationId.GkLanding45Roll => (AnimationId.gkLandingBelow45NbGetUp, -2.091f),
		AnimationId.GkLanding135 or AnimationId.GkLanding135WB => (AnimationId.gkLanding135NBGetUp, 1.6f),
		AnimationId.GkLanding135Roll => (AnimationId.gk_landingOver135NBGetUp, 2.03f),
		_ => null,
	};

	static readonly Dictionary<AnimationId, float> sideways = Enum.GetValues<AnimationId>().Select(StandUpOf).OfType<(AnimationId Clip, float X)>()
		.DistinctBy(c => c.Clip).ToDictionary(c => c.Clip, c => c.X);

	static bool NeedReturnCheck => IsCareer && PVEServer.Instance.CurrLevelInfo?.levelType == PveLevelType.Shooting_Series;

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

		if (StandUpOf(keeper.GetAnimationCurrentClipId()) is { } rise)
		{
			StartReturn(rise.X);
			keeper.SetAnimationClip(rise.Clip, true, StandUpOverTime, _ => ReStartKeep(true), true);
		}
		else
			ReStartKeep(false);
	}

	// The kick is decided. Who lies on the grass stays so, and who caught the ball standing already shows it; who came down on his feet shows what he feels.
	void StayDown()
	{
		keeper.StateMachine.Stop();
		var clip = keeper.GetAnimationCurrentClipId();
		if (clip == AnimationId.GkLanding90WB || StandUpOf(clip) == null && ball!.BallState != BallState.BeHold)
			VC_Shooting7.PlayKeeperReaction(keeper, beaten: ball!.BallResult == BallResult.Goal);
	}

	// A round can end, or begin again as its replay, while he is still getting up.
	void CancelStandUp()
	{
		save.ReturnDistance = 0;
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
		if (needCalAniOffset && sideways.TryGetValue(keeper.GetAnimationCurrentClipId(), out var x))
		{
			keeper.Animator!.NormalizedTime = 1;
			keeper.Animator.Update(0);
			var spot = Dummys.Instance.GetDummyTransform(Dummys.DummyType.DummyGK)!.Position;
			var at = CoordinateSysExt.ToMyVector3(new(CoordinateSysExt.ToEngineVector3(keeper.GetPosition()).X + x, spot.Y, spot.Z));
			keeper.SetPosition(at.X, at.Y, at.Z);
		}
		if (NeedReturnCheck && CheckReturn())
			MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgKeeperReuturnStart));
		else if (IsDecided)
		{
			// The clip has taken him aside, and so has his place now: what he feels must not grow out of both.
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
		keeper.SetOperateChance(true);
		HaveDived = false;
	}
}
