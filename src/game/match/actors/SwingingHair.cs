using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Simulates a ponytail that swings when the player moves.</summary>
public sealed class SwingingHair : Component
{
	/// <summary>The bone that moves the ponytail.</summary>
	const string BoneName = "Bip01 HeadNub";

	/// <summary>The length of the ponytail, in metres.</summary>
	const float Length = 0.3f;

	/// <summary>How far the ponytail can move into the player's neck, in metres.</summary>
	const float MaxNeckOverlap = 0.02f;

	/// <summary>How far the head can move in one frame before the simulation of the ponytail restarts, in metres.</summary>
	const float MaxHeadMovement = 0.8f;

	const float SpringForce = 130;

	const float Damping = 7;

	/// <summary>How much the ponytail of a player who stands still tilts with the head, from 0 to 1. At 0, it hangs straight down.</summary>
	const float Stiffness = 0.5f;

	/// <summary>How long the ponytail lags behind the head because of air resistance, in seconds.</summary>
	const float AirDelay = 0.015f;

	/// <summary>The maximum length of a simulation step, in seconds. Longer frames are divided into several steps.</summary>
	const float MaxStep = 0.03f;

	Node? bone;
	Vector3 restPosition, root, restTip, headCentre, tip, speed, lastRoot;
	Quaternion restRotation;

	/// <summary>Where the ponytail is attached, in the coordinates of the hair's model.</summary>
	public Vector3 AttachmentPoint { get; set; }

	protected override void OnStarted()
	{
		if (Node.GetBelow<SkinnedRenderer>() is not { } hair
			|| Array.IndexOf(hair.BoneNames, BoneName) is var i && (i < 0 || hair.Bones[i] is not { Parent: not null }))
			return;
		bone = hair.Bones[i]!;
		(restPosition, restRotation) = (bone.LocalPosition, bone.LocalRotation);
		var toHead = hair.InverseBind[i] * Matrix4x4.CreateFromQuaternion(restRotation) * Matrix4x4.CreateTranslation(restPosition);
		root = Vector3.Transform(AttachmentPoint, toHead);
		restTip = Vector3.Transform(AttachmentPoint + new Vector3(0, -0.96f, -0.28f) * Length, toHead);
		headCentre = Vector3.Transform(AttachmentPoint with { Z = 0 }, toHead);
		lastRoot = new(float.MaxValue);
	}

	protected override void OnDestroyed()
	{
		if (bone.Live() is { } liveBone)
			(liveBone.LocalPosition, liveBone.LocalRotation) = (restPosition, restRotation);
	}

	protected override void OnLateUpdate()
	{
		if (bone.Live() is not { Parent: { } head } tail || Win_MatchMenu.IsRoundPaused)
			return;
		var matrix = head.InterpolatedMatrix;
		var (rootPosition, restTipPosition, inwards) = (Vector3.Transform(root, matrix), Vector3.Transform(restTip, matrix),
			Vector3.Normalize(Vector3.TransformNormal(headCentre - root, matrix)));
		var length = Vector3.Distance(rootPosition, restTipPosition);
		var targetTip = rootPosition
			+ Vector3.Normalize(Vector3.Lerp(-Vector3.UnitY, (restTipPosition - rootPosition) / length, Stiffness)) * length;
		if (Vector3.Distance(rootPosition, lastRoot) > MaxHeadMovement)
			(tip, speed, lastRoot) = (targetTip, default, rootPosition);
		// Air resistance holds the ponytail back while the player runs.
		var headVelocity = (rootPosition - lastRoot) / MathF.Max(Clock.Delta, 0.001f);
		targetTip -= headVelocity * AirDelay;
		lastRoot = rootPosition;
		for (var timeLeft = Clock.Delta; timeLeft > 0; timeLeft -= MaxStep)
		{
			var step = MathF.Min(timeLeft, MaxStep);
			speed = headVelocity + (speed + (targetTip - tip) * SpringForce * step - headVelocity) * MathF.Exp(-Damping * step);
			tip += speed * step;
		}
		tip -= inwards * MathF.Max(Vector3.Dot(tip - restTipPosition, inwards) - MaxNeckOverlap, 0);
		tip = rootPosition + Vector3.Normalize(tip - rootPosition) * length;

		if (!Matrix4x4.Invert(matrix, out var toHead))
			return;
		var rotation = Rotations.FromTo(restTip - root, Vector3.TransformNormal(tip - rootPosition, toHead));
		(tail.LocalPosition, tail.LocalRotation) = (root + Vector3.Transform(restPosition - root, rotation), rotation * restRotation);
	}
}
