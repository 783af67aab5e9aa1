using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>The space behind the goal line, and from where a ball may enter it.</summary>
public sealed class GoalBounds : Component
{
	/// <summary>The directions in the world; its own upwards when it names none.</summary>
	public Vector3[] GetEnterNormals()
	{
		// Models bring theirs along, in their own space.
		var normals = Node.Get<ModelFacts>()?.Vectors("enterNormals") ?? [];
		return normals.Length == 0 ? [Node.Up] : [.. normals.Select(n => Vector3.Transform(n, Node.Rotation))];
	}
}
