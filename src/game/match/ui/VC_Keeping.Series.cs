using System.Numerics;

namespace ZT4.Client;

// In a series the balls keep coming, also while he lies on the grass.
public sealed partial class VC_Keeping
{
	/// <summary>How much faster than usual he is on his feet again, since the next ball waits for him.</summary>
	const float SeriesSpeed = 2.2f;

	static bool IsSeriesKeeper => IsCareer && PVEServer.Instance.CurrLevelInfo is { IsSeries: true };

	void RememberTargetBall() =>
		save.TargetBall = Ball.ActiveBalls.Find(static b => b is { BallState: BallState.Flying, BallResult: BallResult.Unknow }) ?? Ball.GetBall();

	/// <summary>A touch waits until he stands again. If its ball is past by then, or the next of a series not kicked yet, leaping would cost him that one.</summary>
	void DiscardLateDives()
	{
		if (HaveDived && (save.TargetBall is { BallResult: not BallResult.Unknow } || IsSeriesKeeper && save.TargetBall is { BallState: BallState.Ready }))
			save.CachedDivePoints.Clear();
	}

	/// <summary>Nobody stays on the grass for long when the next shooter is there.</summary>
	void ShortenLanding()
	{
		if (IsSeriesKeeper && keeper.StateMachine.GetPlayerState(PlayerStateEnum.PST_GK_DivingLanding) is { CurrentStateProgress: PlayerState.StateProgress.active })
			AnimationSpeed = SeriesSpeed;
	}

	/// <summary>He cannot step aside here, so he scrambles back to the middle while he gets up.</summary>
	/// <param name="x">scene units that the clip takes him aside</param>
	void StartReturn(float x)
	{
		if (!IsSeriesKeeper)
			return;
		keeper.StateMachine.Stop();
		save.ModelOffset = keeper.GetModel()?.LocalPosition ?? Vector3.Zero;
		save.FallPosition = keeper.GetPosition().Y;
		var middle = CoordinateSysExt.GetPosition(Dummys.Instance.GetDummyTransform(Dummys.DummyType.DummyGK)!).Y;
		var clip = CoordinateSysExt.ToMyVector3(new(x, 0, 0)).Y;
		save.ReturnDistance = middle - save.FallPosition - clip;
	}

	void UpdateReturn()
	{
		if (save.ReturnDistance != 0)
			SetReturnProgress(Math.Min(1, keeper.GetAnimationPercent() / StandUpOverTime));
	}

	void FinishReturn()
	{
		if (save.ReturnDistance != 0)
			SetReturnProgress(1);
		save.ReturnDistance = 0;
	}

	void SetReturnProgress(float share)
	{
		keeper.SetPosition(keeper.GetPosition() with { Y = save.FallPosition + save.ReturnDistance * share });
		if (keeper.GetModel() is { } model)
			model.LocalPosition = save.ModelOffset * (1 - share);
	}
}
