using System.Numerics;

namespace ZT4.Client;

// In a series the balls keep coming, also while he lies on the grass.
public sealed partial class VC_Keeping
{
	/// <summary>How much faster than usual he is on his feet again, since the next ball waits for him.</summary>
	const float SeriesHaste = 2.2f;

	static bool IsSeriesKeeper => IsCareer && PVEServer.Instance.CurrLevelInfo is { IsSeries: true };

	void NoteTouchedBall() =>
		save.TouchedFor = Ball.ActiveBalls.Find(static b => b is { BallState: BallState.Flying, BallResult: BallResult.Unknow }) ?? Ball.GetBall();

	/// <summary>A touch waits until he stands again. If its ball is past by then, or the next of a series not kicked yet, leaping would cost him that one.</summary>
	void ForgetLateTouches()
	{
		if (HaveDived && (save.TouchedFor is { BallResult: not BallResult.Unknow } || IsSeriesKeeper && save.TouchedFor is { BallState: BallState.Ready }))
			save.CachedDivePoints.Clear();
	}

	/// <summary>Nobody stays on the grass for long when the next shooter is there.</summary>
	void HastenLanding()
	{
		if (IsSeriesKeeper && keeper.StateMachine.GetPlayerState(PlayerStateEnum.PST_GK_DivingLanding) is { CurrentStateProgress: PlayerState.StateProgress.active })
			AnimationSpeed = SeriesHaste;
	}

	/// <summary>He cannot step aside here, so he scrambles back to the middle while he gets up.</summary>
	/// <param name="x">scene units that the clip takes him aside</param>
	void BeginWayBack(float x)
	{
		if (!IsSeriesKeeper)
			return;
		keeper.StateMachine.Stop();
		save.DrawnAside = keeper.GetModel()?.LocalPosition ?? Vector3.Zero;
		save.FellAt = keeper.GetPosition().Y;
		var middle = CoordinateSysExt.GetPosition(Dummys.Instance.GetDummyTransform(Dummys.DummyType.DummyGK)!).Y;
		var clip = CoordinateSysExt.ToMyVector3(new(x, 0, 0)).Y;
		save.WayBack = middle - save.FellAt - clip;
	}

	void GoWayBack()
	{
		if (save.WayBack != 0)
			StandOnWayBack(Math.Min(1, keeper.GetAnimationPercent() / StandUpOverTime));
	}

	void EndWayBack()
	{
		if (save.WayBack != 0)
			StandOnWayBack(1);
		save.WayBack = 0;
	}

	void StandOnWayBack(float share)
	{
		keeper.SetPosition(keeper.GetPosition() with { Y = save.FellAt + save.WayBack * share });
		if (keeper.GetModel() is { } model)
			model.LocalPosition = save.DrawnAside * (1 - share);
	}
}
