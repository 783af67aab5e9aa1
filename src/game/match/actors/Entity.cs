using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// A thing that takes part in the match. Its logical place is the truth and its node only follows: it moves in steps of one
/// logic frame under constant acceleration, in game units and milliseconds, so that the same commands give the same match.
/// </summary>
public abstract partial class Entity : MonoBase
{
	/// <summary>Where it stood before the last step.</summary>
	protected Vector3 oldPosition;

	protected Vector3 position;
	Vector3 startPosition, startSpeed, speed, acceleration;
	float elapsed;
	Quaternion rotation = Quaternion.Identity, rotateSpeed = Quaternion.Identity;

	/// <summary>Solid shapes let it pass.</summary>
	[NoCopy]
	public bool IsKinematic { get; set; }

	/// <summary>Its node glides after it in the rendered frames instead of jumping each logic frame.</summary>
	[NoCopy]
	public bool InterpolateInView { get; set; }

	/// <summary>A point in the scene that a replay shows exactly; zero for none.</summary>
	[NoCopy]
	public Vector3 ReplayHitPos { get; set; }

	/// <summary>Game units per millisecond.</summary>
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

	/// <summary>Game units per square millisecond.</summary>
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

	/// <summary>The node's own scale.</summary>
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

	/// <summary>From here on it moves with its present speed and acceleration.</summary>
	public void StartNewSection() => (startPosition, startSpeed, elapsed) = (position, speed, 0);

	/// <summary>One logic frame of its movement.</summary>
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

	public void SetPosition(Vector3 place)
	{
		position = place;
		StartNewSection();
		if (!InterpolateInView)
			CoordinateSysExt.SetPosition(Node, place);
	}

	public void SetPosition(float x, float y, float z) => SetPosition(new(x, y, z));

	/// <summary>In game coordinates.</summary>
	public Vector3 GetPosition() => position;

	/// <summary>Where it will be after some milliseconds if nothing happens to it.</summary>
	public Vector3 GetFuturePosition(float t) => position + speed * t + acceleration * t * t * 0.5f;

	/// <summary>In scene space.</summary>
	public void SetRotation(Quaternion turn)
	{
		rotation = turn;
		if (!InterpolateInView)
			Node.Rotation = turn;
	}

	public Quaternion GetRotation() => rotation;

	/// <summary>The turn that its node makes in every step; none when it is the identity.</summary>
	public void SetRotateSpeed(Quaternion turn) => rotateSpeed = turn;

	public Quaternion GetRotateSpeed() => rotateSpeed;

	/// <summary>Once a rendered frame: the node glides after the logical place.</summary>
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
