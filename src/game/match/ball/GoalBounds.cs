using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>
/// The space that the ball must enter to score: the inside of the goal, or of an object that replaces the goal in a career level, such as a
/// bin.
/// </summary>
public sealed class GoalBounds : Component
{
	/// <summary>Returns the directions from which a ball must enter the goal to count, in world coordinates.</summary>
	public Vector3[] GetEnterNormals()
	{
		var normals = Node.Get<ModelExtras>()?.Vectors("enterNormals") ?? [];
		return normals.Length == 0 ? [Node.Up] : [.. normals.Select(n => Vector3.Transform(n, Node.Rotation))];
	}
}
