using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Moves a ball that was caught by a whirlwind in an upward spiral, with one turn per second.</summary>
public sealed class BallCollideVotexEffect : Component
{
	/// <summary>How high a whirlwind can lift the ball, in metres.</summary>
	const float MAX_HEIGHT = 5;

	/// <summary>How fast a whirlwind lifts the ball and moves it outwards, in metres per second.</summary>
	const float heightRiseSpeed = 1, radiusSpeed = 0.5f;

	Vector3 pivotPos;
	float height, radius;

	public void SetPivot(Vector3 position) => (pivotPos, radius) = (position, 0);

	protected override void OnUpdate()
	{
		if (pivotPos == Vector3.Zero || Win_MatchMenu.IsRoundPaused)
			return;
		var offset = Node.Position - pivotPos;
		if (radius == 0)
			(height, radius) = (offset.Y, offset.ResetY().Length());
		if (height < MAX_HEIGHT)
		{
			height += heightRiseSpeed * Clock.Delta;
			radius += radiusSpeed * Clock.Delta;
		}
		var direction = offset.ResetY() is var horizontal && horizontal.LengthSquared() > 0 ? Vector3.Normalize(horizontal) : Vector3.UnitX;
		Node.Position = pivotPos
			+ Vector3.Transform(direction, Rotations.Around(Vector3.UnitY, Clock.Delta * 360)) * radius + Vector3.UnitY * height;
	}
}
