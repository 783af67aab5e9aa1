using System.Numerics;

namespace ZT4.Client;

// In a series the balls keep coming, also while he lies on the grass.
public sealed partial class VC_Keeping
{
	/// <summary>How much faster than usual he is on his feet again, since the next ball waits for him.</summary>
	const float SeriesHaste = 2.2f;

	/// <summary>The ball that the last touch was for.</summary>
	Ball? touchedFor;

	/// <summary>Game units to the side from where he fell to where he is to stand, beyond what the clip takes him.</summary>
	float wayBack, fellAt;

	/// <summary>Where he was drawn when he began to rise: a dive too far out is drawn inside the goal.</summary>
	Vector3 drawnAside;

	static bool IsSeriesKeeper => IsCareer && PVEServer.Instance.CurrLevelInfo is { IsSeries: true };

	void NoteTouchedBall() =>
		touchedFor = Ball.ActiveBalls.Find(static b => b is { BallState: BallState.Flying, BallResult: BallResult.Unknow }) ?? Ball.GetBall();

	/// <summary>A touch waits until he stands again. If its ball is past by then, or the next of a series not kicked yet, leaping would cost him that one.</summary>
	void ForgetLateTouches()
	{
		if (HaveDived && (touchedFor is { BallResult: not BallResult.Unknow } || IsSeriesKeeper && touchedFor is { BallState: BallState.Ready }))
			cachedDivePoints.Clear();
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
		drawnAside = keeper.GetModel()?.LocalPosition ?? Vector3.Zero;
		fellAt = keeper.GetPosition().Y;
		var middle = CoordinateSysExt.GetPosition(Dummys.Instance.GetDummyTransform(Dummys.DummyType.DummyGK)!).Y;
		var clip = CoordinateSysExt.ToMyVector3(new(x, 0, 0)).Y;
		wayBack = middle - fellAt - clip;
	}

	void GoWayBack()
	{
		if (wayBack != 0)
			StandOnWayBack(Math.Min(1, keeper.GetAnimationPercent() / StandUpOverTime));
	}

	void EndWayBack()
	{
		if (wayBack != 0)
			StandOnWayBack(1);
		wayBack = 0;
	}

	void StandOnWayBack(float share)
	{
		keeper.SetPosition(keeper.GetPosition() with { Y = fellAt + wayBack * share });
		if (keeper.GetModel() is { } model)
			model.LocalPosition = drawnAside * (1 - share);
	}
}
