using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Something thrown: a tomato at a player, or a false ball that flies to the goal beside the real one. It flies alike on both
/// machines, since its draws come from a seed that both know.
/// </summary>
public sealed class ThrowItem : Entity
{
	/// <summary>Game units above the straight line, times four.</summary>
	const float ArcHeight = 1000;

	/// <summary>The part of the mouth that must lie between a false ball and its aim.</summary>
	const float MinSpread = 0.4f;

	/// <summary>Draws for it. Both machines stop at the same one.</summary>
	const int MaxAttempts = 100;

	const int MaxBounces = 3;

	/// <summary>Logic frames that are left of its way when it touches the one whom it follows.</summary>
	const int HitTolerance = 2;

	/// <summary>Where a false ball would meet the goal, in game space; zero when there is none. The robot keeper may fall for it.</summary>
	public static Vector4 fakeBallTarget { get; private set; }

	Skill? belongedSkill;
	Vector3 target;
	Random _random = new(0);
	Etype targetEtype;
	bool startFly, isFakeBall, needCollideTest;
	int currentReboundTime;

	/// <summary>Logic milliseconds since the throw.</summary>
	float flightTime;

	/// <summary>Logic milliseconds.</summary>
	[NoCopy]
	public float ThrowItemFlyTime { get; set; }

	[NoCopy]
	public Etype EntityType { get; set; } = Etype.ThrowItem;

	/// <summary>Game units.</summary>
	[NoCopy]
	public float Radius { get; set; }

	/// <summary>It stays where it is.</summary>
	[NoCopy]
	public bool NeedStop { get; set; }

	/// <summary>
	/// It bends after whom it was thrown at, so nobody escapes it, and its time alone tells when it strikes. His body must not: on his own
	/// machine the throw comes late, and he may have grown or dived by then.
	/// </summary>
	[NoCopy]
	public bool Follows { get; set; }

	public override Etype GetEntityType() => EntityType;

	/// <summary>What both machines know alike: the round, and who plays.</summary>
	public static int SharedSeed => unchecked(FrameManager.Instance.RandomSeed + (int)(DataCenter.Instance.OppPlayerMsg?.BasicData?.Id ?? 0) + (int)DataCenter.Instance.MyId);

	/// <param name="target">in game space; zero is a random point in the goal</param>
	/// <param name="who">whose hit counts</param>
	/// <param name="seedAdd">its place among the things thrown together</param>
	public void Setup(Vector3 target, float flyTime, Etype who, Skill skill, int seedAdd)
	{
		_random = new(unchecked(SharedSeed + seedAdd));
		(this.target, ThrowItemFlyTime, targetEtype, belongedSkill) = (target, flyTime, who, skill);
		(currentReboundTime, startFly, needCollideTest, NeedStop) = (0, false, false, false);
		isFakeBall = EntityType.ToString().Contains("fakeball", StringComparison.OrdinalIgnoreCase);
		if (!isFakeBall)
		{
			Throw();
			return;
		}

		// The draw depends on the speed, and a ball that was used before still has one.
		Speed = Vector3.Zero;
		Speed = ChooseDecoySpeed();
		var hit = AITool.GetBallHitPos(new() { BallParams = new() { Speed = 1, Direction = { Speed.X, Speed.Y, Speed.Z } } });
		fakeBallTarget = new(hit, 0);
		// It waits for the real ball.
		Node.Active = false;
	}

	/// <summary>As fast and high as the real shot, and clearly to another side than its speed now leads.</summary>
	Vector3 ChooseDecoySpeed()
	{
		float side = Goal.GetGoal()!.MinEdge.Y, from = Ball.GetBall()!.GetPosition().Y;
		float one = (side - from) / ThrowItemFlyTime, other = (-side - from) / ThrowItemFlyTime;
		var sideways = GetRandomFloat(one, other);
		for (var draws = 1; MathF.Abs(sideways - Speed.Y) < MinSpread * MathF.Abs(one - other) && draws < MaxAttempts; draws++)
			sideways = GetRandomFloat(one, other);
		return new(Speed.X + 0.1f, sideways, Ball.GetBall()!.m_initSpeed.Direction is [_, _, var up] ? up : 0);
	}

	float GetRandomFloat(float min, float max) => (float)_random.NextDouble() * (max - min) + min;

	public void Throw()
	{
		if (isFakeBall)
			Node.Active = true;
		var aim = target != Vector3.Zero ? target : AITool.GenerateFixedRandomGoalInnerPos((float)_random.NextDouble(), _random);
		var way = aim - GetPosition();
		if (isFakeBall)
		{
			var shot = Ball.GetBall()!.m_initSpeed;
			ThrowItemFlyTime = AITool.GetBallArriveGoalTime(shot, 80);
			var height = AITool.GetBallToMaxHegiht(shot);
			SetPath(way with { Z = height }, height);
			_ = _random.NextDouble();
			Speed = Speed with { Y = shot.Direction[1] };
			Speed = ChooseDecoySpeed();
			Acceleration = new(0, 0, -Player.GetKeeperConfig<float>("BallGravity"));
		}
		else
			SetPath(way, ArcHeight);
		SetRotateSpeed(Quaternion.Identity);
		(needCollideTest, startFly, flightTime) = (true, true, 0);
	}

	void SetPath(Vector3 way, float height)
	{
		var start = AITool.CalSpeedByTimeAndHeight(way, ThrowItemFlyTime, height, 0);
		Speed = new(start.X, start.Y, start.Z);
		Acceleration = new(0, 0, start.W);
	}

	/// <summary>The one it was thrown at has moved: it bends after him and arrives at the same time.</summary>
	public void RefreshCurve(Vector3 newTarget)
	{
		target = newTarget;
		if (startFly && needCollideTest && !NeedStop && ThrowItemFlyTime - flightTime is var left && left >= Time.DeltaTimeMs)
			Speed = AITool.CalSpeedByTime(target - GetPosition(), left, -Acceleration.Z, 0);
	}

	public Vector3 Target => target;

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (message.OpCode() == OPCODE_GAME.MsgBallShooted && belongedSkill != null && (isFakeBall || needCollideTest))
			Throw();
	}

	/// <summary>One logic frame.</summary>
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
		if (Follows && needCollideTest && ThrowItemFlyTime - flightTime < HitTolerance * Time.DeltaTimeMs)
			Hit();
	}

	void BounceOffFloor()
	{
		if (position.Z >= Radius)
			return;
		var cameDown = oldPosition.Z > Radius;
		SetPosition(position with { Z = Radius });
		SetRotateSpeed(Rotations.FromEuler(Rotations.ToEuler(GetRotateSpeed()) * 0.5f));
		currentReboundTime++;
		if (!cameDown)
			return;
		var kept = Player.GetShooterConfig<float>("FloorReboundDecayZ");
		Speed = Speed with { Z = MathF.Abs(Speed.Z * kept) };
		Acceleration = Acceleration with { Y = Acceleration.Y * kept };
	}

	/// <summary>The side nets hold what flies outwards behind the goal line.</summary>
	void StopAtNet()
	{
		if (cageBoundary is not { } cage || oldPosition.X < Goal.GetGoal()!.GetPlaneX() || oldPosition.Z > cage.LeftTop.Z || !Between(oldPosition.Y) || Between(position.Y))
			return;
		SetPosition(oldPosition);
		Speed = Vector3.Zero;

		bool Between(float y) => y >= cage.RightBottom.Y && y <= cage.LeftBottom.Y;
	}

	void CheckCollisions()
	{
		var walk = EntityManager.Instance.TakeSnapshot();
		foreach (var (type, entity) in walk)
		{
			if (type is Etype.Ball or >= Etype.Ball1 and <= Etype.Ball5 || entity.Gone || entity == this)
				continue;
			foreach (var outline in entity.GetAllPolygonColliders())
			{
				if (type is not (Etype.MyPlayer or Etype.OppPlayer) && CheckIsInBoundary() && CheckCollideGoal(0.5f))
					Speed = Vector3.Zero;
				var inside = false;
				Vector3 normal = default, point = default;
				if (!Follows && needCollideTest && type == targetEtype && outline.rect.Count > 0 && Collide(outline, Radius, ref inside, ref normal, ref point))
					Hit();
			}
		}
		EntityManager.Instance.ReturnSnapshot(walk);
	}

	/// <summary>Later mechanisms of its own skill wait for it. Another one may have thrown something too, which still flies.</summary>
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
