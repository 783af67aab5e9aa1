using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Rotates its node around the vertical axis, by 100 degrees per second.</summary>
public sealed class Rotate : Component
{
	const float DegreesPerSecond = 100;

	[NoCopy]
	public Vector3 angle { get; set; }

	protected override void OnStarted() => angle = Node.Euler;

	protected override void OnUpdate() => Node.Euler = angle = angle with { Y = angle.Y + DegreesPerSecond * Clock.Delta };
}
