using System.Numerics;

namespace Engine;

// Interpolates the node's position between two logic frames. Only use the
// interpolated values for drawing, because the game logic must be deterministic.
partial class Node
{
	/// <summary>
	/// The longest movement that is interpolated, in metres. If a node moves further in one logic frame, it's assumed to be teleported.
	/// </summary>
	const float MaxStep = 3;

	(Vector3 Position, Quaternion Rotation, Vector3 Scale, Node? Parent) previous;

	/// <summary>The number of the logic frame in which the node's previous position was saved, or -1 to turn off interpolation.</summary>
	long lastMovedFrame = -1;

	public Matrix4x4 InterpolatedMatrix
	{
		get
		{
			if (!IsAnyInterpolated)
				return Matrix;
			var worldMatrix = InterpolatedLocal;
			for (var ancestor = Parent; ancestor != null; ancestor = ancestor.Parent)
				worldMatrix *= ancestor.InterpolatedLocal;
			return worldMatrix;
		}
	}

	public Vector3 InterpolatedPosition => InterpolatedMatrix.Translation;

	public Quaternion InterpolatedRotation =>
		IsAnyInterpolated ? (Parent?.InterpolatedRotation ?? Quaternion.Identity) * InterpolatedLocalRotation : Rotation;

	bool IsInterpolated =>
		lastMovedFrame == LogicFrame.Number && previous.Parent == Parent
		&& Vector3.DistanceSquared(previous.Position, localPosition) < MaxStep * MaxStep;

	bool IsAnyInterpolated => IsInterpolated || Parent is { IsAnyInterpolated: true };

	Quaternion InterpolatedLocalRotation =>
		IsInterpolated ? Quaternion.Lerp(previous.Rotation, localRotation, LogicFrame.Blend) : localRotation;

	Matrix4x4 InterpolatedLocal
	{
		get
		{
			var blend = IsInterpolated ? LogicFrame.Blend : 1;
			var local = Matrix4x4.CreateScale(Vector3.Lerp(previous.Scale, localScale, blend))
				* Matrix4x4.CreateFromQuaternion(InterpolatedLocalRotation);
			local.Translation = Vector3.Lerp(previous.Position, LocalPosition, blend);
			return local;
		}
	}

	/// <summary>Turns off interpolation for the node's last movement, so that the node appears at its current position immediately.</summary>
	public void SkipInterpolation() => lastMovedFrame = -1;

	/// <summary>
	/// Saves the node's position, rotation and scale before they change, so that the movement can be interpolated. If they change outside of a
	/// logic frame, the node moves immediately, without interpolation.
	/// </summary>
	void RememberPose()
	{
		if (!LogicFrame.Running)
			lastMovedFrame = -1;
		else if (lastMovedFrame != LogicFrame.Number && Rect == null && ActiveInTree)
			(previous, lastMovedFrame) = ((localPosition, localRotation, localScale, Parent), LogicFrame.Number);
	}
}
