using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// The ball, which moves, bounces off obstacles and detects goals and misses in each logic frame. Both clients calculate the same flight,
/// and the server compares their results.
/// </summary>
public sealed partial class Ball : Entity
{
	/// <summary>The ball's radius, in centimetres.</summary>
	public const float BallRadius = 16.847f;

	const float SceneRadius = BallRadius / Constants.COORDINATE_SCALE;

	/// <summary>The ball draws a trail above this speed, in centimetres per millisecond.</summary>
	const float TrailSpeed = 0.6f;

	/// <summary>The fraction of its vertical speed that the ball keeps when it bounces inside the net.</summary>
	const float BounceInNet = 0.3f;

	static Ball? ball;

	Goal? goal;
	Node? goalLine, dummyBallBottom;
	Bounds goalBounds;
	float goalEndLine, goalStartLine;
	bool useEngineCollide, prepared;

	/// <summary>The ball's radius in collision tests with obstacles and target areas, in centimetres.</summary>
	float ballRadius = BallRadius;

	/// <summary>The height of the ground, in centimetres.</summary>
	public float groundBaseHeight { get; set; }

	/// <summary>The parameters of the current shot: direction, speed and curl.</summary>
	public SShootingParams m_initSpeed { get; private set; } = new();

	/// <summary>Whether the ball's physics are paused because something else moves the ball.</summary>
	public bool DetachFromPhysisUpdate { get; private set; }

	public void Detach() => DetachFromPhysisUpdate = true;

	public bool holdingByKeeper { get; private set; }

	/// <summary>In how many logic frames the ball has touched the ground since the last reset.</summary>
	public int ReboundTimes { get; private set; }

	[NoCopy]
	public BallState BallState { get; set; }

	[NoCopy]
	public BallResult BallResult { get; set; }

	/// <summary>When the last shot was taken, in milliseconds since the start of the round. Null after a reset.</summary>
	[NoCopy]
	public uint? LastShootTime { get; set; }

	/// <summary>The kick spot to which a reset returns the ball.</summary>
	public Dummys.DummyType DummyType { get; set; } = Dummys.DummyType.DummyBall3;

	/// <summary>Returns the ball that is currently in play.</summary>
	public static Ball? GetBall() => ball = ball.Live() ?? (EntityManager.Instance.GetEntity(Etype.Ball) as Ball).Live();

	public override Etype GetEntityType() => Etype.Ball;

	public static Player? GetKeeper() => Player.GetKeeper();

	public bool HasShootingParams()
	{
		for (var i = 0; i < m_initSpeed.Direction.Count; i++)
			if (m_initSpeed.Direction[i] != 0)
				return true;
		return false;
	}

	protected override void OnCreated()
	{
		base.OnCreated();
		ballTrailRender = Node.GetBelow<Trail>();
		dummyBallBottom = Node.FindChildRecursive("DummyBallBottom");
	}

	protected override void OnStarted() => Prepare();

	/// <summary>
	/// Initialises the ball, unless this has already happened. Additional balls are initialised when they are created. Initialising them again
	/// in their first frame would cancel a shot that has already started.
	/// </summary>
	void Prepare()
	{
		if (prepared)
			return;
		prepared = true;
		ResetBallState();
		InitialAllParams();
	}

	protected override void OnUpdate() => CheckReplayKey();

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		switch (message.OpCode())
		{
			case OPCODE_GAME.OpStartShooting or OPCODE_GAME.OpStartGoalkeeping:
				InitialAllParams();
				break;
			case OPCODE_GAME.MsgHaveModelPropetyChanged when message is ClientInnerMsg change:
				var name = change.Get<string>("name")?.ToLowerInvariant();
				if (name == "ball" && BallState == BallState.Ready)
					ResetBallState();
				else if (name == "dummygoalnet")
					InitialAllParams();
				break;
		}
	}

	/// <summary>Measures the goal and its net.</summary>
	public void InitialAllParams()
	{
		goal = Goal.GetGoal();
		goalLine = Dummys.Instance.GetDummyTransform(Dummys.DummyType.GoalLine);
		if (goal != null && Dummys.Instance.GetDummyTransform(Dummys.DummyType.CenterNet)?.GetBelow<MeshRenderer>() is { } panel)
		{
			var netBounds = goal.BoundsWithoutRotation(panel);
			Vector3 leftBottom = CoordinateSysExt.ToMyVector3(netBounds.Min), rightTop = CoordinateSysExt.ToMyVector3(netBounds.Max);
			cageBoundary = new(leftBottom with { Z = rightTop.Z }, rightTop, rightTop with { Z = leftBottom.Z }, leftBottom);
		}
		InitEngineJuadge();
		goalBounds = goal?.GoalBounds ?? default;
		preventTimer = 0;
	}

	/// <summary>In some career levels, the goal can be anywhere, so use ray casts to detect goals.</summary>
	public void InitEngineJuadge()
	{
		useEngineCollide = Game.Instance.GameType == GAME_TYPE.GAME_PVE && PVEServer.Instance.CurrLevelInfo is { Kind.AllowsOtherGoals: true };
		if (!useEngineCollide || goal == null)
			return;
		goalEndLine = goal.GetEndPoint().Z + 0.5f;
		goalStartLine = goal.GetStartPoint().Z - 0.5f;
	}

	// Flight

	/// <summary>Starts the ball's flight with the current shot parameters.</summary>
	public void Shoot()
	{
		ShowTrail(!FrameManager.Instance.Replaying || Game.Instance.GameMode != E_GAME_MODE.EGM_SHOOTING, 20);
		newRound = true;
		BallState = BallState.Flying;
		BallResult = BallResult.Unknow;

		var direction = m_initSpeed.Direction;
		Speed = m_initSpeed.Speed * new Vector3(direction[0], direction[1], direction[2]);
		var wind = Player.GetShooterConfig<bool>("IgnoreAccForward") ? Vector3.Zero : Court.GetCourt()?.WindAcceleration ?? Vector3.Zero;
		Acceleration = wind + new Vector3(Player.GetShooterConfig<float>("AccForward") + m_initSpeed.ForwardAcc,
			-m_initSpeed.RotSpeed / 1_000_000, -Player.GetShooterConfig<float>("BallGravity"));

		LastShootTime = FrameManager.Instance.GetFrameTime();
		Game.Instance.ReciveMessage(new ClientInnerMsg(OPCODE_GAME.MsgBallShooted).Put("para", m_initSpeed));
	}

	/// <summary>Updates the ball in each logic frame, after the match messages of this frame have been processed.</summary>
	public override void OnFixedUpdate()
	{
		if (BallState == BallState.BeHold)
			Node.LocalPosition = Vector3.Zero;
		if (SimpleLog.Instance is { LogLevel: LogLevel.Info, IsWriting: true })
			LogData();
		if (BallState is BallState.Ready or BallState.BeHold || DetachFromPhysisUpdate)
			return;

		ShowTrail(Speed.LengthSquared() > TrailSpeed * TrailSpeed, 0.3f);
		// Once the ball is deep inside the goal, wind and rolling friction no longer change its forward speed.
		if (goal != null && position.X > goal.GetPlaneX() + goal.GoalDepth / 2 && Acceleration.X != 0)
			Acceleration = Acceleration with { X = 0 };
		UpdateEntity();
		ReBoundDetection();
		CheckCollisions();
		if (useEngineCollide)
			JudgeByEngine();
		else
			Judge();
		HideInBox();
		if (BallState == BallState.BeHold)
			Node.LocalPosition = Vector3.Zero;
	}

	void ReBoundDetection()
	{
		var restHeight = groundBaseHeight + BallRadius;
		if (position.Z >= restHeight)
			return;

		var hasLanded = oldPosition.Z > restHeight;
		SetPosition(position with { Z = restHeight });
		ReboundTimes++;

		// After a soft impact, or if the ball isn't moving towards the goal, make the ball spin as if it were rolling. After a hard bounce
		// towards the goal, the ball keeps the spin of the shot.
		var softImpactSpeed = MathF.Sqrt(4 * BallRadius * Player.GetShooterConfig<float>("BallGravity"));
		if (Speed.X <= 0 || MathF.Abs(Speed.Z) <= softImpactSpeed)
			Roll();
		var bounceFactor = BallResult == BallResult.Goal ? BounceInNet : Player.GetShooterConfig<float>("FloorReboundDecayZ");
		Speed = Speed with { Z = hasLanded ? MathF.Abs(Speed.Z * bounceFactor) : 0 };
		// Rolling friction and headwind can stop the ball, but not push it back.
		if (!hasLanded && Speed.X <= 0 && Acceleration.X < 0)
			(Speed, Acceleration) = (Vector3.Zero, new(0, 0, Acceleration.Z));
	}

	void Roll()
	{
		var axis = Vector3.Cross(CoordinateSysExt.ToEngineVector3(Speed), -Vector3.UnitY);
		SetRotateSpeed(axis.LengthSquared() < 1e-12f
			? Quaternion.Identity
			: Rotations.Around(axis, GameConfigurations.Instance.GetMyConfig<float>("GroundBall") * Speed.Length()));
	}

	// Held by the keeper

	public void SetHoldingDummy(Player keeper)
	{
		BallState = BallState.BeHold;
		Speed = Acceleration = Vector3.Zero;
		SetRotateSpeed(Quaternion.Identity);
		SetRotation(Quaternion.Identity);
		if (Dummys.Instance.GetDummyTransform(Dummys.DummyType.DummyBall, keeper.Node) is { } hands)
		{
			Node.SetParent(hands);
			Node.LocalPosition = Vector3.Zero;
		}
		DetachFromPhysisUpdate = holdingByKeeper = true;
	}

	/// <returns>False if no one was holding the ball</returns>
	public bool ReleaseFromHoldingState()
	{
		if (Node.Parent == null)
			return false;

		Node.SetParent(null);
		// Drop the ball from the current position of the keeper's hands, which may have moved since the catch.
		var hands = Node.GetPosition();
		SetPosition(hands with { Z = Math.Max(hands.Z, groundBaseHeight + BallRadius) });
		Speed = Vector3.Zero;
		Acceleration = new(0, 0, -Player.GetShooterConfig<float>("BallGravity"));
		DetachFromPhysisUpdate = false;
		BallState = BallState.Release;
		return true;
	}

	// Return to the kick spot

	/// <param name="isReplay">Whether a replay is starting, in which case the ball keeps its spin</param>
	public void ResetPosAndState(bool isReplay)
	{
		CloseTrail();
		if (Node.Parent != null)
			Node.SetParent(null);
		BallState = BallState.Ready;
		BallResult = BallResult.Unknow;
		Speed = Acceleration = Vector3.Zero;
		if (!isReplay)
			SetRotateSpeed(Quaternion.Identity);

		var spot = Dummys.Instance.GetDummyTransform(DummyType)?.GetPosition() ?? position;
		SetPosition(spot with { Z = BallRadius });
		oldPosition = position;
		// Turn the ball towards the keeper. Calculate the direction from the position in the game logic, because the node's position may be
		// invalid after the ball was taken out of the keeper's hands.
		if (Dummys.Instance.GetDummyTransform(Dummys.DummyType.DummyGK) is { } keeper)
			SetRotation(Rotations.Look((keeper.Position - CoordinateSysExt.ToEngineVector3(position)).ResetY()));
		LastShootTime = null;
		dummyBallBottom?.SetPosition(position with { Z = 1 });
		Node.LocalScale = Vector3.One;
	}

	/// <summary>Resets the ball for a new shot.</summary>
	public void ResetBallState()
	{
		ResetPosAndState(false);
		ResetSTParams(m_initSpeed);
		DetachFromPhysisUpdate = holdingByKeeper = false;
		ballRadius = BallRadius;
		ResetContacts();
		Node.Active = true;
		ReboundTimes = 0;
	}

	/// <summary>Sets the speed, direction and curl of a shot to zero.</summary>
	public static void ResetSTParams(SShootingParams paras)
	{
		paras.Speed = paras.RotSpeed = 0;
		paras.Direction.Clear();
		paras.Direction.Add([0, 0, 0]);
	}
}
