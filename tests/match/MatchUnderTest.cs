using System.Numerics;
using Base;
using Engine;
using Google.Protobuf;
using Zt4Proto;
using ZT4;
using ZT4.Client;

namespace Tests;

/// <summary>
/// Runs matches against a robot with the real scenes, views and rules, but without a game server, a window or a login. The test controls
/// the clock.
/// </summary>
sealed class MatchUnderTest : IDisposable
{
	const float FrameTime = 1 / 30f;

	readonly CoreUnderTest core = new();
	readonly IPipeListener listener;
	readonly List<string> sounds = [];
	double time;
	int screenshotCount;

	/// <summary>All messages that the local player has sent since the last call of <see cref="WaitForTurn"/>, in order.</summary>
	public List<IMessage> Sent { get; } = [];

	/// <summary>The ids of all views that have been opened, in order.</summary>
	public List<string> Views { get; } = [];

	/// <summary>
	/// The names of all sounds since the last whistle. Background noise, songs and footsteps are left out, and the numbers of alternative
	/// recordings are removed.
	/// </summary>
	public string SoundsInRound => string.Join(' ', sounds[sounds.LastIndexOf("whistle")..]
		.Where(name => !name.StartsWith("bg_") && name is not ("crowd_rise" or "step"))
		.Select(name => name.StartsWith("gk_") ? name : name.TrimEnd('1', '2')));

	public IEnumerable<string> Errors => core.Errors;

	public Ball Ball => Ball.GetBall()!;

	public Player Me => Player.GetMyPlayer()!;

	public Player Robot => Player.GetOppPlayer()!;

	public bool IShoot => Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING;

	public MatchUnderTest()
	{
		core.Until(() => Application.Instance.Initial);
		core.Until(static () => World.All<VC_Load>().Any());
		// Leave the loading view, because the test creates the players itself and there is no content server.
		ViewManager.Instance.SwitchView(ViewID.DisconnectView);
		core.RunFrames(4);
		listener = GameProgram.Options.Network.Listen("127.0.0.1", 77);
		Connection.Instance.ConnectGameServer("127.0.0.1", 77);
		core.RunFrames(2);
		// The test server never answers, so prevent a timeout.
		Connection.Instance.ResetTimeoutCheck();
		FillPitch();

		var data = DataCenter.Instance;
		data.SetLoginMsg(new() { Id = 100001 });
		data.SetMyProfile(new()
		{
			BasicData = new()
			{
				Id = 100001,
				Nickname = "Milo",
				Gender = "male",
				Nation = "FR",
				Fans = 1240,
				Energy = 10,
				Attributes = new() { Power = 50, Accuracy = 50, Diving = 50, InitialPassion = 15 },
			},
		});
		Me.SetProfile(data.MyPlayerMsg!);
		data.AllStadiumsData.Stadiums.Add(new StadiumItem
		{
			Id = 1,
			Name = "TXT_Stadium_1",
			RoundCount = 3,
			GoalSize = 1,
			FansWinNum = 50,
			WinLossRatio = 4,
			Awards = 300,
		});
		Game.Instance.HookMsg += Sent.Add;
		Audio.Started += RecordSound;
		Game.Instance.Enter(GAME_TYPE.GAME_SINGLE_PLAY);
		GameConfigurations.Instance.SetMyGlobalConfig("Global_BallLosePercentageMax", 0f);
		GameConfigurations.Instance.SetMyConfig("SkipBeginerTutorial", true);
		ViewManager.Instance.NeedCacheView = true;
	}

	void RecordSound(Voice voice) => sounds.Add(Path.GetFileNameWithoutExtension(voice.Clip.Name).ToLowerInvariant());

	static void FillPitch()
	{
		Register(Dummys.Instance.GetDummyTransform(Dummys.DummyType.DummyCourt)!.Add<Court>());
		Register(Dummys.Instance.GetDummyTransform(Dummys.DummyType.DummyGoal)!.Add<Goal>());
		var ball = Assets.Spawn("GamePlay/OriginBall")!.Get<Ball>()!;
		Register(ball);
		ball.ChangeModel(Assets.Spawn("CharacterCustomization/Ball/Models/ball00")!, true);
		Register(Assets.Spawn("GamePlay/PlayerColliderModel")!.Get<PlayerColliderHelper>()!);
		AddPlayer(Etype.MyPlayer);
		AddPlayer(Etype.OppPlayer).SetKeeper(true);
		World.Frame(0);
	}

	static void Register(Entity entity) => EntityManager.Instance.RegisterEntity(entity);

	static Player AddPlayer(Etype type)
	{
		var player = Assets.Spawn("GamePlay/CommonPlayer")!.Get<Player>()!;
		player.PlayerType = type;
		Register(player);
		var model = Assets.Spawn("CharacterCustomization/Player/Prefab/player")!;
		model.GetOrAdd<Animator>();
		player.ChangeModel(model, true);
		return player;
	}

	public void Frame()
	{
		time += FrameTime;
		core.Frame(FrameTime);
		if (ViewManager.Instance.CurrentViewID is var view && (Views.Count == 0 || Views[^1] != view))
			Views.Add(view);
	}

	public void Until(Func<bool> condition, string expected, double seconds = 30)
	{
		for (var end = time + seconds; !condition(); Frame())
			if (time > end)
			{
				SaveScreenshot("failed");
				var role = IShoot ? "I shoot" : "I keep";
				var sent = string.Join(' ', Sent.TakeLast(8).Select(m => m.GetType().Name));
				Assert.Fail($"{expected}: not within {seconds} s, in {ViewManager.Instance.CurrentViewID}; {role}, "
					+ $"ball {Ball.BallState} {Ball.BallResult}, sent {sent}.\n{string.Join('\n', core.Log.TakeLast(40))}");
			}
	}

	public void Wait(double seconds)
	{
		for (var end = time + seconds; time < end;)
			Frame();
	}

	/// <summary>Searches for an opponent and waits until the first round starts.</summary>
	public void Start()
	{
		ViewManager.Instance.SwitchView(ViewID.MatchView, VC_Match.Matchmaking);
		Until(() => Shows(ViewID.GameView7), "the first round", 60);
	}

	/// <summary>Waits without any input until the local player can shoot or dive.</summary>
	public void WaitForTurn(bool shooting)
	{
		Until(() => Shows(ViewID.GameView7) && IShoot == shooting, shooting ? "a round as shooter" : "a round as keeper", 60);
		Until(() => (shooting ? Player.GetShooter() : Player.GetKeeper())!.haveOperateChance, "the player's turn");
		Wait(1);
		Sent.Clear();
	}

	/// <summary>Shoots into a lower corner. Returns whether it was a goal.</summary>
	public bool ShootIntoCorner(int side)
	{
		WaitForTurn(shooting: true);
		Wait(1);
		Shoot(new(3000, side * 280, 60));
		Until(() => Ball.BallResult != BallResult.Unknow, "the result of the shot");
		return Ball.BallResult == BallResult.Goal;
	}

	/// <summary>Starts a round in which the local player is the keeper, and replaces the robot's shot by the given one.</summary>
	public void FaceShot(Vector3 aim, float milliseconds)
	{
		GameConfigurations.Instance.SetMyGlobalConfig("ArbitrarilyBall", false);
		Start();
		Until(() => Shows(ViewID.GameView7) && !IShoot, "a round as keeper", 60);
		Assert.Equal(3, Game.Instance.BallPosIndex);
		Pitch.Command(new SyncShootingCmdMsg { BallParams = Pitch.ShotAt(aim, time: milliseconds) });
		Until(() => Ball.BallState == BallState.Flying, "the ball to be kicked");
	}

	/// <summary>Clicks on a position in the scene.</summary>
	public void Tap(Vector3 position) => Swipe(OnScreen(position), OnScreen(position), 0.02);

	public int CountSent<T>() => Sent.OfType<T>().Count();

	public bool Shows(string view) => ViewManager.Instance.CurrentViewID == view;

	/// <summary>Shoots with a swipe from the ball to a point in the goal, in a fifth of a second.</summary>
	public void Shoot(Vector3 aim) => Swipe(OnScreen(Ball.GetPosition()), OnScreen(aim));

	/// <summary>Converts pitch coordinates to pixels from the bottom left, as seen by the current camera.</summary>
	public static Vector2 OnScreen(Vector3 position)
	{
		var at = CameraManager.Instance!.CurrentCamera!.WorldToScreen(CoordinateSysExt.ToEngineVector3(position));
		return new(at.X, at.Y);
	}

	public void Swipe(Vector2 from, Vector2 to, double seconds = 0.2)
	{
		const int Steps = 25;
		var start = time;
		var sent = 0;
		while (sent <= Steps)
		{
			for (; sent <= Steps && seconds * sent / Steps <= time - start + FrameTime; sent++)
				Pointer.Push(new(Vector2.Lerp(from, to, (float)sent / Steps), true, start + seconds * sent / Steps));
			Frame();
		}
		Pointer.Push(new(to, false, start + seconds));
		Frame();
	}

	/// <summary>Saves a screenshot for manual inspection.</summary>
	public void SaveScreenshot(string name) =>
		Screenshots.Save(Path.Combine(Screenshots.Folder, "match", $"{++screenshotCount:00}-{name}.png"));

	public void Dispose()
	{
		Audio.Started -= RecordSound;
		foreach (var type in Enum.GetValues<Etype>())
			EntityManager.Instance.RemoveEntity(type);
		core.Dispose();
		Pointer.Reset();
		UIPointer.Reset();
		listener.Dispose();
	}
}
