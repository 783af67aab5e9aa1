using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Simulates how an object falls over when the ball hits it. Lengths are in metres, and times in seconds.</summary>
public sealed class TumblingBox
{
	const int StepsPerFrame = 16;
	const float Gravity = 9.81f, Friction = 0.45f, Bounce = 0.2f, SeparationFactor = 0.15f, RestSpeed = 0.08f, RestTime = 0.3f;

	readonly Node node;
	readonly Bounds? seat;
	readonly Vector3 halfSize, centreOffset, inertia;
	readonly float mass;
	Vector3 centre, velocity, angularVelocity;
	Quaternion rotation;
	float restingTime;
	bool isMoving;

	/// <param name="seat">
	/// The bounds of the chair's seat if the object to knock over stands on a chair, or null if it stands on the ground
	/// </param>
	public TumblingBox(Node node, Bounds? seat)
	{
		(this.node, this.seat) = (node, seat);
		var body = node.FindChildRecursive("Body");
		halfSize = (body?.Get<Collider>()?.Size ?? Vector3.One) / 2 * node.Scale;
		centreOffset = (body?.LocalPosition ?? Vector3.Zero) * node.Scale;
		mass = body?.Get<ModelExtras>()?.Number("mass") ?? 1;
		var squaredSize = halfSize * halfSize;
		inertia = mass / 3 * new Vector3(squaredSize.Y + squaredSize.Z, squaredSize.X + squaredSize.Z, squaredSize.X + squaredSize.Y);
		rotation = node.Rotation;
		centre = node.Position + Vector3.Transform(centreOffset, rotation);
	}

	/// <summary>Whether the object to knock over has touched the ground.</summary>
	public bool OnFloor { get; private set; }

	public bool Resting => restingTime >= RestTime;

	/// <summary>
	/// Simulates how the object to knock over moves while the ball flies from one position to another. Returns whether the ball has hit the
	/// object.
	/// </summary>
	public bool Step(float seconds, Vector3 ballFrom, Vector3 ballTo, float ballRadius)
	{
		var touched = false;
		var stepSeconds = seconds / StepsPerFrame;
		var ballVelocity = (ballTo - ballFrom) / seconds;
		for (var i = 1; i <= StepsPerFrame; i++)
		{
			if (CollideWithBall(Vector3.Lerp(ballFrom, ballTo, (float)i / StepsPerFrame), ballVelocity, ballRadius))
				touched = isMoving = true;
			if (isMoving)
				Move(stepSeconds);
		}
		if (!isMoving)
			return false;
		restingTime = velocity.Length() < RestSpeed && angularVelocity.Length() < RestSpeed * 4 ? restingTime + seconds : 0;
		node.SetPose(centre - Vector3.Transform(centreOffset, rotation), rotation);
		return touched;
	}

	void Move(float seconds)
	{
		velocity.Y -= Gravity * seconds;
		for (var iteration = 0; iteration < 4; iteration++)
			ResolveContacts();
		centre += velocity * seconds;
		rotation = Quaternion.Normalize(rotation + new Quaternion(angularVelocity * (seconds / 2), 0) * rotation);
		angularVelocity *= 1 - 0.6f * seconds;
	}

	void ResolveContacts()
	{
		for (var i = 0; i < 8; i++)
		{
			var corner = centre + Vector3.Transform(Corner(halfSize, i), rotation);
			if (corner.Y < 0)
			{
				OnFloor = true;
				Push(corner, Vector3.UnitY, -corner.Y, Vector3.Zero);
			}
			if (seat is not { } seatBounds)
				continue;
			if (seatBounds.Contains(corner))
				Push(corner, Vector3.UnitY, seatBounds.Max.Y - corner.Y, Vector3.Zero);
			var edge = seatBounds.Center + Corner(seatBounds.Size / 2, i);
			if (GetPenetration(edge) is var (normal, depth))
				Push(edge, -normal, depth, Vector3.Zero);
		}
	}

	static Vector3 Corner(Vector3 halfSize, int i) => halfSize * new Vector3((i & 1) * 2 - 1, (i & 2) - 1, (i & 4) / 2 - 1);

	/// <summary>Returns how deep a point is inside the box, and the shortest direction to the outside. Null if the point is outside.</summary>
	(Vector3 Normal, float Depth)? GetPenetration(Vector3 point)
	{
		var local = Vector3.Transform(point - centre, Quaternion.Conjugate(rotation));
		var depths = halfSize - Vector3.Abs(local);
		if (depths.X <= 0 || depths.Y <= 0 || depths.Z <= 0)
			return null;
		var (axis, depth) = depths.X <= depths.Y && depths.X <= depths.Z ? (Vector3.UnitX * MathF.Sign(local.X), depths.X)
			: depths.Y <= depths.Z ? (Vector3.UnitY * MathF.Sign(local.Y), depths.Y) : (Vector3.UnitZ * MathF.Sign(local.Z), depths.Z);
		return (Vector3.Transform(axis, rotation), depth);
	}

	bool CollideWithBall(Vector3 ballPosition, Vector3 ballVelocity, float radius)
	{
		var local = Vector3.Transform(ballPosition - centre, Quaternion.Conjugate(rotation));
		var nearest = Vector3.Clamp(local, -halfSize, halfSize);
		var toSurface = nearest - local;
		if (toSurface.Length() is var distance && distance >= radius)
			return false;
		var normal = distance > 0 ? Vector3.Transform(toSurface / distance, rotation)
			: ballVelocity.LengthSquared() > 0 ? Vector3.Normalize(ballVelocity)
			: Vector3.UnitZ;
		Push(centre + Vector3.Transform(nearest, rotation), normal, 0, ballVelocity);
		return true;
	}

	/// <summary>Pushes the box away from another object.</summary>
	void Push(Vector3 contact, Vector3 normal, float depth, Vector3 otherVelocity)
	{
		var lever = contact - centre;
		var relativeVelocity = velocity + Vector3.Cross(angularVelocity, lever) - otherVelocity;
		var closingSpeed = Vector3.Dot(relativeVelocity, normal);
		centre += normal * depth * SeparationFactor;
		if (closingSpeed >= 0)
			return;

		var impulse = -(1 + (closingSpeed < -0.5f ? Bounce : 0)) * closingSpeed / GetMobility(lever, normal);
		ApplyImpulse(lever, normal * impulse);
		var slidingVelocity = relativeVelocity - normal * closingSpeed;
		if (slidingVelocity.Length() is not (> 1e-4f and var slidingSpeed))
			return;
		var direction = slidingVelocity / slidingSpeed;
		ApplyImpulse(lever, -direction * MathF.Min(slidingSpeed / GetMobility(lever, direction), Friction * impulse));
	}

	/// <summary>
	/// Returns the inverse effective mass of the box. It says how much a push at a point of the box changes the speed of that point.
	/// </summary>
	float GetMobility(Vector3 lever, Vector3 direction) =>
		1 / mass + Vector3.Dot(Vector3.Cross(ToAngularVelocity(Vector3.Cross(lever, direction)), lever), direction);

	Vector3 ToAngularVelocity(Vector3 angularMomentum) =>
		Vector3.Transform(Vector3.Transform(angularMomentum, Quaternion.Conjugate(rotation)) / inertia, rotation);

	void ApplyImpulse(Vector3 lever, Vector3 impulse)
	{
		velocity += impulse / mass;
		angularVelocity += ToAngularVelocity(Vector3.Cross(lever, impulse));
	}
}
