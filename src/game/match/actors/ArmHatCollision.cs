using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>
/// Keeps a player's arms from passing through their hat, because the animations were made without hats. This has no effect on the match.
/// </summary>
public sealed class ArmHatCollision : Component
{
	/// <summary>The radius of an arm with its sleeve, in metres.</summary>
	const float ArmRadius = 0.055f;

	/// <summary>The length of the hand, relative to the forearm.</summary>
	const float RelativeHandLength = 0.4f;

	/// <summary>The number of segments into which a player's forearm is divided to test whether it passes through their hat.</summary>
	const int ArmSegments = 10;

	/// <summary>
	/// The maximum number of times per frame that a raised arm is moved out of the player's hat. Each time, only the deepest point is moved
	/// out, so another part of the arm may still be inside.
	/// </summary>
	const int MaxCorrections = 3;

	/// <summary>
	/// The shape of the hat in the collision test with the arms. 2 is an ellipsoid; higher values have sharper edges, like a brim.
	/// </summary>
	const float EdgeSharpness = 3;

	readonly List<(Node UpperArm, Node Forearm, Node Hand)> arms = [];
	Node? head;
	Matrix4x4 toHead;
	Vector3 hatCentre, hatHalfSize;

	protected override void OnStarted()
	{
		if (Node.GetBelow<SkinnedRenderer>() is not { Mesh: { } mesh } hat
			|| Array.IndexOf(hat.BoneNames, "Bip01 Head") is var i && (i < 0 || hat.Bones[i] is null))
			return;
		(head, toHead) = (hat.Bones[i]!, hat.InverseBind[i]);
		(hatCentre, hatHalfSize) = (mesh.Bounds.Center, mesh.Bounds.Size / 2 + new Vector3(ArmRadius));
		var body = head;
		while (body.Parent is { } above && body.Name != "Bip01")
			body = above;
		foreach (var side in "LR")
			if (body.FindChildRecursive($"Bip01 {side} UpperArm") is { } upperArm
				&& upperArm.FindChildRecursive($"Bip01 {side} Forearm") is { } forearm
				&& forearm.FindChildRecursive($"Bip01 {side} Hand") is { } hand)
				arms.Add((upperArm, forearm, hand));
	}

	protected override void OnLateUpdate()
	{
		if (head.Live() is not { } liveHead || !Node.ActiveInTree)
			return;
		var toWorld = toHead * liveHead.InterpolatedMatrix;
		if (!Matrix4x4.Invert(toWorld, out var toHat))
			return;
		foreach (var (upperArm, forearm, hand) in arms)
			for (var i = 0; i < MaxCorrections; i++)
			{
				if (FindDeepestPoint(forearm.InterpolatedPosition, hand.InterpolatedPosition, toHat) is not var (inside, outside))
					break;
				var shoulder = upperArm.InterpolatedPosition;
				var correction = Rotations.FromTo(Vector3.Transform(inside, toWorld) - shoulder,
					Vector3.Transform(outside, toWorld) - shoulder);
				upperArm.LocalRotation = Quaternion.Inverse(upperArm.Parent!.InterpolatedRotation)
					* correction * upperArm.InterpolatedRotation;
			}
	}

	/// <summary>
	/// Tests whether a player's arm passes through their hat. If so, returns the deepest point of the arm inside the hat, and the point on the
	/// hat's surface to which the arm must move. Both are in the hat's coordinates. Otherwise, returns null.
	/// </summary>
	(Vector3 Inside, Vector3 Outside)? FindDeepestPoint(Vector3 elbow, Vector3 wrist, in Matrix4x4 toHat)
	{
		var fingertips = wrist + (wrist - elbow) * RelativeHandLength;
		var (minRelativeDistance, deepest) = (0.99f, Vector3.Zero);
		for (var i = 0; i <= ArmSegments; i++)
		{
			var point = Vector3.Transform(Vector3.Lerp(elbow, fingertips, (float)i / ArmSegments), toHat) - hatCentre;
			var relativePoint = Vector3.Abs(point / hatHalfSize);
			var horizontal = new Vector2(relativePoint.X, relativePoint.Z).Length();
			var relativeDistance =
				MathF.Pow(MathF.Pow(horizontal, EdgeSharpness) + MathF.Pow(relativePoint.Y, EdgeSharpness), 1 / EdgeSharpness);
			if (relativeDistance < minRelativeDistance)
				(minRelativeDistance, deepest) = (relativeDistance, point);
		}
		return deepest == Vector3.Zero ? null : (hatCentre + deepest, hatCentre + deepest / minRelativeDistance);
	}
}
