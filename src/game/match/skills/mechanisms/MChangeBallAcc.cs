namespace ZT4.Client;

/// <summary>Makes the flying ball fall faster or slower.</summary>
public sealed class MChangeBallAcc : MechanismBase
{
	public override void Apply()
	{
		base.Apply();
		if (ball is { } flying)
			flying.Acceleration = flying.Acceleration with { Z = -MathF.Abs(GetConig<float>("BallGravity")) };
	}
}
