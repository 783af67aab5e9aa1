using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// The ball. Its flight decides every round: launched from the shot's parameters, moved once a logic frame, bounced off what
/// it meets, judged goal or miss once.
/// </summary>
public sealed partial class Ball : Entity
{
	/// <summary>Game units.</summary>
	public const float BallRadius = 16.847f;

	const float SceneRadius = BallRadius / Constants.COORDINATE_SCALE;

	/// <summary>A faster ball draws a trail.</summary>
	const float TrailSpeed = 0.6f;

	/// <summary>What the net leaves of its fall at a bounce.</summary>
	const float BounceInNet = 0.3f;

	static Ball? ball;

	Goal? goal;
	Node? goalLine, dummyBallBottom;
	Bounds goalBounds;
	float goalEndLine, goalStartLine;
	bool useEngineCollide, prepared;

	/// <summary>For the test against outlines.</summary>
	float ballRadius = BallRadius;

	/// <summary>The floor's height.</summary>
	public float groundBaseHeight { get; set; }

	/// <summary>How this shot leaves the foot.</summary>
	public SShootingParams m_initSpeed { get; private set; } = new();

	/// <summary>Its flight stands still while someone else moves it.</summary>
	public bool DetachFromPhysisUpdate { get; private set; }

	public void Detach() => DetachFromPhysisUpdate = true;

	public bool holdingByKeeper { get; private set; }

	/// <summary>Times it met the floor since the last reset.</summary>
	public int ReboundTimes { get; private set; }

	[NoCopy]
	public BallState BallState { get; set; }

	[NoCopy]
	public BallResult BallResult { get; set; }

	/// <summary>Match time of the last shot in milliseconds; null after a reset.</summary>
	[NoCopy]
	public uint? LastShootTime { get; set; }

	/// <summary>The kick spot on which a reset puts it.</summary>
	public Dummys.DummyType DummyType { get; set; } = Dummys.DummyType.DummyBall3;

	/// <summary>The one in play.</summary>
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

	/// <summary>Once. On a slow machine a further ball is shot before its first frame, which must not take the shot from it.</summary>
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

	/// <summary>Measures goal and net.</summary>
	public void InitialAllParams()
	{
		goal = Goal.GetGoal();
		goalLine = Dummys.Instance.GetDummyTransform(Dummys.DummyType.GoalLine);
		if (goal != null && Dummys.Instance.GetDummyTransform(Dummys.DummyType.CenterNet)?.GetBelow<MeshRenderer>() is { } panel)
		{
			var back = goal.BoundsWithoutRotation(panel);
			Vector3 leftBottom = CoordinateSysExt.ToMyVector3(back.Min), rightTop = CoordinateSysExt.ToMyVector3(back.Max);
			cageBoundary = new(leftBottom with { Z = rightTop.Z }, rightTop, rightTop with { Z = leftBottom.Z }, leftBottom);
		}
		InitEngineJuadge();
		goalBounds = goal?.GoalBounds ?? default;
		preventTimer = 0;
	}

	/// <summary>Some career levels have goals that stand anywhere: rays against their shapes judge there.</summary>
	public void InitEngineJuadge()
	{
		useEngineCollide = Game.Instance.GameType == GAME_TYPE.GAME_PVE && PVEServer.Instance.CurrLevelInfo is { Kind.InAnyGoal: true };
		if (!useEngineCollide || goal == null)
			return;
		goalEndLine = goal.GetEndPoint().Z + 0.5f;
		goalStartLine = goal.GetStartPoint().Z - 0.5f;
	}

	// Flight

	/// <summary>Leaves the foot.</summary>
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

	/// <summary>One logic frame of its life, after the frame's messages.</summary>
	public override void OnFixedUpdate()
	{
		if (BallState == BallState.BeHold)
			Node.LocalPosition = Vector3.Zero;
		if (SimpleLog.Instance is { LogLevel: LogLevel.Info, IsWriting: true })
			LogData();
		if (BallState is BallState.Ready or BallState.BeHold || DetachFromPhysisUpdate)
			return;

		ShowTrail(Speed.LengthSquared() > TrailSpeed * TrailSpeed, 0.3f);
		// Past the middle of the goal nothing pulls it forward any more.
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
		var rest = groundBaseHeight + BallRadius;
		if (position.Z >= rest)
			return;

		var arrived = oldPosition.Z > rest;
		SetPosition(position with { Z = rest });
		ReboundTimes++;

		// A ball that comes down hard on its way to the goal keeps its spin; all others roll.
		var fall = MathF.Sqrt(4 * BallRadius * Player.GetShooterConfig<float>("BallGravity"));
		if (Speed.X <= 0 || MathF.Abs(Speed.Z) <= fall)
			Roll();
		var bounce = BallResult == BallResult.Goal ? BounceInNet : Player.GetShooterConfig<float>("FloorReboundDecayZ");
		Speed = Speed with { Z = arrived ? MathF.Abs(Speed.Z * bounce) : 0 };
		// Grass and headwind stop a ball, but never drive it back.
		if (!arrived && Speed.X <= 0 && Acceleration.X < 0)
			(Speed, Acceleration) = (Vector3.Zero, new(0, 0, Acceleration.Z));
	}

	void Roll()
	{
		var axis = Vector3.Cross(CoordinateSysExt.ToEngineVector3(Speed), -Vector3.UnitY);
		SetRotateSpeed(axis.LengthSquared() < 1e-12f ? Quaternion.Identity : Rotations.Around(axis, GameConfigurations.Instance.GetMyConfig<float>("GroundBall") * Speed.Length()));
	}

	// In the keeper's hands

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

	/// <returns>false when nobody held it</returns>
	public bool ReleaseFromHoldingState()
	{
		if (Node.Parent == null)
			return false;

		Node.SetParent(null);
		// It falls from his hands, which have carried it away from where he caught it.
		var hands = Node.GetPosition();
		SetPosition(hands with { Z = Math.Max(hands.Z, groundBaseHeight + BallRadius) });
		Speed = Vector3.Zero;
		Acceleration = new(0, 0, -Player.GetShooterConfig<float>("BallGravity"));
		DetachFromPhysisUpdate = false;
		BallState = BallState.Release;
		return true;
	}

	// Back to the kick spot

	/// <param name="isReplay">keeps its spin</param>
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
		// Not from where its node says it is: hands that it was torn out of may have left that without a place.
		if (Dummys.Instance.GetDummyTransform(Dummys.DummyType.DummyGK) is { } keeper)
			SetRotation(Rotations.Look((keeper.Position - CoordinateSysExt.ToEngineVector3(position)).ResetY()));
		LastShootTime = null;
		dummyBallBottom?.SetPosition(position with { Z = 1 });
		Node.LocalScale = Vector3.One;
	}

	/// <summary>Ready for a new shot.</summary>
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

	/// <summary>No speed, direction or curl.</summary>
	public static void ResetSTParams(SShootingParams paras)
	{
		paras.Speed = paras.RotSpeed = 0;
		paras.Direction.Clear();
		paras.Direction.Add([0, 0, 0]);
	}
}
