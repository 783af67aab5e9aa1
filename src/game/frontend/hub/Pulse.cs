using Engine;

namespace ZT4.Client;

/// <summary>Makes a UI element grow and shrink repeatedly to attract attention.</summary>
public sealed class Pulse : Component
{
	public float Growth { get; set; } = 0.04f;

	public float Period { get; set; } = 1.2f;

	protected override void OnUpdate()
	{
		var size = 1 + Growth * (0.5f - 0.5f * MathF.Cos(Clock.RealNow / Period * MathF.Tau));
		Node.LocalScale = new(size, size, 1);
	}

	protected override void OnDisabled() => Node.LocalScale = System.Numerics.Vector3.One;
}
