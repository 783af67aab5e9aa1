using Engine;
using Google.Protobuf;
using Zt4Proto;
using static ZT4.Client.CameraManager;

namespace ZT4.Client;

/// <summary>
/// The shooting range: one shot after the other against a robot keeper, or a robot's shots at my goal, without a server and
/// without a score. Each shot opens the view anew. It stands first in its view, for it gives out the roles.
/// </summary>
public sealed partial class LocalShootTest : ViewComponetBase
{
	/// <summary>Logic milliseconds before an automatic shot, and from a result to the next shot.</summary>
	const uint ShotDelay = 300, NextShotDelay = 1000;

	/// <summary>Seconds to shoot; 0 for no clock.</summary>
	const int ShooterTime = 15;

	/// <summary>Names the wish for another shot among the messages that end a round.</summary>
	const string NextShotKey = "range";

	const int FirstStadium = 1;

	/// <summary>Of the robot.</summary>
	static int robLevel;

	/// <summary>What swipes mean in the range.</summary>
	public static ShotTuning Tuning { get; } = new();

	static int ballPos = 3;

	AutoKickConfig? autoKickConfig;
	string? replayFile;
	bool init;

	/// <summary>This shot's result is known.</summary>
	[NoCopy]
	public bool IsJudged { get; private set; }

	static Game Game => Game.Instance;

	static CameraManager Cameras => CameraManager.Instance!;

	static bool IsShooting => Game.GameMode == E_GAME_MODE.EGM_SHOOTING;

	/// <summary>From the hub.</summary>
	public static void Enter()
	{
		Constants.LocalTest = true;
		DataCenter.Instance.GoTo(FirstStadium);
		Game.BeginMatch(new());
		Game.ClearRoundResult();
		Game.SetWind(default);
		Game.TakeRole(E_GAME_MODE.EGM_SHOOTING);
		StartLog();
		UpdateOutfits();
		Game.SwitchLocalShootView();
	}

	/// <summary>To the hub, as if nothing had been.</summary>
	public static void Leave()
	{
		// Skills at work would write into the values that are given back.
		MessageDispatcher.Instance.DispathchMessageInner(new ClientInnerMsg(OPCODE_GAME.MsgPlayRoundAnimation));
		RestoreState();
		ViewManager.Instance.SwitchView(ViewID.MainView);
	}

	/// <summary>Gives back all that the range had taken; a broken link does so too.</summary>
	public static void RestoreState()
	{
		LogicTickTaskManager.Instance.ClearAllTask();
		FrameManager.Instance.Reset();
		Constants.LocalTest = false;
		Game.Enter(GAME_TYPE.GAME_QUICK_START);
		Game.TakeRole(E_GAME_MODE.NONE);
		if (Player.GetOppPlayer() is { } opponent)
			opponent.Profile.BasicData = null;
		DataCenter.Instance.ForgetOpponent();
		GameConfigurations.Instance.RevertMyConfigToGlobal();
		GameConfigurations.Instance.RevertOppConfigToGlobal();
	}

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		(autoKickConfig, replayFile, IsJudged) = (paras.FirstOrDefault() as AutoKickConfig, paras.FirstOrDefault() as string, false);
		if (autoKickConfig != null)
			Game.TakeRole(autoKickConfig.IsKeepMode ? E_GAME_MODE.EGM_GOALKEEPING : E_GAME_MODE.EGM_SHOOTING);
		if (!init)
			BindControls();
		init = true;

		Game.Enter(GAME_TYPE.GAME_SINGLE_PLAY);
		FrameManager.Instance.Reset();
		Game.ChooseSpot(ballPos);
		BeginRoundLog();
		AddRobot();
		// It takes the names as they are now.
		ViewManager.Instance.ShowWidget(WidgetID.ScoreBoard);
		SetScene();
		ShowState();
		myPlayer!.RecalBaseAbilities();
		oppPlayer!.RecalBaseAbilities();
		SetShooterTime();
		if (autoKickConfig is { } config)
			After(ShotDelay, config, () => AutoShoot(config));
	}

	void AddRobot()
	{
		DataCenter.Instance.Face(new() { BasicData = new() { IsRobot = true, RobotGrade = (uint)robLevel, Nickname = "Robot", Nation = myPlayer!.Profile.BasicData?.Nation ?? "" } });
	}

	void SetScene()
	{
		var (shooter, keeper) = IsShooting ? (myPlayer!, oppPlayer!) : (oppPlayer!, myPlayer!);
		ball!.Node.Active = true;
		ball.DummyType = At("DummyBall");
		ball.ResetBallState();
		Player.ShareRoles(shooter, keeper);
		shooter.DummyType = At(IsShooting ? "DummyShoot" : "DummyShootGkSide");
		keeper.DummyType = Dummys.DummyType.DummyGK;
		if (IsShooting)
		{
			Cameras.ShootCameraDummyType = At("DummyShootCamera");
			Cameras.ResetCameraState(CameraType.ShootCamera);
		}
		goal!.SetTransparent(IsShooting ? 1 : Goal.Veil);
		shooter.ResetShooter();
		keeper.ResetKeeper();
		var size = DataCenter.Instance.GetCurrentStadiumInfo() is { GoalSize: > 0 and var share } ? share : 1;
		goal.SetGoalNetParentScale(new(size, size, 1));
		if (IsShooting)
			goal.ShowNetBack();
		else
		{
			Cameras.ResetCameraState(CameraType.KeeperCamera);
			goal.HideNetBack();
		}
		Cameras.SwitchCamera(IsShooting ? CameraType.ShootCamera : CameraType.KeeperCamera);
		myPlayer!.SetTransparent(1);
		oppPlayer!.SetTransparent(1);

		static Dummys.DummyType At(string anchor) => Enum.Parse<Dummys.DummyType>(anchor + Game.BallPosIndex);
	}

	// One shot after the other

	/// <summary>
	/// Ends this shot and begins the next with the next logic frame, so that a round runs through the same frames whoever began it.
	/// </summary>
	/// <param name="paras">a run's configuration, or the file of a round that is to be played</param>
	public void Reset(params object[] paras) =>
		MessageDispatcher.Instance.DispatchAsyncMessage(new ClientInnerMsg(OPCODE_GAME.MsgPlayRoundAnimation).Put(NextShotKey, paras));

	public void OnRestart()
	{
		if (autoKickConfig is { } config)
			Reset(config);
		else
			Reset();
	}

	/// <summary>A run does not outlive it.</summary>
	public void Switch()
	{
		Game.TakeRole(IsShooting ? E_GAME_MODE.EGM_GOALKEEPING : E_GAME_MODE.EGM_SHOOTING);
		UpdateOutfits();
		Reset();
	}

	/// <summary>A robot chooses its own moment.</summary>
	static void SetShooterTime()
	{
		var seconds = IsShooting ? ShooterTime : 0;
		GameConfigurations.Instance.SetMyBaseConfig("ShooterOperateAllTime", seconds);
		GameConfigurations.Instance.SetOppBaseConfig("ShooterOperateAllTime", seconds);
	}

	/// <summary>Gloves for whoever keeps.</summary>
	static void UpdateOutfits()
	{
		if (IsShooting)
			EntityGenerator.Instance.MyShootRound();
		else
			EntityGenerator.Instance.MyKeepRound();
	}

	void After(uint milliseconds, AutoKickConfig config, Action action) => LogicTickTaskManager.Instance.AddTask(new()
	{
		Duration = milliseconds,
		// The run may have ended meanwhile.
		Task = () =>
		{
			if (autoKickConfig == config)
				action();
		},
	});

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgPlayRoundAnimation when message is ClientInnerMsg wish && wish.Has(NextShotKey):
				Cameras.ShooterCameraFreedom = false;
				Cameras.ResetCameraState(CameraType.ShootCamera);
				Game.SwitchLocalShootView(wish.Get<object[]>(NextShotKey) ?? []);
				break;
			case OPCODE_GAME.MsgViewSwitched:
				// Only now have the other parts of the view opened.
				BeginRound();
				break;
			case OPCODE_GAME.MsgLocalGetGoalResult when !IsJudged:
				IsJudged = true;
				SimpleLog.Instance.WriteRoundBuffer();
				if (autoKickConfig is { } config)
					After(NextShotDelay, config, OnRestart);
				break;
			case OPCODE_GAME.MsgStopSlowMotionReplay:
				FrameManager.Instance.EndReplay();
				break;
			case OPCODE_GAME.OpLoadstadiums:
				myPlayer!.RecalBaseAbilities();
				oppPlayer!.RecalBaseAbilities();
				break;
		}
	}

	void BeginRound()
	{
		// The robot adds nothing to a round that has been played.
		if (replayFile == null)
			FrameManager.Instance.EndReplay();
		else
			FrameManager.Instance.BeginReplay();
		Game.ReciveMessage(new ClientInnerMsg(OPCODE_GAME.MsgGotoFightView));
		if (replayFile != null)
			FrameManager.Instance.RevertBufferFromFile(replayFile);
	}

	public override void OnRenderUpdate()
	{
		base.OnRenderUpdate();
		if (Workshop.WasPressed("R"))
			Reset();
		else if (Workshop.WasPressed("S"))
			Switch();
		else if (Workshop.WasPressed("V"))
			SkillManager.Instance.UseAbility(2, 4, SkillUser.OppPlayer);
	}

	public override void OnClose()
	{
		base.OnClose();
		autoKickConfig = null;
	}
}
