using Engine;

namespace ZT4.Client;

/// <summary>Turns for as long as it shows: the rays behind rewards.</summary>
public sealed class Turning : Component
{
	/// <summary>Degrees a second.</summary>
	public float Speed { get; set; } = 12;

	protected override void OnUpdate() => Node.LocalEuler = Node.LocalEuler with { Z = -Speed * Clock.RealNow % 360 };
}
