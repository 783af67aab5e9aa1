using System.Numerics;

namespace ZT4.Client;

// Gets the keeper ready for the next ball in a timed career task, in which several balls come until the time runs out.
public sealed partial class VC_Keeping
{
	/// <summary>In a timed career task, the keeper lands and gets up this many times faster than in a match.</summary>
	const float SeriesSpeed = 2.2f;

	static bool IsSeriesKeeper => IsCareer && PVEServer.Instance.CurrLevelInfo is { IsSeries: true };

	void RememberTargetBall() =>
		roundState.TargetBall = Ball.ActiveBalls.Find(static b => b is { BallState: BallState.Flying, BallResult: BallResult.Unknow })
			?? Ball.GetBall();

	/// <summary>
	/// If the player taps while the keeper is still on the ground, the keeper dives again after getting up. Cancels this second dive if the
	/// shot is already over or, in a timed career task, if the next ball hasn't been kicked yet.
	/// </summary>
	void DiscardLateDives()
	{
		if (HaveDived && (roundState.TargetBall is { BallResult: not BallResult.Unknow }
			|| IsSeriesKeeper && roundState.TargetBall is { BallState: BallState.Ready }))
			roundState.CachedDivePoints.Clear();
	}

	/// <summary>In a timed career task, shortens the time that the keeper lies on the ground.</summary>
	void ShortenLanding()
	{
		if (IsSeriesKeeper
			&& keeper.StateMachine.GetPlayerState(PlayerStateEnum.PST_GK_DivingLanding) is { CurrentStateProgress: PlayerState.StateProgress.active })
			AnimationSpeed = SeriesSpeed;
	}

	/// <summary>
	/// In a timed career task, moves the keeper back to the middle of the goal while they get up after a dive, because the player can't
	/// sidestep in career mode.
	/// </summary>
	/// <param name="clipMovement">How far the get-up animation itself moves the keeper sideways, in metres</param>
	void StartReturn(float clipMovement)
	{
		if (!IsSeriesKeeper)
			return;
		keeper.StateMachine.Stop();
		roundState.ModelOffset = keeper.GetModel()?.LocalPosition ?? Vector3.Zero;
		roundState.FallPosition = keeper.GetPosition().Y;
		var goalCentreY = CoordinateSysExt.GetPosition(Dummys.Instance.GetDummyTransform(Dummys.DummyType.DummyGK)!).Y;
		var clipDistance = CoordinateSysExt.ToMyVector3(new(clipMovement, 0, 0)).Y;
		roundState.ReturnDistance = goalCentreY - roundState.FallPosition - clipDistance;
	}

	void UpdateReturn()
	{
		if (roundState.ReturnDistance != 0)
			SetReturnProgress(Math.Min(1, keeper.GetAnimationPercent() / StandUpOverTime));
	}

	void FinishReturn()
	{
		if (roundState.ReturnDistance != 0)
			SetReturnProgress(1);
		roundState.ReturnDistance = 0;
	}

	void SetReturnProgress(float progress)
	{
		keeper.SetPosition(keeper.GetPosition() with { Y = roundState.FallPosition + roundState.ReturnDistance * progress });
		if (keeper.GetModel() is { } model)
			model.LocalPosition = roundState.ModelOffset * (1 - progress);
	}
}
