using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Base class for everything that takes part in a match, such as the players, the ball and the goal. Entities move in fixed steps, so that
/// both clients calculate the same result.
/// </summary>
public abstract partial class Entity : MonoBase
{
	/// <summary>The position before the last step.</summary>
	protected Vector3 oldPosition;

	protected Vector3 position;
	Vector3 startPosition, startSpeed, speed, acceleration;
	float elapsed;
	Quaternion rotation = Quaternion.Identity, rotateSpeed = Quaternion.Identity;

	/// <summary>Whether the ball flies through obstacles and player walls. It still bounces off the goal and the keeper.</summary>
	[NoCopy]
	public bool IsKinematic { get; set; }

	/// <summary>
	/// Whether the node moves smoothly towards the entity's position in each rendered frame, instead of jumping in each logic frame.
	/// </summary>
	[NoCopy]
	public bool InterpolateInView { get; set; }

	/// <summary>
	/// Where the ball touches the keeper in a replay, in world coordinates. The ball is drawn there for one frame. Otherwise, its smoothed
	/// movement might never reach the keeper.
	/// </summary>
	[NoCopy]
	public Vector3 ReplayHitPos { get; set; }

	/// <summary>The speed, in centimetres per millisecond.</summary>
	[NoCopy]
	public Vector3 Speed
	{
		get => speed;
		set
		{
			speed = value;
			StartNewSection();
		}
	}

	/// <summary>The acceleration of the entity, in centimetres per square millisecond.</summary>
	[NoCopy]
	public Vector3 Acceleration
	{
		get => acceleration;
		set
		{
			acceleration = value;
			StartNewSection();
		}
	}

	/// <summary>The scale of the entity's node.</summary>
	[NoCopy]
	public virtual Vector3 Scale
	{
		get => Node.LocalScale;
		set => Node.LocalScale = value;
	}

	public abstract Etype GetEntityType();

	public virtual void ReciveMessage(IMessage message)
	{
	}

	protected override void OnCreated()
	{
		position = oldPosition = CoordinateSysExt.GetPosition(Node);
		rotation = Node.Rotation;
		rotateSpeed = Quaternion.Identity;
		StartNewSection();
	}

	/// <summary>
	/// Recalculates the entity's path from its current position and speed. Only needed after changing the fields directly, because the
	/// properties and SetPosition call this method themselves.
	/// </summary>
	public void StartNewSection() => (startPosition, startSpeed, elapsed) = (position, speed, 0);

	/// <summary>Moves the entity by one logic frame.</summary>
	public void UpdateEntity()
	{
		oldPosition = position;
		elapsed += Time.DeltaTimeMs;
		position = startPosition + startSpeed * elapsed + acceleration * elapsed * elapsed * 0.5f;
		speed = startSpeed + acceleration * elapsed;
		SetPosition(position);
		if (rotateSpeed != Quaternion.Identity)
			Node.Rotation = Quaternion.Normalize(rotateSpeed * Node.Rotation);
	}

	public void SetPosition(Vector3 newPosition)
	{
		position = newPosition;
		StartNewSection();
		if (!InterpolateInView)
			CoordinateSysExt.SetPosition(Node, newPosition);
	}

	public void SetPosition(float x, float y, float z) => SetPosition(new(x, y, z));

	/// <summary>Returns the position, in pitch coordinates.</summary>
	public Vector3 GetPosition() => position;

	/// <summary>Returns where the entity will be after the given time in milliseconds, if nothing stops or deflects it.</summary>
	public Vector3 GetFuturePosition(float t) => position + speed * t + acceleration * t * t * 0.5f;

	/// <summary>Sets the rotation, in world coordinates.</summary>
	public void SetRotation(Quaternion newRotation)
	{
		rotation = newRotation;
		if (!InterpolateInView)
			Node.Rotation = newRotation;
	}

	public Quaternion GetRotation() => rotation;

	/// <summary>Sets how far the entity rotates in each logic frame.</summary>
	public void SetRotateSpeed(Quaternion rotationPerFrame) => rotateSpeed = rotationPerFrame;

	public Quaternion GetRotateSpeed() => rotateSpeed;

	/// <summary>Moves the node smoothly towards the entity's position in each rendered frame.</summary>
	public override void OnRenderUpdate()
	{
		if (!InterpolateInView)
			return;

		if (ReplayHitPos != Vector3.Zero && FrameManager.Instance.Replaying)
		{
			Node.Position = ReplayHitPos;
			ReplayHitPos = Vector3.Zero;
		}
		else
			Node.Position = Vector3.Lerp(Node.Position, CoordinateSysExt.ToEngineVector3(position), Math.Min(Clock.Delta * 10, 1));
	}
}
