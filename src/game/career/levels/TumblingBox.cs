using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Simulates how an object falls over when the ball hits it. Lengths are in metres, and times in seconds.</summary>
public sealed class TumblingBox
{
	const int Parts = 16;
	const float Gravity = 9.81f, Friction = 0.45f, Bounce = 0.2f, PushOut = 0.15f, RestSpeed = 0.08f, RestTime = 0.3f;

	readonly Node node;
	readonly Bounds? seat;
	readonly Vector3 half, middle, inertia;
	readonly float mass;
	Vector3 place, speed, spin;
	Quaternion turn;
	float restingTime;
	bool awake;

	/// <param name="seat">
	/// The bounds of the chair's seat if the object to knock over stands on a chair, or null if it stands on the ground
	/// </param>
	public TumblingBox(Node node, Bounds? seat)
	{
		(this.node, this.seat) = (node, seat);
		var body = node.FindChildRecursive("Body");
		half = (body?.Get<Collider>()?.Size ?? Vector3.One) / 2 * node.Scale;
		middle = (body?.LocalPosition ?? Vector3.Zero) * node.Scale;
		mass = body?.Get<ModelFacts>()?.Number("mass") ?? 1;
		var square = half * half;
		inertia = mass / 3 * new Vector3(square.Y + square.Z, square.X + square.Z, square.X + square.Y);
		turn = node.Rotation;
		place = node.Position + Vector3.Transform(middle, turn);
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
		var part = seconds / Parts;
		var ballSpeed = (ballTo - ballFrom) / seconds;
		for (var i = 1; i <= Parts; i++)
		{
			if (CollideWithBall(Vector3.Lerp(ballFrom, ballTo, (float)i / Parts), ballSpeed, ballRadius))
				touched = awake = true;
			if (awake)
				Move(part);
		}
		if (!awake)
			return false;
		restingTime = speed.Length() < RestSpeed && spin.Length() < RestSpeed * 4 ? restingTime + seconds : 0;
		node.SetPose(place - Vector3.Transform(middle, turn), turn);
		return touched;
	}

	void Move(float seconds)
	{
		speed.Y -= Gravity * seconds;
		for (var pass = 0; pass < 4; pass++)
			ResolveContacts();
		place += speed * seconds;
		turn = Quaternion.Normalize(turn + new Quaternion(spin * (seconds / 2), 0) * turn);
		spin *= 1 - 0.6f * seconds;
	}

	void ResolveContacts()
	{
		for (var i = 0; i < 8; i++)
		{
			var corner = place + Vector3.Transform(Corner(half, i), turn);
			if (corner.Y < 0)
			{
				OnFloor = true;
				Push(corner, Vector3.UnitY, -corner.Y, Vector3.Zero);
			}
			if (seat is not { } below)
				continue;
			if (below.Contains(corner))
				Push(corner, Vector3.UnitY, below.Max.Y - corner.Y, Vector3.Zero);
			var edge = below.Center + Corner(below.Size / 2, i);
			if (Depth(edge) is var (normal, depth))
				Push(edge, -normal, depth, Vector3.Zero);
		}
	}

	static Vector3 Corner(Vector3 half, int i) => half * new Vector3((i & 1) * 2 - 1, (i & 2) - 1, (i & 4) / 2 - 1);

	/// <summary>Returns how deep a point is inside the box, and the shortest direction to the outside. Null if the point is outside.</summary>
	(Vector3 Normal, float Depth)? Depth(Vector3 point)
	{
		var local = Vector3.Transform(point - place, Quaternion.Conjugate(turn));
		var left = half - Vector3.Abs(local);
		if (left.X <= 0 || left.Y <= 0 || left.Z <= 0)
			return null;
		var (axis, depth) = left.X <= left.Y && left.X <= left.Z ? (Vector3.UnitX * MathF.Sign(local.X), left.X)
			: left.Y <= left.Z ? (Vector3.UnitY * MathF.Sign(local.Y), left.Y) : (Vector3.UnitZ * MathF.Sign(local.Z), left.Z);
		return (Vector3.Transform(axis, turn), depth);
	}

	bool CollideWithBall(Vector3 ball, Vector3 ballSpeed, float radius)
	{
		var local = Vector3.Transform(ball - place, Quaternion.Conjugate(turn));
		var nearest = Vector3.Clamp(local, -half, half);
		var away = nearest - local;
		if (away.Length() is var distance && distance >= radius)
			return false;
		var normal = distance > 0 ? Vector3.Transform(away / distance, turn)
			: ballSpeed.LengthSquared() > 0 ? Vector3.Normalize(ballSpeed)
			: Vector3.UnitZ;
		Push(place + Vector3.Transform(nearest, turn), normal, 0, ballSpeed);
		return true;
	}

	/// <summary>Pushes the box away from another object.</summary>
	void Push(Vector3 at, Vector3 normal, float depth, Vector3 otherSpeed)
	{
		var arm = at - place;
		var relativeVelocity = speed + Vector3.Cross(spin, arm) - otherSpeed;
		var closing = Vector3.Dot(relativeVelocity, normal);
		place += normal * depth * PushOut;
		if (closing >= 0)
			return;

		var impulse = -(1 + (closing < -0.5f ? Bounce : 0)) * closing / GetMobility(arm, normal);
		Apply(arm, normal * impulse);
		var along = relativeVelocity - normal * closing;
		if (along.Length() is not (> 1e-4f and var sliding))
			return;
		var direction = along / sliding;
		Apply(arm, -direction * MathF.Min(sliding / GetMobility(arm, direction), Friction * impulse));
	}

	/// <summary>
	/// Returns the inverse effective mass of the box. It says how much a push at a point of the box changes the speed of that point.
	/// </summary>
	float GetMobility(Vector3 arm, Vector3 direction) =>
		1 / mass + Vector3.Dot(Vector3.Cross(ToAngularSpeed(Vector3.Cross(arm, direction)), arm), direction);

	Vector3 ToAngularSpeed(Vector3 momentum) => Vector3.Transform(Vector3.Transform(momentum, Quaternion.Conjugate(turn)) / inertia, turn);

	void Apply(Vector3 arm, Vector3 impulse)
	{
		speed += impulse / mass;
		spin += ToAngularSpeed(Vector3.Cross(arm, impulse));
	}
}
