using System.Numerics;

namespace Engine;

// Where it is seen between two steps of the logic. For drawing and for what follows it with the eye, never for rules.
partial class Node
{
	/// <summary>Metres. What goes further in one step was put there, and is not shown on its way.</summary>
	const float MaxStep = 3;

	(Vector3 Position, Quaternion Rotation, Vector3 Scale, Node? Parent) previous;

	/// <summary>The step that <see cref="previous"/> was taken in; -1 when it has been placed since.</summary>
	long movedIn = -1;

	public Matrix4x4 InterpolatedMatrix
	{
		get
		{
			if (!IsAnyInterpolated)
				return Matrix;
			var shown = InterpolatedLocal;
			for (var above = Parent; above != null; above = above.Parent)
				shown *= above.InterpolatedLocal;
			return shown;
		}
	}

	public Vector3 InterpolatedPosition => InterpolatedMatrix.Translation;

	public Quaternion InterpolatedRotation => IsAnyInterpolated ? (Parent?.InterpolatedRotation ?? Quaternion.Identity) * InterpolatedLocalRotation : Rotation;

	bool IsInterpolated => movedIn == LogicSteps.Number && previous.Parent == Parent && Vector3.DistanceSquared(previous.Position, localPosition) < MaxStep * MaxStep;

	bool IsAnyInterpolated => IsInterpolated || Parent is { IsAnyInterpolated: true };

	Quaternion InterpolatedLocalRotation => IsInterpolated ? Quaternion.Lerp(previous.Rotation, localRotation, LogicSteps.Blend) : localRotation;

	Matrix4x4 InterpolatedLocal
	{
		get
		{
			var share = IsInterpolated ? LogicSteps.Blend : 1;
			var local = Matrix4x4.CreateScale(Vector3.Lerp(previous.Scale, localScale, share)) * Matrix4x4.CreateFromQuaternion(InterpolatedLocalRotation);
			local.Translation = Vector3.Lerp(previous.Position, LocalPosition, share);
			return local;
		}
	}

	/// <summary>It was put where it is now, and is not shown on its way there.</summary>
	public void SkipInterpolation() => movedIn = -1;

	/// <summary>Comes before each change of the pose. What is moved between steps moves in every frame anyway.</summary>
	void RememberPose()
	{
		if (!LogicSteps.Running)
			movedIn = -1;
		else if (movedIn != LogicSteps.Number && Rect == null && ActiveInTree)
			(previous, movedIn) = ((localPosition, localRotation, localScale, Parent), LogicSteps.Number);
	}
}
