using Engine;

namespace ZT4.Client;

/// <summary>Moves its node to the pointer while the mouse button is pressed.</summary>
public sealed class TestTrail : Component
{
	const float Distance = 5;

	protected override void OnUpdate()
	{
		if (Pointer.Down && CameraManager.Instance?.CurrentCamera is { } camera)
			Node.Position = camera.ScreenToWorld(new(Pointer.Position, Distance));
	}
}
