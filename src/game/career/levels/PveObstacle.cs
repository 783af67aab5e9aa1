using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// An obstacle in a career task. It stands still or moves from side to side, except for cars: they always drive to the right, then start
/// again on the left.
/// </summary>
public sealed class PveObstacle : Entity
{
	bool moveToRight, haveInitial;
	float moveSpeed = 1;

	/// <summary>The left and right ends of the obstacle's path, in world coordinates.</summary>
	Vector3 startPos, endPos;

	[NoCopy]
	public Etype EntityType { get; set; }

	public string type { get; private set; } = "";

	public override Etype GetEntityType() => EntityType;

	/// <summary>Creates an obstacle. Returns null if the model doesn't exist or if there are too many obstacles.</summary>
	/// <param name="type">The type of the obstacle, as in the table of career tasks</param>
	/// <param name="model">The name of the model, if there are several for this type</param>
	public static PveObstacle? Spawn(string type, string? model = null)
	{
		if (PveModels.Spawn(model ?? type) is not { } node)
			return null;
		var entityType = EntityManager.Instance.GetPveType();
		if (entityType == Etype.None)
		{
			node.Destroy();
			return null;
		}
		node.Active = true;
		var entity = node.Add<PveObstacle>();
		(entity.type, entity.EntityType) = (type, entityType);
		EntityManager.Instance.RegisterEntity(entity);
		return entity;
	}

	public void Remove()
	{
		EntityManager.Instance.RemoveEntityIfExsit(this);
		EntityManager.Instance.CollectPveType(EntityType);
		this.Live()?.Node.Destroy();
	}

	/// <summary>Whether the obstacle moves.</summary>
	public bool Moves => haveInitial;

	public Vector3 PathStart => startPos;

	public float MoveSpeed => moveSpeed;

	/// <summary>The height of the obstacle above the ground, in pitch coordinates.</summary>
	public float Top =>
		GetAllPolygonColliders().SelectMany(static outline => outline.rect.Where(static (_, i) => i > 0 && i % 2 == 0)).DefaultIfEmpty().Max();

	/// <summary>
	/// Moves the obstacle to a different position. If the obstacle moves by itself, its path keeps its left and right ends, and only its
	/// distance from the goal changes.
	/// </summary>
	public void MoveTo(Vector3 position)
	{
		if (haveInitial)
		{
			startPos.Z = endPos.Z = position.Z;
			position.X = Math.Clamp(position.X, startPos.X, endPos.X);
		}
		SetPosition(CoordinateSysExt.ToMyVector3(position));
	}

	bool IsStreaker => type == "streaker";

	/// <summary>Places an obstacle that doesn't move and faces the shooter.</summary>
	public void StandAt(Vector3 position)
	{
		SetPosition(CoordinateSysExt.ToMyVector3(position));
		SetRotation(Rotations.Look(-Vector3.UnitZ));
	}

	public void Initail(Vector3 startPosition, Vector3 endPosition, float moveSpeed, bool moveToRight)
	{
		if (IsStreaker)
		{
			InitSplitAnimMode();
			Node.GetOrAdd<Animator>();
			SetAnimationClip(AnimationId.StreakRun);
		}
		else
			Animator?.Play(PveModels.MoveClip);
		(startPos, endPos, this.moveSpeed, this.moveToRight) = (startPosition, endPosition, moveSpeed, moveToRight);
		SetPosition(CoordinateSysExt.ToMyVector3(moveToRight ? startPosition : endPosition));
		UpdateRotation();
		haveInitial = true;
	}

	void UpdateRotation() => SetRotation(Rotations.Around(Vector3.UnitY, moveToRight ? 90 : -90));

	public override void OnFixedUpdate()
	{
		if (!haveInitial)
		{
			if (Animator is { Enabled: true, Length: > 0 })
				UpdateAnimator(Time.DeltaTimeS);
			return;
		}
		UpdateAnimator(Time.DeltaTimeS);
		var position = CoordinateSysExt.ToEngineVector3(GetPosition())
			+ (moveToRight ? Vector3.UnitX : -Vector3.UnitX) * moveSpeed * Time.DeltaTimeS;
		if (moveToRight && position.X > endPos.X)
			if (type == "car")
				position = startPos;
			else
				moveToRight = false;
		else if (!moveToRight && position.X < startPos.X)
			moveToRight = true;
		SetPosition(CoordinateSysExt.ToMyVector3(position));
		UpdateRotation();
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (!(message is BallCollideInsideMsg { Who: var inside } && inside == EntityType
			|| message is BallCollideEdgeMsg { Who: var edge } && edge == EntityType))
			return;
		if (IsStreaker)
			SetAnimationClip(AnimationId.StreakHurt, true, 1, _ => SetAnimationClip(AnimationId.StreakRun), true);
		else if (type == "wall")
			Animator?.Play(PveModels.MoveClip);
	}
}
