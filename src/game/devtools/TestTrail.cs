using Engine;

namespace ZT4.Client;

/// <summary>Follows the press, five metres before the camera.</summary>
public sealed class TestTrail : Component
{
	const float Distance = 5;

	protected override void OnUpdate()
	{
		if (Pointer.Down && CameraManager.Instance?.CurrentCamera is { } eye)
			Node.Position = eye.ScreenToWorld(new(Pointer.Position, Distance));
	}
}
