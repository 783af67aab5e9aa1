using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>An iron ball that is chained to a player's foot and dragged across the grass.</summary>
public sealed class DraggedWeight : Component
{
	/// <summary>The length of the chain between the player's foot and the iron ball, in metres.</summary>
	const float ChainLength = 1;

	/// <summary>The radius of the iron ball that is chained to the player's foot, in metres.</summary>
	const float WeightRadius = 0.21f;

	Vector3 weightPosition;

	/// <summary>The foot that the iron ball is chained to, or null.</summary>
	public Node? Foot
	{
		get;
		set => (field, weightPosition) = (value, (value?.Position ?? default) + Vector3.UnitX);
	}

	protected override void OnLateUpdate()
	{
		if (Foot.Live() is not { } foot)
			return;
		var footPosition = foot.Position;
		var (horizontalOffset, footHeightAboveWeight) = ((weightPosition - footPosition).ResetY(), footPosition.Y - WeightRadius);
		var horizontalDirection = horizontalOffset.LengthSquared() > 0 ? Vector3.Normalize(horizontalOffset) : Vector3.UnitX;
		var horizontalDistance = MathF.Sqrt(MathF.Max(0, ChainLength * ChainLength - footHeightAboveWeight * footHeightAboveWeight));
		weightPosition = footPosition + horizontalDirection * horizontalDistance - Vector3.UnitY * footHeightAboveWeight;

		var direction = Vector3.Normalize(weightPosition - footPosition);
		var rotation = new Quaternion(Vector3.Cross(Vector3.UnitX, direction), 1 + direction.X);
		(Node.Position, Node.Rotation) = (footPosition,
			rotation.LengthSquared() > 0.0001f ? Quaternion.Normalize(rotation) : new(0, 1, 0, 0));
	}
}
