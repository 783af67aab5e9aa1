using Engine;

namespace ZT4.Client;

/// <summary>Rotates a UI element continuously, for example the light rays behind rewards.</summary>
public sealed class Turning : Component
{
	/// <summary>The speed, in degrees per second.</summary>
	public float Speed { get; set; } = 12;

	protected override void OnUpdate() => Node.LocalEuler = Node.LocalEuler with { Z = -Speed * Clock.RealNow % 360 };
}
