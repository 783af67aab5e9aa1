using System.Numerics;
using Base;
using Engine;
using Zt4Proto;
using ZT4;
using ZT4.Client;

namespace Tests;

/// <summary>The real pitch with a goal, a ball and two players. There is no server, no window and no view.</summary>
sealed class Pitch : IDisposable
{
	readonly string folder = Directory.CreateTempSubdirectory("penalty-pitch-").FullName;
	readonly List<string> errors = [];

	public Ball Ball { get; }

	public Player Me { get; }

	public Player Opponent { get; }

	public IReadOnlyList<string> Errors => errors;

	/// <param name="hasKeeper">Whether a keeper is in the goal</param>
	public Pitch(Dummys.DummyType spot = Dummys.DummyType.DummyBall3, bool hasKeeper = true)
	{
		Log.Written += RecordError;
		Screen.SetSize(1280, 720);
		Assets.Open(ServerUnderTest.ContentFolder);
		SavedSettings.Open(folder);
		Template.Register(typeof(Ball).Assembly);
		Node.Create("Application").Add<Application>().Enabled = false;
		Scenes.Load("GameDesign");
		Dummys.Instance.Initial();
		foreach (var camera in World.All<Camera>())
			camera.Enabled = true;
		Node.Create("Cameras").GetOrAdd<CameraManager>();

		Register(FindPlace(Dummys.DummyType.DummyCourt).Add<Court>());
		Register(FindPlace(Dummys.DummyType.DummyGoal).Add<Goal>());
		Ball = Assets.Spawn("GamePlay/OriginBall")!.Get<Ball>()!;
		Register(Ball);
		Assets.Spawn("GamePlay/PlayerColliderModel");
		Me = AddPlayer(Etype.MyPlayer, spot - 1);
		Opponent = AddPlayer(Etype.OppPlayer, Dummys.DummyType.DummyGK);
		Opponent.SetKeeper(true);
		Opponent.Profile.BasicData = new() { IsRobot = true };
		Ball.DummyType = spot;
		Game.Instance.SetGameMode(E_GAME_MODE.EGM_SHOOTING);
		World.Frame(0);
		Ball.ChangeModel(Assets.Spawn("CharacterCustomization/Ball/Models/ball00")!, true);
		Me.ResetShooter();
		Opponent.ResetKeeper();
		if (!hasKeeper)
			Opponent.SetPosition(0, 0, 0);
		// By default, the keeper never drops a ball.
		GameConfigurations.Instance.SetMyGlobalConfig("BallLosePercentage", 0f);
		errors.Clear();
	}

	void RecordError(string kind, string text)
	{
		if (kind == "error")
			errors.Add(text);
	}

	static Node FindPlace(Dummys.DummyType type) => Dummys.Instance.GetDummyTransform(type)!;

	static void Register(Entity entity) => EntityManager.Instance.RegisterEntity(entity);

	static Player AddPlayer(Etype type, Dummys.DummyType place)
	{
		var player = Assets.Spawn("GamePlay/CommonPlayer")!.Get<Player>()!;
		player.PlayerType = type;
		player.DummyType = place;
		Register(player);
		var model = Assets.Spawn("CharacterCustomization/Player/Prefab/player")!;
		model.Add<Animator>();
		player.ChangeModel(model, true);
		return player;
	}

	/// <summary>
	/// Simulates a mouse swipe through some points, in pixels from the top left. Like a typical mouse, it sends 125 samples per second.
	/// </summary>
	public static List<TouchRecord> Swipe(int milliseconds, params Vector2[] points)
	{
		const int SampleInterval = 8;
		List<TouchRecord> track = [];
		for (var time = 0; time <= milliseconds; time += SampleInterval)
		{
			var progress = (float)time / milliseconds * (points.Length - 1);
			var segment = Math.Min((int)progress, points.Length - 2);
			var at = Vector2.Lerp(points[segment], points[segment + 1], progress - segment);
			track.Add(new((ushort)at.X, (ushort)at.Y, (ushort)time));
		}
		track.Add(new((ushort)points[^1].X, (ushort)points[^1].Y, (ushort)milliseconds));
		return track;
	}

	/// <summary>Returns where a point on the pitch is on the shooter's screen, in pixels from the top left.</summary>
	public static Vector2 OnScreen(Vector3 position)
	{
		var at = CameraManager.Instance!.ShootCamera!.WorldToScreen(CoordinateSysExt.ToEngineVector3(position));
		return new(at.X, Screen.Height - at.Y);
	}

	/// <summary>Where the ball on its kick spot is on the screen, in pixels from the top left.</summary>
	public Vector2 BallOnScreen => OnScreen(Dummys.Instance.GetDummyTransform(Ball.DummyType)!.GetPosition() with { Z = Ball.BallRadius });

	/// <summary>Returns a straight shot from the ball's current position.</summary>
	/// <param name="time">The flight time, in milliseconds</param>
	public static SShootingParams ShotAt(Vector3 aim, float strength = 1, float time = 660)
	{
		var velocity = AITool.CalSpeedByTime(aim - Ball.GetBall()!.GetPosition(), time, Player.GetShooterConfig<float>("BallGravity"), 0);
		return new() { Speed = 1, Direction = { velocity.X, velocity.Y, velocity.Z }, Strength = strength };
	}

	// Results of the last shot

	public SwipeKind Kind => Ball.IsOnlyDropBall ? SwipeKind.Drop : Ball.IsOnlyCurveBall ? SwipeKind.Curve : SwipeKind.Straight;

	/// <summary>How many logic frames the last shot took.</summary>
	public int FlightFrames { get; private set; }

	public float MaxHeight { get; private set; }

	/// <summary>
	/// How far the last shot curved away from a straight line, in centimetres. Negative values are to the right, as seen by the shooter.
	/// </summary>
	public float MaxCurve { get; private set; }

	/// <summary>Swipes and lets the ball fly immediately, without the run-up.</summary>
	/// <returns>Where the ball crossed the plane of the goal, or null if it didn't</returns>
	public Vector3? Shoot(List<TouchRecord> swipe)
	{
		Ball.ResetBallState();
		Ball.ResetTaskParams();
		return Shoot(Me.CalShootParas(swipe));
	}

	public Vector3? Shoot(SShootingParams shot)
	{
		Ball.ResetBallState();
		Me.Shoot(shot);
		Ball.Shoot();
		return SimulateFlight();
	}

	/// <summary>Updates only the ball until the shot has been judged, for at most five seconds.</summary>
	public Vector3? SimulateFlight()
	{
		var plane = Goal.GetGoal()!.GetPlaneX();
		List<Vector3> path = [Ball.GetPosition()];
		Vector3? crossing = null;
		for (FlightFrames = 0; FlightFrames < 150 && Ball.BallResult == BallResult.Unknow; FlightFrames++)
		{
			var from = Ball.GetPosition();
			Ball.OnFixedUpdate();
			var to = Ball.GetPosition();
			path.Add(to);
			if (from.X < plane && to.X >= plane)
				crossing = from + (to - from) * ((plane - from.X) / (to.X - from.X));
		}
		MaxHeight = path.Max(p => p.Z);
		MaxCurve = path.Select(p => p.Y - path[0].Y - (p.X - path[0].X) * (path[^1].Y - path[0].Y) / (path[^1].X - path[0].X))
			.MaxBy(MathF.Abs);
		return crossing;
	}

	/// <summary>Starts a round with both players at their positions.</summary>
	/// <param name="iKeep">Whether the local player is the keeper</param>
	public void StartRound(bool iKeep = false)
	{
		Game.Instance.SetGameMode(iKeep ? E_GAME_MODE.EGM_GOALKEEPING : E_GAME_MODE.EGM_SHOOTING);
		Me.SetKeeper(iKeep);
		Opponent.SetKeeper(!iKeep);
		(Me.DummyType, Opponent.DummyType) = iKeep ? (Dummys.DummyType.DummyGK, Ball.DummyType - 1) : (Ball.DummyType - 1, Dummys.DummyType.DummyGK);
		FrameManager.Instance.Reset();
		Ball.ResetBallState();
		foreach (var player in new[] { Me, Opponent })
		{
			player.ResetPosAndRotation();
			player.StateMachine.StartPlayerStateMachine();
		}
		AnimationManager.Instance.ResetState();
		if (ViewManager.Instance.CurrentVcs.Count == 0)
		{
			var view = Node.Create("Round").Add<RoundView>();
			view.OnOpen([]);
			ViewManager.Instance.CurrentVcs.Add(view);
		}
		Game.Instance.ReciveMessage(new ClientInnerMsg(OPCODE_GAME.MsgGotoFightView));
	}

	/// <summary>Runs one logic frame and one rendered frame.</summary>
	public void Step()
	{
		World.Frame(1 / 30f);
		FrameManager.Instance.OnFixUpdate();
		ViewManager.Instance.OnRenderUpdate();
	}

	/// <summary>Sends a match command that takes effect in the next logic frame.</summary>
	public static void Command(IGameCoreMessage message)
	{
		message.FrameId = FrameManager.Instance.FrameId + 1;
		Game.Instance.ReciveMessage(message);
	}

	public void Dispose()
	{
		Log.Written -= RecordError;
		foreach (var type in Enum.GetValues<Etype>())
			EntityManager.Instance.RemoveEntity(type);
		GameProgram.Stop();
		Directory.Delete(folder, true);
	}
}
