using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// An object that a skill throws at a player, such as a tomato, or a fake ball that flies to the goal next to the real one. Both clients
/// use the same random seed, so the object flies the same way on both.
/// </summary>
public sealed class ThrowItem : Entity
{
	/// <summary>How far above its target an object is aimed when it's thrown, in centimetres. This makes the object fly in an arc.</summary>
	const float AimHeight = 1000;

	/// <summary>The minimum distance between a fake ball and the real shot, as a share of the goal's width.</summary>
	const float MinSpread = 0.4f;

	/// <summary>
	/// The maximum number of attempts to find a random direction for a fake ball (a decoy) that clearly differs from the real shot. If all
	/// fail, the last direction is used.
	/// </summary>
	const int MaxAttempts = 100;

	const int MaxBounces = 3;

	/// <summary>
	/// A thrown object that follows its target hits it when fewer than this many logic frames of the flight remain. By then, the object is
	/// close enough to touch the target.
	/// </summary>
	const int HitTolerance = 2;

	/// <summary>
	/// Where a robot keeper dives if a fake ball deceives them, in pitch coordinates. Zero if there is no fake ball. The path of the fake ball
	/// itself is only chosen at the kick.
	/// </summary>
	public static Vector4 fakeBallTarget { get; private set; }

	Skill? belongedSkill;
	Vector3 target;
	Random _random = new(0);
	Etype targetEtype;
	bool startFly, isFakeBall, needCollideTest;
	int currentReboundTime;

	/// <summary>How long the thrown object has been flying, in milliseconds of logic time.</summary>
	float flightTime;

	/// <summary>How long the whole flight takes, in milliseconds of logic time.</summary>
	[NoCopy]
	public float ThrowItemFlyTime { get; set; }

	[NoCopy]
	public Etype EntityType { get; set; } = Etype.ThrowItem;

	/// <summary>The radius of the thrown object, in centimetres.</summary>
	[NoCopy]
	public float Radius { get; set; }

	/// <summary>Whether the thrown object has stopped moving.</summary>
	[NoCopy]
	public bool NeedStop { get; set; }

	/// <summary>
	/// Whether a thrown object follows its target, so that it always hits. Without this, the network delay could make it hit on only one
	/// client.
	/// </summary>
	[NoCopy]
	public bool FollowsTarget { get; set; }

	public override Etype GetEntityType() => EntityType;

	/// <summary>A random seed that is the same on both clients and different in each round.</summary>
	public static int SharedSeed =>
		unchecked(FrameManager.Instance.RandomSeed + (int)(DataCenter.Instance.OppPlayerMsg?.BasicData?.Id ?? 0) + (int)DataCenter.Instance.MyId);

	/// <summary>Throws an object. A fake ball only starts to fly when the real ball is kicked.</summary>
	/// <param name="target">The point at which the object is thrown, in pitch coordinates. Zero for a random point in the goal</param>
	/// <param name="targetType">The player whom the object can hit, or none for a fake ball</param>
	/// <param name="seedAdd">The index of the object if several are thrown together, so that each takes a different random path</param>
	public void Setup(Vector3 target, float flyTime, Etype targetType, Skill skill, int seedAdd)
	{
		_random = new(unchecked(SharedSeed + seedAdd));
		(this.target, ThrowItemFlyTime, targetEtype, belongedSkill) = (target, flyTime, targetType, skill);
		(currentReboundTime, startFly, needCollideTest, NeedStop) = (0, false, false, false);
		isFakeBall = EntityType.ToString().Contains("fakeball", StringComparison.OrdinalIgnoreCase);
		if (!isFakeBall)
		{
			Throw();
			return;
		}

		// A reused fake ball still has the velocity of its last flight. Reset this velocity, so that it doesn't influence the next flight.
		Speed = Vector3.Zero;
		Speed = ChooseDecoySpeed();
		var hit = AITool.GetBallHitPos(new() { BallParams = new() { Speed = 1, Direction = { Speed.X, Speed.Y, Speed.Z } } });
		fakeBallTarget = new(hit, 0);
		// Hide the fake ball until the real one is kicked.
		Node.Active = false;
	}

	/// <summary>
	/// Returns a random start velocity for the fake ball (a decoy), which flies in a clearly different direction from the real shot.
	/// </summary>
	Vector3 ChooseDecoySpeed()
	{
		float postY = Goal.GetGoal()!.MinEdge.Y, ballY = Ball.GetBall()!.GetPosition().Y;
		float minSpeed = (postY - ballY) / ThrowItemFlyTime, maxSpeed = (-postY - ballY) / ThrowItemFlyTime;
		var lateralSpeed = GetRandomFloat(minSpeed, maxSpeed);
		for (var attempts = 1;
			MathF.Abs(lateralSpeed - Speed.Y) < MinSpread * MathF.Abs(minSpeed - maxSpeed) && attempts < MaxAttempts;
			attempts++)
			lateralSpeed = GetRandomFloat(minSpeed, maxSpeed);
		return new(Speed.X + 0.1f, lateralSpeed, Ball.GetBall()!.m_initSpeed.Direction is [_, _, var up] ? up : 0);
	}

	float GetRandomFloat(float min, float max) => (float)_random.NextDouble() * (max - min) + min;

	public void Throw()
	{
		if (isFakeBall)
			Node.Active = true;
		var aim = target != Vector3.Zero ? target : AITool.GenerateFixedRandomGoalInnerPos((float)_random.NextDouble(), _random);
		var offset = aim - GetPosition();
		if (isFakeBall)
		{
			var shot = Ball.GetBall()!.m_initSpeed;
			ThrowItemFlyTime = AITool.GetBallArriveGoalTime(shot, 80);
			var height = AITool.GetBallToMaxHegiht(shot);
			SetPath(offset with { Z = height }, height);
			_ = _random.NextDouble();
			Speed = Speed with { Y = shot.Direction[1] };
			Speed = ChooseDecoySpeed();
			Acceleration = new(0, 0, -Player.GetKeeperConfig<float>("BallGravity"));
		}
		else
			SetPath(offset, AimHeight);
		SetRotateSpeed(Quaternion.Identity);
		(needCollideTest, startFly, flightTime) = (true, true, 0);
	}

	void SetPath(Vector3 offset, float height)
	{
		var velocity = AITool.CalSpeedByTimeAndHeight(offset, ThrowItemFlyTime, height, 0);
		Speed = new(velocity.X, velocity.Y, velocity.Z);
		Acceleration = new(0, 0, velocity.W);
	}

	/// <summary>Corrects the path of a flying object, so that it still reaches a target that has moved.</summary>
	public void RefreshCurve(Vector3 newTarget)
	{
		target = newTarget;
		if (startFly && needCollideTest && !NeedStop && ThrowItemFlyTime - flightTime is var timeLeft && timeLeft >= Time.DeltaTimeMs)
			Speed = AITool.CalSpeedByTime(target - GetPosition(), timeLeft, -Acceleration.Z, 0);
	}

	public Vector3 Target => target;

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (message.OpCode() == OPCODE_GAME.MsgBallShooted && belongedSkill != null && (isFakeBall || needCollideTest))
			Throw();
	}

	public override void OnFixedUpdate()
	{
		if (!startFly || NeedStop)
			return;
		if (currentReboundTime > MaxBounces)
		{
			Node.LocalPosition = Node.LocalPosition.ResetY();
			Node.LocalEuler = new(-26.12f, 0, 0);
			NeedStop = true;
			return;
		}
		if (isFakeBall)
			BounceOffFloor();
		if (!needCollideTest)
			return;
		UpdateEntity();
		if (isFakeBall)
			StopAtNet();
		flightTime += Time.DeltaTimeMs;
		CheckCollisions();
		if (FollowsTarget && needCollideTest && ThrowItemFlyTime - flightTime < HitTolerance * Time.DeltaTimeMs)
			Hit();
	}

	void BounceOffFloor()
	{
		if (position.Z >= Radius)
			return;
		var hasLanded = oldPosition.Z > Radius;
		SetPosition(position with { Z = Radius });
		SetRotateSpeed(Rotations.FromEuler(Rotations.ToEuler(GetRotateSpeed()) * 0.5f));
		currentReboundTime++;
		if (!hasLanded)
			return;
		var bounceFactor = Player.GetShooterConfig<float>("FloorReboundDecayZ");
		Speed = Speed with { Z = MathF.Abs(Speed.Z * bounceFactor) };
		Acceleration = Acceleration with { Y = Acceleration.Y * bounceFactor };
	}

	/// <summary>Stops a fake ball at the side net.</summary>
	void StopAtNet()
	{
		if (cageBoundary is not { } cage || oldPosition.X < Goal.GetGoal()!.GetPlaneX() || oldPosition.Z > cage.LeftTop.Z
			|| !IsBetweenSideNets(oldPosition.Y) || IsBetweenSideNets(position.Y))
			return;
		SetPosition(oldPosition);
		Speed = Vector3.Zero;

		bool IsBetweenSideNets(float y) => y >= cage.RightBottom.Y && y <= cage.LeftBottom.Y;
	}

	void CheckCollisions()
	{
		var entities = EntityManager.Instance.TakeSnapshot();
		foreach (var (type, entity) in entities)
		{
			if (type is Etype.Ball or >= Etype.Ball1 and <= Etype.Ball5 || entity.Gone || entity == this)
				continue;
			foreach (var outline in entity.GetAllPolygonColliders())
			{
				if (type is not (Etype.MyPlayer or Etype.OppPlayer) && CheckIsInBoundary() && CheckCollideGoal(0.5f))
					Speed = Vector3.Zero;
				var inside = false;
				Vector3 normal = default, point = default;
				if (!FollowsTarget && needCollideTest && type == targetEtype && outline.rect.Count > 0
					&& Collide(outline, Radius, ref inside, ref normal, ref point))
					Hit();
			}
		}
		EntityManager.Instance.ReturnSnapshot(entities);
	}

	/// <summary>
	/// Notifies the skill that its thrown object has hit the target, so that the skill's next effects can start. Other skills aren't notified,
	/// because their own objects may still be flying.
	/// </summary>
	void Hit()
	{
		needCollideTest = false;
		belongedSkill!.ReciveMessage(new ClientInnerMsg(OPCODE_GAME.MsgThrowItemHit));
	}

	public void Reset()
	{
		fakeBallTarget = Vector4.Zero;
		startFly = NeedStop = needCollideTest = false;
		EntityManager.Instance.RemoveEntityIfExsit(this);
	}
}
