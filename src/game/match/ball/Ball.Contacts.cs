using System.Numerics;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// Detects what the ball hits and whether the shot is a goal.
partial class Ball
{
	const int PauseAfterObstacle = 300;

	/// <summary>
	/// How close to the goal line the ball must be before the game checks whether it hits a target area in the goal, in centimetres. The posts
	/// and the bar are checked separately.
	/// </summary>
	const float MaxDistanceBeforeGoal = 200;

	/// <summary>How far the net pushes the ball back in each logic frame, in centimetres.</summary>
	const float NetPushBack = 4;

	static readonly HashSet<string> targetAreas =
		["col_trigger_Left", "col_trigger_LeftTop", "col_trigger_Top", "col_trigger_RightTop", "col_trigger_Right", "col_trigger_AdCollider"];

	/// <summary>The message that the ball is near the goal. It is reused, because it's sent in every frame during that time.</summary>
	static readonly ClientInnerMsg closeToGoal = new(OPCODE_GAME.MsgBallCloseToGoal);

	readonly List<string> allCollideTrigger = [];
	readonly List<Box> wallBoxes = new(5);
	readonly Sphere ballSphere = new() { Radius = SceneRadius }, boundingVolume = new();
	int preventTimer;
	bool haveSendCollideNet, netSoundPlayed;

	/// <summary>
	/// Whether the ball can still bounce off a post, a player wall or the keeper. Only the first of these collisions changes a shot's
	/// direction.
	/// </summary>
	bool newRound;

	/// <summary>
	/// Whether the ball has touched the keeper, a post, the bar or a player wall, or was stopped by an obstacle that a skill created. If it
	/// wasn't a goal, <see cref="VC_Shooting7.GetMissResult"/> tells which of them it was.
	/// </summary>
	[NoCopy]
	public bool CollideKeeper { get; set; }

	/// <summary>Whether the ball has touched the keeper.</summary>
	[NoCopy]
	public bool CollideBody { get; private set; }

	[NoCopy]
	public bool CollideHand { get; set; }

	/// <summary>Where the ball was when the game decided whether it was a goal. This is usually on the goal line.</summary>
	[NoCopy]
	public Vector3 JudgedPosition { get; private set; }

	/// <summary>The name of the target area in the goal that the ball crossed last. Empty if there was none.</summary>
	[NoCopy]
	public string CollideTecArea { get; set; } = "";

	/// <summary>The first obstacle that changed the ball's direction in a career level.</summary>
	[NoCopy]
	public PveObstacle? HitObstacle { get; private set; }

	/// <summary>Whether the ball has come close to the keeper's body.</summary>
	[NoCopy]
	public bool BallIntersetPlayerVolume { get; set; }

	/// <summary>Returns the names of all trigger areas that the ball has passed through, except for target areas.</summary>
	public List<string> GetAllCollideTrigger() => allCollideTrigger;

	public override List<Sphere> GetAllSphereColliders()
	{
		var spheres = base.GetAllSphereColliders();
		spheres.Clear();
		spheres.Add(new() { Center = CoordinateSysExt.ToEngineVector3(position), Radius = DrawnRadius });
		return spheres;
	}

	public Sphere GetBoundingVolume()
	{
		boundingVolume.Center = CoordinateSysExt.ToEngineVector3(position);
		boundingVolume.Radius = DrawnRadius;
		return boundingVolume;
	}

	float DrawnRadius => SceneRadius * Node.Scale.X;

	void ResetContacts()
	{
		CollideKeeper = CollideBody = CollideHand = BallIntersetPlayerVolume = haveSendCollideNet = netSoundPlayed = false;
		CollideTecArea = "";
		HitObstacle = null;
		allCollideTrigger.Clear();
	}

	void CheckCollisions()
	{
		if (Speed.X >= 0)
			CollideDetection();
		if (newRound)
			CheckBoxColliders();
		if (Game.Instance.GameType != GAME_TYPE.GAME_PVE)
			return;
		if (preventTimer <= 0)
			CheckObstacle();
		else
			preventTimer -= (int)Time.DeltaTimeMs;
	}

	void CollideDetection()
	{
		if (goal == null)
			return;
		if (MathF.Abs(goal.MinEdge.X - oldPosition.X) < Player.GetShooterConfig<float>("CloseToGoalDis"))
			Game.Instance.ReciveMessage(closeToGoal);

		var entities = EntityManager.Instance.TakeSnapshot();
		foreach (var (type, entity) in entities)
			if (!HasBoxColliders(type) && !(type == Etype.Goal && position.X < goal.GetPlaneX() - MaxDistanceBeforeGoal) && !entity.Gone
				&& EntityManager.Instance.GetEntity(type) == entity)
				foreach (var outline in entity.GetAllPolygonColliders())
					if (outline.rect.Count > 0 && CollideWithOutline(outline, type))
						break;
		EntityManager.Instance.ReturnSnapshot(entities);

		BounceOffOuterNet(goal.GetCollideBox());
		if (GetKeeper() is { } keeper && MathExtesion.TestSphreCapuse(GetBoundingVolume(), keeper.GetBoundingVolume()))
			BallIntersetPlayerVolume = true;
	}

	static bool HasBoxColliders(Etype type) => type is Etype.Ball or >= Etype.Ball1 and <= Etype.Ball5
		or Etype.MyPlayer or Etype.OppPlayer or Etype.ColliderModel or >= Etype.PlayerWall1 and <= Etype.PlayerWall5;

	/// <returns>True if the ball has bounced off the entity, so that the entity's other collision shapes can be skipped</returns>
	bool CollideWithOutline(Polygon2D outline, Etype entityType)
	{
		const float GrazeOffset = 0.5f, BrushOffset = 0.85f, SpeedAfterGraze = 0.9f;
		var inside = false;
		Vector3 normal = default, point = default;
		if (!Collide(outline, ballRadius, ref inside, ref normal, ref point))
			return false;

		if (outline.IsTrigger)
		{
			if (inside)
				RecordTrigger(outline.Name);
			return false;
		}
		if (IsKinematic)
		{
			MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgBallPassThrough).Put("etype", entityType));
			return false;
		}

		Acceleration = Acceleration with { X = 0, Y = 0 };
		if (entityType == Etype.Goal)
			point = position with { X = goalLine?.GetPosition().X ?? position.X };
		// How far off-centre the ball has hit the obstacle, from 0 (full hit) to 1 (slightest touch)
		var offCentre = inside ? 0 : normal.LengthSquared() / (BallRadius * BallRadius);
		if (offCentre < BrushOffset)
			HitObstacle ??= EntityManager.Instance.GetEntity(entityType) as PveObstacle;
		var isSkillObstacle = entityType is Etype.Votex or >= Etype.Streaker1 and <= Etype.Streaker5;
		if (inside)
		{
			CollideKeeper |= isSkillObstacle;
			Speed = Speed * Player.GetShooterConfig<float>("BlockReboundDecay") * new Vector3(-1, 1, 1);
			if (BallState == BallState.Ready)
				return false;
			BallCollideInsideMsg hit = new() { Who = entityType, Where = outline.Name, HitPoint = { point.X, point.Y, point.Z } };
			MessageDispatcher.Instance.DispatchMessage(hit);
			return true;
		}

		if (BallState != BallState.Ready)
			SendContact(entityType, point);
		var sceneNormal = CoordinateSysExt.ToEngineVector3(normal);
		if (offCentre > GrazeOffset)
		{
			var deflection = Quaternion.Slerp(Quaternion.Identity, Rotations.FromTo(sceneNormal, CoordinateSysExt.ToEngineVector3(Speed)),
				1 - offCentre);
			Speed = Vector3.Transform(Speed, deflection) * SpeedAfterGraze;
			return false;
		}
		CollideKeeper |= isSkillObstacle;
		var tilt = Quaternion.Slerp(Quaternion.Identity, Rotations.FromTo(sceneNormal, -Vector3.UnitZ), offCentre / 2);
		var mirrorNormal = Vector3.Normalize(Vector3.Transform(-Vector3.UnitX, tilt));
		Speed = Vector3.Reflect(Speed * Player.GetShooterConfig<float>("BlockReboundDecay"), mirrorNormal);
		return true;
	}

	void RecordTrigger(string name)
	{
		if (targetAreas.Contains(name))
			CollideTecArea = name;
		else if (!allCollideTrigger.Contains(name))
			allCollideTrigger.Add(name);
	}

	// The side nets and the roof of the goal stop balls that come from outside.
	void BounceOffOuterNet(Box box)
	{
		if (!goal!.IsStandardGoal)
			return;

		Vector3 normal = default, point = default;
		var oldCentre = CoordinateSysExt.ToEngineVector3(oldPosition);
		ballSphere.Center = oldCentre with { Y = Math.Max(oldCentre.Y, SceneRadius) };
		if (IntersectSphereBox(ballSphere, box, ref normal, ref point))
			return;
		// Follow the ball's path in small steps to find out where the ball hits the net from outside.
		var (from, offset, hit) = (oldPosition, position - oldPosition, false);
		var ballPosition = position;
		var steps = Math.Max(1, (int)MathF.Ceiling(offset.Length() / BallRadius));
		for (var i = 1; i <= steps && !hit; i++)
		{
			ballPosition = from + offset * i / steps;
			ballSphere.Center = CoordinateSysExt.ToEngineVector3(ballPosition);
			hit = IntersectSphereBox(ballSphere, box, ref normal, ref point);
		}
		if (!hit || Speed.X <= 0)
			return;
		// Ignore hits on the front of the goal, because it's open. Also ignore hits with a normal that is almost zero. They are caused by
		// rounding errors if the ball is already inside a rotated goal.
		if (normal.LengthSquared() < 1e-8f || MathF.Abs(Vector3.Dot(normal, Vector3.Transform(Vector3.UnitZ, box.Rotation))) > 1e-4f)
			return;
		SetPosition(ballPosition);
		Speed = Vector3.Reflect(Speed, Vector3.Normalize(CoordinateSysExt.ToMyVector3(normal)));
		PlayNetSound();
	}

	// Detects when the ball hits the posts, the bar, a player wall or the keeper.

	// A fast ball moves several times its own width in one logic frame, so check its whole path.
	void CheckBoxColliders()
	{
		var (from, offset) = (oldPosition, position - oldPosition);
		var keeper = Game.Instance.GameType == GAME_TYPE.GAME_PVE && !PVEServer.Instance.NeedRobot() ? null : GetKeeper();
		var posts = goal is { HasNet: true } && CloseTo(goal.MinEdge.X, 100) ? goal.GetAllBoxColliders() : null;
		var walls = GetPlayerWallBoxCollider();
		var keeperBoxes = keeper != null && CloseTo(keeper.GetPosition().X, 300) ? keeper.GetAllBoxColliders() : null;

		var steps = Math.Max(1, (int)MathF.Ceiling(offset.Length() / BallRadius));
		for (var i = 1; i <= steps; i++)
		{
			var ballPosition = from + offset * i / steps;
			ballSphere.Center = CoordinateSysExt.ToEngineVector3(ballPosition);
			if (posts != null && Rebound(posts, ballPosition, Etype.Goal, null)
				|| !IsKinematic && Rebound(walls, ballPosition, Etype.PlayerWall, null)
				|| keeper != null && keeperBoxes != null && Rebound(keeperBoxes, ballPosition, keeper.GetEntityType(), keeper))
				return;
		}

		bool CloseTo(float x, float reach) => position.X > x - reach && oldPosition.X < x + reach;
	}

	List<Box> GetPlayerWallBoxCollider()
	{
		wallBoxes.Clear();
		for (var type = Etype.PlayerWall1; type <= Etype.PlayerWall5; type++)
			if (EntityManager.Instance.GetEntity(type) is BasePlayer { Gone: false } wall)
				wallBoxes.Add(wall.GetPlayerWallBox());
		return wallBoxes;
	}

	bool Rebound(List<Box> boxes, Vector3 ballPosition, Etype entityType, Player? keeper)
	{
		Vector3 normal = default, point = default;
		foreach (var box in boxes)
		{
			if (!IntersectSphereBox(ballSphere, box, ref normal, ref point))
				continue;

			newRound = false;
			(CollideKeeper, CollideBody) = (true, keeper != null);
			SetPosition(ballPosition);
			if (keeper != null && IsDroppedBy(keeper))
			{
				Speed *= SpeedAfterDrop;
				Acceleration = Acceleration with { X = 0, Y = 0 };
				SendContact(entityType, CoordinateSysExt.ToMyVector3(point));
				return true;
			}
			if (keeper != null && BallState is not (BallState.Ready or BallState.BeHold))
				MessageDispatcher.Instance.DispatchMessage(new BallCollideInsideMsg
				{
					Who = entityType,
					Where = box.Name.ToLowerInvariant(),
					HitPoint = { keeper.GetPosition().X, ballPosition.Y, ballPosition.Z },
				});

			var speed = CoordinateSysExt.ToEngineVector3(Speed) * Player.GetShooterConfig<float>("BlockReboundDecay");
			if (normal != Vector3.Zero)
				speed = Vector3.Reflect(speed, Vector3.Normalize(normal));
			// After hitting the keeper, a post or a player wall, the ball always bounces back towards the pitch.
			Speed = CoordinateSysExt.ToMyVector3(speed with { Z = -MathF.Abs(speed.Z) });
			// After a rebound, the ball moves in a different direction. Remove its horizontal acceleration, because curl and rolling friction only
			// fit the old direction.
			Acceleration = Acceleration with { X = 0, Y = 0 };
			var contact = CoordinateSysExt.ToMyVector3(point);
			SendContact(entityType, contact);
			SetPosition(contact);
			if (keeper != null && FrameManager.Instance.Replaying)
				ReplayHitPos = point;
			return true;
		}
		return false;
	}

	/// <summary>The fraction of its speed that the ball keeps when the keeper drops it.</summary>
	const float SpeedAfterDrop = 0.35f;

	/// <summary>
	/// Whether a diving keeper drops the ball. The random decision is derived from the shot's direction, because both clients and the replay
	/// must get the same result.
	/// </summary>
	bool IsDroppedBy(Player keeper)
	{
		if (Game.Instance.IsBeginner || BallState is BallState.Ready or BallState.BeHold
			|| keeper.GetAnimationCurrentClipId() is < AnimationId.GkTakeoff45 or > AnimationId.GkLanding135WB
			// Keepers never drop an automatic shot, which is taken when the time to shoot runs out. All automatic shots have the same direction, so
			// a keeper would drop either all of them or none.
			|| m_initSpeed is not { Strength: >= 0, Direction.Count: 3 })
			return false;

		var hash = 0u;
		foreach (var part in m_initSpeed.Direction)
			hash = BitOperations.RotateLeft((hash ^ BitConverter.SingleToUInt32Bits(part)) * 0x9E3779B1, 15);
		hash = (hash ^ hash >> 15) * 0x85EBCA77;
		var chance = keeper.GetConfig<float>("BallLosePercentage") * PVEServer.DropChance(keeper);
		return (hash ^ hash >> 13) / (float)uint.MaxValue < chance;
	}

	void CheckObstacle()
	{
		if (EntityManager.Instance.GetEntity(Etype.PveEntity10).Live() is not { } obstacle || Speed == Vector3.Zero)
			return;

		Vector3 normal = default, point = default;
		var speed = CoordinateSysExt.ToEngineVector3(Speed);
		ballSphere.Center = CoordinateSysExt.ToEngineVector3(position);
		foreach (var box in obstacle.GetAllBoxColliders())
			if (IntersectSphereBoxNew(ballSphere, Vector3.Normalize(speed), box, ref normal, ref point))
			{
				Speed = CoordinateSysExt.ToMyVector3(Vector3.Reflect(speed * Player.GetShooterConfig<float>("BlockReboundDecay"), normal));
				var contact = CoordinateSysExt.ToMyVector3(point);
				SendContact(GetEntityType(), contact);
				SetPosition(contact);
				preventTimer = PauseAfterObstacle;
				return;
			}
	}

	static void SendContact(Etype entityType, Vector3 point) =>
		MessageDispatcher.Instance.DispatchMessage(new BallCollideEdgeMsg { Who = entityType, HitPoint = { point.X, point.Y, point.Z } });

	// Goal or miss

	void Judge()
	{
		var isUndecided = BallResult == BallResult.Unknow;
		var isInRotatedNet = isUndecided && goal is { IsRotated: true } && TrackBallIntoRotatedNet();
		if (isUndecided && goalLine != null && goalLine.GetPosition().X is var goalLineX && (position.X > goalLineX || isInRotatedNet))
		{
			var step = position - oldPosition;
			var crossing = step.X > 0 ? oldPosition + step * Math.Clamp((goalLineX - oldPosition.X) / step.X, 0, 1) : position;
			if (IsInGoalMouth(CoordinateSysExt.ToEngineVector3(goal is { IsRotated: true } ? unrotatedCrossing : crossing)))
				Score(position with { X = MathF.Min(position.X, goalLineX) }, crossing);
			else
				Miss(crossing);
		}
		if (isUndecided && BallState != BallState.Ready && BallResult == BallResult.Unknow && (Speed.X <= 0 || IsOffPitch))
			Miss(position);
		KeepInNet();
	}

	bool IsInGoalMouth(Vector3 point) =>
		point.X >= goalBounds.Min.X && point.X <= goalBounds.Max.X && point.Y >= goalBounds.Min.Y && point.Y <= goalBounds.Max.Y;

	bool IsOffPitch => Court.GetCourt() is { } court && MathF.Abs(position.Y) > court.CourtSize.Y / 2;

	void JudgeByEngine()
	{
		var isUndecided = BallResult == BallResult.Unknow;
		Vector3 from = CoordinateSysExt.ToEngineVector3(oldPosition), to = CoordinateSysExt.ToEngineVector3(position);
		if (isUndecided && to.Z > goalStartLine && to.Z < goalEndLine && from != to
			&& RayCast.First(new(from, Vector3.Normalize(to - from)), Vector3.Distance(from, to), "GoalCollision") is { } hit
			&& EntersFromFront(hit))
			Score(CoordinateSysExt.ToMyVector3(hit.Point), position);
		if (isUndecided && BallState != BallState.Ready && BallResult == BallResult.Unknow
			&& (to.Z > goalEndLine || Speed.X < 0 && to.Z < goalStartLine || Speed.X == 0 || IsOffPitch))
			Miss(position);
		KeepInNet();
	}

	static bool EntersFromFront(RayHit hit)
	{
		foreach (var normal in hit.Node.GetOrAdd<GoalBounds>().GetEnterNormals())
			if (Rotations.Angle(normal, hit.Normal) < 1)
				return true;
		return false;
	}

	void Score(Vector3 hitPoint, Vector3 judgedPosition)
	{
		MessageDispatcher.Instance.DispatchMessage(new BallGoalMsg { HitPoint = { hitPoint.X, hitPoint.Y, hitPoint.Z } });
		SetResult(BallResult.Goal, judgedPosition);
	}

	void Miss(Vector3 judgedPosition) => SetResult(BallResult.Fail, judgedPosition);

	void SetResult(BallResult result, Vector3 judgedPosition)
	{
		(BallResult, JudgedPosition) = (result, judgedPosition);
		if (BallState != BallState.BeHold)
			BallState = BallState.Done;
		ResetSTParams(m_initSpeed);
	}

	void KeepInNet()
	{
		if (BallResult != BallResult.Goal || goal is not { HasNet: true })
			return;
		// The boundaries of the net don't rotate with the goal, so rotate the ball in the opposite direction.
		RotateWithGoal(Quaternion.Inverse(goal.LevelRotation));
		if (CheckCollideGoal(BallRadius))
			CollideWithNet();
		PushBackIntoNet();
		RotateWithGoal(goal.LevelRotation);
	}

	void RotateWithGoal(Quaternion rotation)
	{
		if (!goal!.IsRotated)
			return;
		SetPosition(RotateAroundGoal(position, rotation));
		Speed = RotateVector(Speed, rotation);
	}

	Vector3 RotateAroundGoal(Vector3 point, Quaternion rotation) =>
		goal!.GetPosition() + RotateVector(point - goal.GetPosition(), rotation);

	static Vector3 RotateVector(Vector3 offset, Quaternion rotation) =>
		CoordinateSysExt.ToMyVector3(Vector3.Transform(CoordinateSysExt.ToEngineVector3(offset), rotation));

	/// <summary>Where the ball crosses the front of a rotated goal, converted to the coordinates of a goal that isn't rotated.</summary>
	Vector3 unrotatedCrossing;

	// Updates where the ball crosses the front of a rotated goal, and returns whether it has reached the net. Such a goal can extend in front
	// of the goal line, so waiting until the ball crosses the line would be too late.
	bool TrackBallIntoRotatedNet()
	{
		var inverseRotation = Quaternion.Inverse(goal!.LevelRotation);
		Vector3 oldPoint = RotateAroundGoal(oldPosition, inverseRotation), newPoint = RotateAroundGoal(position, inverseRotation);
		if (oldPoint.X <= goal.GetPlaneX())
			unrotatedCrossing = oldPoint + (newPoint - oldPoint) * ((goal.GetPlaneX() - oldPoint.X) / (newPoint.X - oldPoint.X));
		return newPoint.X > cageBoundary?.LeftBottom.X && IsInGoalMouth(CoordinateSysExt.ToEngineVector3(unrotatedCrossing));
	}

	// The net first gives way and then pushes the ball back inside, where it stays visible.
	void PushBackIntoNet()
	{
		if (cageBoundary is not { } cage)
			return;
		var inside = position with
		{
			X = Math.Min(position.X, cage.LeftBottom.X - BallRadius),
			Y = Math.Clamp(position.Y, cage.RightBottom.Y + BallRadius, cage.LeftBottom.Y - BallRadius),
		};
		var distance = Vector3.Distance(position, inside);
		if (distance > 0)
			SetPosition(Vector3.Lerp(position, inside, Math.Min(1, NetPushBack / distance)));
	}

	// Plays the sound of the net once per shot, even if the ball touches the side net from outside before it lands in the goal.
	void PlayNetSound()
	{
		if (!netSoundPlayed)
			SoundsManger.Instance.Play(SoundID.Ball_Hit_Net);
		netSoundPlayed = true;
	}

	void CollideWithNet()
	{
		Acceleration = Acceleration with { X = 0, Y = 0 };
		SetRotateSpeed(Rotations.Around(Vector3.UnitX, Player.GetShooterConfig<float>("RotateSpeedCollideNet")));
		if (haveSendCollideNet)
			return;
		haveSendCollideNet = true;
		PlayNetSound();
		BallCollideInsideMsg hit = new() { Who = Etype.GoalNet, HitPoint = { position.X, position.Y, position.Z } };
		MessageDispatcher.Instance.DispatchMessage(hit);
	}

	// In career levels with a bin as the goal, the ball disappears in the bin.
	void HideInBox()
	{
		if (BallResult != BallResult.Goal || Game.Instance.GameType != GAME_TYPE.GAME_PVE || PVEServer.Instance.CurrLevelInfo is not { } level)
			return;
		foreach (var setting in level.advancedSettings)
			if (setting.type == PveAdvancedModeType.Goal && setting.data.Get<string>("model") == "trash_gate_blue")
				Node.Active = false;
	}
}
