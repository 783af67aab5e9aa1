using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>The space behind the goal line, and the directions from which the ball may enter it.</summary>
public sealed class GoalBounds : Component
{
	/// <summary>Returns the directions from which the ball may enter the goal, in world coordinates.</summary>
	public Vector3[] GetEnterNormals()
	{
		var normals = Node.Get<ModelFacts>()?.Vectors("enterNormals") ?? [];
		return normals.Length == 0 ? [Node.Up] : [.. normals.Select(n => Vector3.Transform(n, Node.Rotation))];
	}
}
