/*
 * Poses one shared body model like a player's current animation and reads collision shapes from
 * it. Player passes in its clip, progress, position and rotation, and both queries move the body
 * through Pose before they read any shape. Player reaches the body through the static instance,
 * which is set on creation, and also scales it when a skill resizes the keeper.
 */
using System.Numerics;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>An invisible copy of the keeper that provides the collision shapes for any pose.</summary>
public sealed class PlayerColliderHelper : QuadColliderEntity
{
	/// <summary>
	/// Holds the same Box objects as keeperColliders, so updating a box here also updates the
	/// returned list.
	/// </summary>
	readonly List<(Node Node, Collider Shape, Box Box)> parts = [];
	readonly List<Box> keeperColliders = [];

	public static PlayerColliderHelper? Instacne { get; private set; }

	protected override void OnCreated()
	{
		base.OnCreated();
		Instacne = this;
	}

	public override Etype GetEntityType() => Etype.ColliderModel;

	public override Animator? Animator
	{
		get
		{
			if (animator.Live() != null)
				return animator;
			animator = Node.GetBelow<Animator>();
			if (animator != null)
				InitSplitAnimMode();
			return animator;
		}
	}

	public List<Polygon2D> GetPlayerColliders(AnimationId animationId, float norTime, Vector3 playerPos, Quaternion playerRotation)
	{
		var euler = Rotations.ToEuler(playerRotation);
		Pose(animationId, norTime, playerPos, Rotations.FromEuler(euler.X, euler.Y, 90));
		return GetAllPolygonColliders();
	}

	/// <summary>Returns the keeper's collision boxes for a pose. The next call changes the returned boxes, so don't store them.</summary>
	public List<Box> GetBoxPlayerColliders(AnimationId animationId, float norTime, Vector3 playerPos, Quaternion playerRotation)
	{
		if (parts.Count == 0)
			FindParts();
		var euler = Rotations.ToEuler(playerRotation);
		Pose(animationId, norTime, playerPos, Rotations.FromEuler(euler.X, -180, euler.Z));
		foreach (var (node, shape, box) in parts)
		{
			// Extends are half sizes: a side of 20 on a node scaled by 1.5 gives 20 / 2 * 1.5 =
			// 15.
			box.Extends = shape.Size / 2 * node.Scale;
			box.Center = node.Position;
			box.Rotation = node.Rotation;
		}
		return keeperColliders;
	}

	void FindParts()
	{
		foreach (var node in CoordinateSysExt.GetChilds(Node, static n => n.Name.StartsWith("col_", StringComparison.OrdinalIgnoreCase)) ?? [])
			if (node.Get<Collider>() is { } shape)
			{
				Box box = new() { Name = node.Name };
				parts.Add((node, shape, box));
				keeperColliders.Add(box);
			}
	}

	void Pose(AnimationId animationId, float norTime, Vector3 newPosition, Quaternion newRotation)
	{
		SetPosition(newPosition);
		// In the ready pose, the rotation from the caller is ignored.
		SetRotation(animationId == AnimationId.GkReady ? Rotations.Around(Vector3.UnitY, 180) : newRotation);
		CurrentAnimationName = AnimationIdToName(animationId);
		PlayAnim(CurrentAnimationName, norTime);
		// Advancing by zero time applies the pose now, before the caller reads the nodes.
		UpdateAnimator(0);
	}
}
