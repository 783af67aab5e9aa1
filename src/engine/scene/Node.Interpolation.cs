using System.Numerics;

namespace Engine;

// Where it is seen between two steps of the logic. For drawing and for what follows it with the eye, never for rules.
partial class Node
{
	/// <summary>Metres. What goes further in one step was put there, and is not shown on its way.</summary>
	const float LongestStep = 3;

	(Vector3 Position, Quaternion Rotation, Vector3 Scale, Node? Parent) before;

	/// <summary>The step that <see cref="before"/> was taken in; -1 when it has been placed since.</summary>
	long movedIn = -1;

	public Matrix4x4 InterpolatedMatrix
	{
		get
		{
			if (!AnyOnItsWay)
				return Matrix;
			var shown = ShownLocal;
			for (var above = Parent; above != null; above = above.Parent)
				shown *= above.ShownLocal;
			return shown;
		}
	}

	public Vector3 InterpolatedPosition => InterpolatedMatrix.Translation;

	public Quaternion InterpolatedRotation => AnyOnItsWay ? (Parent?.InterpolatedRotation ?? Quaternion.Identity) * ShownTurn : Rotation;

	bool OnItsWay => movedIn == LogicSteps.Number && before.Parent == Parent && Vector3.DistanceSquared(before.Position, localPosition) < LongestStep * LongestStep;

	bool AnyOnItsWay => OnItsWay || Parent is { AnyOnItsWay: true };

	Quaternion ShownTurn => OnItsWay ? Quaternion.Lerp(before.Rotation, localRotation, LogicSteps.Blend) : localRotation;

	Matrix4x4 ShownLocal
	{
		get
		{
			var share = OnItsWay ? LogicSteps.Blend : 1;
			var local = Matrix4x4.CreateScale(Vector3.Lerp(before.Scale, localScale, share)) * Matrix4x4.CreateFromQuaternion(ShownTurn);
			local.Translation = Vector3.Lerp(before.Position, LocalPosition, share);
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
			(before, movedIn) = ((localPosition, localRotation, localScale, Parent), LogicSteps.Number);
	}
}
