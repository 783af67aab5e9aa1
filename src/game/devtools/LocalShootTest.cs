using Engine;
using Google.Protobuf;
using Zt4Proto;
using static ZT4.Client.CameraManager;

namespace ZT4.Client;

/// <summary>
/// The practice range, where developers test shots and saves against a robot. Must be the view's first component, because the others need
/// the roles that it assigns.
/// </summary>
public sealed partial class LocalShootTest : ViewComponetBase
{
	/// <summary>How long the practice range waits before an automatic shot, in milliseconds of logic time.</summary>
	const uint ShotDelayMs = 300;

	/// <summary>How long the practice range waits after an automatic shot, in milliseconds of logic time.</summary>
	const uint NextShotDelayMs = 1000;

	/// <summary>How long the player may take to shoot, in seconds.</summary>
	const int ShooterTime = 15;

	/// <summary>Identifies the message that starts the next shot in the practice range.</summary>
	const string NextShotKey = "range";

	const int FirstStadium = 1;

	/// <summary>The robot's level. Higher levels are better.</summary>
	static int robLevel;

	/// <summary>The settings that convert swipes to shots in the practice range.</summary>
	public static ShotTuning Tuning { get; } = new();

	static int ballPos = 3;

	AutoKickConfig? autoKickConfig;
	string? replayFile;
	bool init;

	/// <summary>Whether the current shot has been decided.</summary>
	[NoCopy]
	public bool IsJudged { get; private set; }

	static Game Game => Game.Instance;

	static CameraManager Cameras => CameraManager.Instance!;

	static bool IsShooting => Game.GameMode == E_GAME_MODE.EGM_SHOOTING;

	/// <summary>Opens the practice range from the hub.</summary>
	public static void Enter()
	{
		Constants.LocalTest = true;
		DataCenter.Instance.SetMatchStadium(FirstStadium);
		Game.BeginMatch(new());
		Game.ClearRoundResult();
		Game.SetWind(default);
		Game.SetGameMode(E_GAME_MODE.EGM_SHOOTING);
		StartLog();
		UpdateOutfits();
		Game.SwitchLocalShootView();
	}

	/// <summary>Closes the practice range and returns to the hub.</summary>
	public static void Leave()
	{
		// End all active skills first, because they change the tuning values when they end.
		MessageDispatcher.Instance.DispathchMessageInner(new ClientInnerMsg(OPCODE_GAME.MsgPlayRoundAnimation));
		ResetMatchState();
		ViewManager.Instance.SwitchView(ViewID.MainView);
	}

	/// <summary>Restores the settings that the practice range has changed.</summary>
	public static void ResetMatchState()
	{
		LogicTickTaskManager.Instance.ClearAllTask();
		FrameManager.Instance.Reset();
		Constants.LocalTest = false;
		Game.Enter(GAME_TYPE.GAME_QUICK_START);
		Game.SetGameMode(E_GAME_MODE.NONE);
		if (Player.GetOppPlayer() is { } opponent)
			opponent.Profile.BasicData = null;
		DataCenter.Instance.ClearOpponent();
		GameConfigurations.Instance.RevertMyConfigToGlobal();
		GameConfigurations.Instance.RevertOppConfigToGlobal();
	}

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		(autoKickConfig, replayFile, IsJudged) = (paras.FirstOrDefault() as AutoKickConfig, paras.FirstOrDefault() as string, false);
		if (autoKickConfig != null)
			Game.SetGameMode(autoKickConfig.IsKeepMode ? E_GAME_MODE.EGM_GOALKEEPING : E_GAME_MODE.EGM_SHOOTING);
		if (!init)
			BindControls();
		init = true;

		Game.Enter(GAME_TYPE.GAME_SINGLE_PLAY);
		FrameManager.Instance.Reset();
		Game.SetKickSpot(ballPos);
		BeginRoundLog();
		AddRobot();
		// Open the scoreboard after adding the robot, because the scoreboard reads the players' names when it opens.
		ViewManager.Instance.ShowWidget(WidgetID.ScoreBoard);
		SetScene();
		ShowState();
		myPlayer!.RecalBaseAbilities();
		oppPlayer!.RecalBaseAbilities();
		SetShooterTime();
		if (autoKickConfig is { } config)
			After(ShotDelayMs, config, () => AutoShoot(config));
	}

	void AddRobot()
	{
		DataCenter.Instance.SetOpponent(new()
		{
			BasicData = new()
			{
				IsRobot = true,
				RobotGrade = (uint)robLevel,
				Nickname = "Robot",
				Nation = myPlayer!.Profile.BasicData?.Nation ?? ""
			}
		});
	}

	void SetScene()
	{
		var (shooter, keeper) = IsShooting ? (myPlayer!, oppPlayer!) : (oppPlayer!, myPlayer!);
		ball!.Node.Active = true;
		ball.DummyType = At("DummyBall");
		ball.ResetBallState();
		Player.AssignRoles(shooter, keeper);
		shooter.DummyType = At(IsShooting ? "DummyShoot" : "DummyShootGkSide");
		keeper.DummyType = Dummys.DummyType.DummyGK;
		if (IsShooting)
		{
			Cameras.ShootCameraDummyType = At("DummyShootCamera");
			Cameras.ResetCameraState(CameraType.ShootCamera);
		}
		goal!.SetTransparent(IsShooting ? 1 : Goal.TransparentNetAlpha);
		shooter.ResetShooter();
		keeper.ResetKeeper();
		var goalSize = DataCenter.Instance.GetCurrentStadiumInfo() is { GoalSize: > 0 and var stadiumGoalSize } ? stadiumGoalSize : 1;
		goal.SetGoalNetParentScale(new(goalSize, goalSize, 1));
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

	// Starting the next shot

	/// <summary>Ends the current shot in the practice range and starts the next one.</summary>
	/// <param name="paras">
	/// No arguments for a normal shot, an <see cref="AutoKickConfig"/> for an automatic shot, or the path of a recorded round that should be
	/// replayed
	/// </param>
	public void Reset(params object[] paras) =>
		MessageDispatcher.Instance.DispatchAsyncMessage(new ClientInnerMsg(OPCODE_GAME.MsgPlayRoundAnimation).Put(NextShotKey, paras));

	public void OnRestart()
	{
		if (autoKickConfig is { } config)
			Reset(config);
		else
			Reset();
	}

	/// <summary>Swaps the roles of the player and the robot. This also ends a series of automatic shots.</summary>
	public void Switch()
	{
		Game.SetGameMode(IsShooting ? E_GAME_MODE.EGM_GOALKEEPING : E_GAME_MODE.EGM_SHOOTING);
		UpdateOutfits();
		Reset();
	}

	/// <summary>Sets the time limit for the shooter in the practice range.</summary>
	static void SetShooterTime()
	{
		var seconds = IsShooting ? ShooterTime : 0;
		GameConfigurations.Instance.SetMyBaseConfig("ShooterOperateAllTime", seconds);
		GameConfigurations.Instance.SetOppBaseConfig("ShooterOperateAllTime", seconds);
	}

	/// <summary>Updates the players' outfits after a change of roles, because only the keeper wears gloves.</summary>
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
		// The series may have ended during the delay.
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
			case OPCODE_GAME.MsgPlayRoundAnimation when message is ClientInnerMsg notice && notice.Has(NextShotKey):
				Cameras.ShooterCameraFreedom = false;
				Cameras.ResetCameraState(CameraType.ShootCamera);
				Game.SwitchLocalShootView(notice.Get<object[]>(NextShotKey) ?? []);
				break;
			case OPCODE_GAME.MsgViewSwitched:
				// Don't start the shot before the view has opened completely, because the shot needs all components of the practice range.
				BeginRound();
				break;
			case OPCODE_GAME.MsgLocalGetGoalResult when !IsJudged:
				IsJudged = true;
				SimpleLog.Instance.WriteRoundBuffer();
				if (autoKickConfig is { } config)
					After(NextShotDelayMs, config, OnRestart);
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
		// Don't let the robot act during a replay, because its match commands are read from the replay file.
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
		if (DeveloperTools.WasPressed("R"))
			Reset();
		else if (DeveloperTools.WasPressed("S"))
			Switch();
		else if (DeveloperTools.WasPressed("V"))
			SkillManager.Instance.UseAbility(2, 4, SkillUser.OppPlayer);
	}

	public override void OnClose()
	{
		base.OnClose();
		autoKickConfig = null;
	}
}
