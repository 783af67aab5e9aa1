namespace ZT4.Client;

/// <summary>Delays the skill's next effects until the ball is close enough to the goal.</summary>
public sealed class MDistanceDelegate : MechanismBase
{
	/// <summary>How far the ball has to fly before the skill's next effects start, in metres along the pitch.</summary>
	float requiredDistance = float.MaxValue;

	/// <summary>The Z coordinate of the kick spot in the scene, in metres.</summary>
	float kickSpotZ;

	public override void Apply()
	{
		base.Apply();
		IsOver = false;
		if (Goal.GetGoal() is not { } goal || Dummys.Instance.GetDummyByStr("DummyBall" + Game.Instance.BallPosIndex, true) is not { } spot)
			return;
		kickSpotZ = spot.Position.Z;
		requiredDistance = (1 - GetConig<float>("DistanceToGoal"))
			* MathF.Abs(kickSpotZ - CoordinateSysExt.ToEngineVector3(goal.GetPosition()).Z);
	}

	public override void OnFixedUpdate()
	{
		if (!IsOver && ball is { } flying
			&& requiredDistance <= MathF.Abs(CoordinateSysExt.ToEngineVector3(flying.GetPosition()).Z - kickSpotZ))
			IsOver = true;
	}

	public override void Revert() => (IsOver, requiredDistance, kickSpotZ) = (false, float.MaxValue, 0);
}
