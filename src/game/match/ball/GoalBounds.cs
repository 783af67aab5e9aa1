using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>
/// The space that the ball must enter to score: the inside of the goal, or of an object that replaces the goal in a career level, such as a
/// bin.
/// </summary>
public sealed class GoalBounds : Component
{
	/// <summary>
	/// Returns the directions that the open sides of the goal face, in world coordinates. A ball that enters from another direction doesn't
	/// count as a goal.
	/// </summary>
	public Vector3[] GetEnterNormals()
	{
		var normals = Node.Get<ModelFacts>()?.Vectors("enterNormals") ?? [];
		return normals.Length == 0 ? [Node.Up] : [.. normals.Select(n => Vector3.Transform(n, Node.Rotation))];
	}
}
