using Base;
using Engine;

namespace ZT4.Client;

/// <summary>Logs the size of the model on its node.</summary>
public sealed class TestGetMeshSize : Component
{
	protected override void OnStarted()
	{
		if (Node.GetBelow<MeshRenderer>()?.WorldBounds.Size is { } size)
			Log.Info($"x: {size.X}   y: {size.Y}   z: {size.Z}");
	}
}
