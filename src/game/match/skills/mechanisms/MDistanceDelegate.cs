namespace ZT4.Client;

/// <summary>Holds up the skill's next group until the ball has come close enough to the goal.</summary>
public sealed class MDistanceDelegate : MechanismBase
{
	/// <summary>How far the ball must fly, and from where; scene metres along the shot.</summary>
	float dis = float.MaxValue, from;

	public override void Apply()
	{
		base.Apply();
		IsOver = false;
		if (Goal.GetGoal() is not { } goal || Dummys.Instance.GetDummyByStr("DummyBall" + Game.Instance.BallPosIndex, true) is not { } spot)
			return;
		from = spot.Position.Z;
		dis = (1 - GetConig<float>("DistanceToGoal")) * MathF.Abs(from - CoordinateSysExt.ToEngineVector3(goal.GetPosition()).Z);
	}

	public override void OnFixedUpdate()
	{
		if (!IsOver && ball is { } flying && dis <= MathF.Abs(CoordinateSysExt.ToEngineVector3(flying.GetPosition()).Z - from))
			IsOver = true;
	}

	public override void Revert() => (IsOver, dis, from) = (false, float.MaxValue, 0);
}
