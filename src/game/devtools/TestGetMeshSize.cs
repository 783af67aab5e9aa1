using Base;
using Engine;

namespace ZT4.Client;

/// <summary>Writes its model's size into the log.</summary>
public sealed class TestGetMeshSize : Component
{
	protected override void OnStarted()
	{
		if (Node.GetBelow<MeshRenderer>()?.WorldBounds.Size is { } size)
			Log.Info($"x: {size.X}   y: {size.Y}   z: {size.Z}");
	}
}
