using System.Collections;
using System.Numerics;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Runs the career (single-player mode) on the player's computer. The objects that career tasks add to the scene are managed by <see
/// cref="VC_PveBase"/>.
/// </summary>
public sealed partial class PVEServer : Singleton<PVEServer>, IServer, IFixedUpdate
{
	/// <summary>How many consecutive career levels take place in the same scene.</summary>
	public readonly int Interval_Level = 8;

	/// <summary>In each career level, the player can only skip tasks with a lower number than this.</summary>
	const int FirstUnskippableTask = 5;

	const float HiddenGoalHeight = -20;

	/// <summary>The highest difficulty of a career task.</summary>
	const float MaxDifficulty = 5;

	readonly VirtualClient robot;

	/// <summary>
	/// The components that add targets, obstacles and other conditions to career tasks. Keep <see cref="VC_PveGame"/> at the end, because it
	/// shows the result of the task. A target that was hit must break before that.
	/// </summary>
	readonly List<VC_PveBase> pveModelControls = [new VC_PveBaZi(), new VC_PveBlocking(), new VC_PveKnockDown(), new VC_PveGame()];

	PveLevelRocord? currLevel;
	PveLevelState levelState;
	bool levelIsInit;
	int selectBaseLevel, baseNumLose, subNumLose, seriesLoseCount, skipMatchLoseCount = 3;

	public PVEServer()
	{
		robot = new(this);
		LoadLevelSettings();
	}

	static Game CurrentGame => Game.Instance;

	public PveLevelRocord? CurrLevel => currLevel;

	/// <summary>The settings of the current career task.</summary>
	public PveLevelSetting? CurrLevelInfo => currLevel == null ? null : GetLevelSetting(currLevel.baseNum, currLevel.subNum);

	public int Level_id => CurrLevelInfo?.Id ?? 0;

	/// <summary>The number of the current career level.</summary>
	public int CurrBaseLevel => currLevel?.baseNum ?? 1;

	public int NextBaseLevel => CurrBaseLevel + 1;

	public bool HasNextBaseLevel => HasLevel() && MaxBaseNum() >= NextBaseLevel;

	/// <summary>The next task of the current level, or the first task of the next level.</summary>
	public PveLevelSetting? NextLevelInfo => currLevel == null ? null
		: GetLevelSetting(currLevel.baseNum, currLevel.subNum + 1) ?? GetLevelSetting(currLevel.baseNum + 1, 1);

	/// <summary>How much time is left in a timed career task, in seconds.</summary>
	public float RemainTime => (CurrLevelInfo?.data.Get<float>("time") ?? 0) - CurrentGame.totalGameTime;

	public bool LevelFinished => levelState == PveLevelState.Finished;

	/// <summary>The career level that the player has selected.</summary>
	public int SelectBaseLevel
	{
		get => selectBaseLevel == 0 ? selectBaseLevel = CurrBaseLevel : selectBaseLevel;
		set
		{
			selectBaseLevel = value;
			currLevel = levelRecords.Find(r => r.baseNum == value);
		}
	}

	/// <summary>Whether there is a goal on the pitch in the current career task.</summary>
	public bool NeedGoal { get; private set; } = true;

	/// <summary>Whether the current career task needs a robot as the shooter or the keeper.</summary>
	public bool NeedRobot() => CurrLevelInfo is { } level
		&& level.Kind.HasRobot && !(level.Kind.AllowsOtherGoals && level.advancedSettings.Exists(static s => s.type == PveAdvancedModeType.Goal));

	/// <summary>
	/// How strongly the game punishes the local player's mistakes, from 0 to 1: shots lose accuracy if the swipe was too hard, and the keeper
	/// may drop the ball. Easy career tasks punish mistakes less.
	/// </summary>
	public static float MistakePenalty =>
		CurrentGame.GameType == GAME_TYPE.GAME_PVE && Instance.CurrLevelInfo is { } level ? level.difficulty / MaxDifficulty : 1;

	/// <summary>Whether the robot keeper expected the direction of the last shot, because the player had often aimed there before.</summary>
	public bool WasShotExpected => robot.PredictionAccuracy > 0;

	/// <summary>
	/// Returns how likely a keeper is to drop the ball, relative to the usual chance, from 0 to 1. In career mode, the local player drops
	/// fewer balls in easy tasks, and a robot drops fewer if it expected the shot's direction.
	/// </summary>
	public static float DropChance(Player keeper) => keeper.IsMyPlayer() ? MistakePenalty
		: CurrentGame.GameType == GAME_TYPE.GAME_PVE ? 1 - Math.Max(0, Instance.robot.PredictionAccuracy) : 1;

	/// <summary>Whether the player is in a timed career task, in which several balls can be in play at the same time.</summary>
	public bool IsMultiBallMode() => CurrentGame.GameType == GAME_TYPE.GAME_PVE && CurrLevelInfo is { IsSeries: true };

	public GameSceneManager.SceneName GetSceneByLevel(int baseLevel) =>
		GameSceneManager.SceneName.Pve + GetSceneIndex(baseLevel);

	/// <summary>Returns the scene of a career level: 0 for the street, 1 for the town at night, 2 for the beach.</summary>
	public int GetSceneIndex(int baseLevel) => Math.Max(0, baseLevel - 1) / Interval_Level % 3;

	public GameSceneManager.SceneName GetSceneByCurrLevel() => GetSceneByLevel(CurrBaseLevel);

	void Notify(Action<VC_PveBase> action)
	{
		foreach (var control in pveModelControls)
			if (control.NeedNotify())
				action(control);
	}

	// The game

	/// <summary>Starts career mode and loads the scene of the selected level.</summary>
	public IEnumerator StartGame()
	{
		var selectedLevel = SelectBaseLevel;
		CurrentGame.SendExternalMsg(new PveStartGameMsg());
		DataCenter.Instance.SetOpponent(new() { BasicData = new PlayerData { IsRobot = true } });
		CurrentGame.BeginMatch(new());
		CurrentGame.Enter(GAME_TYPE.GAME_PVE);
		EntityGenerator.Instance.OppPlayerHeadReset();

		levelState = PveLevelState.Prepare;
		SelectBaseLevel = selectedLevel;
		(baseNumLose, subNumLose, seriesLoseCount) = (currLevel?.baseNum ?? 0, currLevel?.subNum ?? 0, 0);
		SendMyMsg(new StartGameMsg { MatchType = "pve" });
		GameSceneManager.Instance.ActiveFlag(false);
		if (!localTest)
			RequestConsumeEnergy();
		yield return GameSceneManager.Instance.SwitchArtScene(GetSceneByCurrLevel());
	}

	/// <summary>
	/// Leaves career mode and loads the 3D scene that the hub shows in the background. The player loses their progress in an unfinished level.
	/// </summary>
	public IEnumerator EndGame()
	{
		LeaveLevel();
		CurrentGame.EndMatch();
		ResourceManager.Instance.RemoveAssets(ResSetId.Pve);
		ShowOpponent(false);
		if (Goal.GetGoal()?.DummyGoalNet is { } net)
			net.Active = false;
		CurrentGame.Enter(GAME_TYPE.GAME_QUICK_START);
		CurrentGame.SetGameMode(E_GAME_MODE.NONE);
		if (GetLevelRecords(CurrBaseLevel).Exists(static r => !r.complete))
			ResetLevelProgress();
		else
			SelectNextTask();
		// If the player has replayed an old level, return to the highest one they have reached.
		SelectBaseLevel = PlayerBaseLevel;

		if (energy < 1 && !isEnergyRefundable)
		{
			CurrentGame.CurrSelectGameType = GAME_TYPE.GAME_QUICK_START;
			yield return GameSceneManager.Instance.SwitchArtScene((int)StadiumManager.Instance.SelectedStadiumId);
		}
		else
			yield return GameSceneManager.Instance.SwitchArtScene(GetSceneByCurrLevel());
		ViewManager.Instance.DestroyWidget(WidgetID.GW_PveBoard);
		yield return null;

		ShowOpponent(true);
		if (Goal.GetGoal()?.DummyGoalNet is { } hiddenNet)
			hiddenNet.Active = true;
		GameSceneManager.Instance.ActiveFlag(true);
	}

	/// <summary>
	/// Shows or hides the opponent on the pitch. They're hidden in career tasks without an opponent, and while a result or the next level is
	/// announced.
	/// </summary>
	public static void ShowOpponent(bool shown)
	{
		if (Player.GetOppPlayer()?.GetModel() is { } model)
			model.Active = shown;
	}

	void ResetLevelProgress()
	{
		foreach (var record in GetLevelRecords(CurrBaseLevel))
			record.SetCompleted(false);
		currLevel = levelRecords.Find(r => r.baseNum == CurrBaseLevel);
	}

	// Before a level

	/// <summary>Assigns the roles of the next task, and places the players, the ball, the goal and the camera.</summary>
	public void BeforeLevelPrepare()
	{
		if (CurrLevelInfo is not { } level || Player.GetMyPlayer() is not { } me || Player.GetOppPlayer() is not { } opponent
			|| Goal.GetGoal() is not { } goal || CameraManager.Instance is not { } cameras)
			return;

		if (opponent.Profile.BasicData is { } data)
			data.RobotGrade = (uint)level.difficulty * 10;
		var isKeeper = level.mode == PveMode.Keeping;
		CurrentGame.SetGameMode(isKeeper ? E_GAME_MODE.EGM_GOALKEEPING : E_GAME_MODE.EGM_SHOOTING);
		if (level.IsSeries)
			Ball.PveInit();
		FrameManager.Instance.Reset();
		SetUpRoles(isKeeper ? opponent : me, isKeeper ? me : opponent);
		if (isKeeper)
		{
			goal.SetTransparent(Goal.TransparentNetAlpha);
			cameras.ResetCameraState(CameraManager.CameraType.KeeperCamera);
			cameras.SwitchCamera(CameraManager.CameraType.KeeperCamera);
			goal.HideNetBack();
		}
		else
		{
			goal.SetTransparent(1);
			ShowShooterView(cameras);
			goal.ShowNetBack();
		}

		me.SetTransparent(1);
		opponent.SetTransparent(1);
		ShowOpponent(NeedRobot());
		NeedGoal = level.Kind.HasGoal;
		if (!NeedGoal)
			SetGoalElevation(HiddenGoalHeight);
		CurrentGame.SetWind(Vector3.Zero);
		ApplyPlayerData();
		foreach (var condition in level.advancedSettings)
			if (condition.type == PveAdvancedModeType.Goal && condition.data.Get<string>("model") is { } model)
				goal.PveInit(model);
	}

	static void SetUpRoles(Player shooter, Player keeper)
	{
		if (Ball.GetBall() is { } ball)
		{
			ball.DummyType = Dummys.DummyType.Dummy_BallPVE;
			ball.ResetBallState();
		}
		Player.AssignRoles(shooter, keeper);
		shooter.DummyType = Dummys.DummyType.Dummy_ShootPVE;
		keeper.DummyType = Dummys.DummyType.DummyGK;
		shooter.ResetShooter();
		keeper.ResetKeeper();
	}

	static void ShowShooterView(CameraManager cameras)
	{
		cameras.ShootCameraDummyType = Dummys.DummyType.Dummy_ShootCameraPVE;
		cameras.ResetCameraState(CameraManager.CameraType.ShootCamera);
		cameras.SwitchCamera(CameraManager.CameraType.ShootCamera);
		if (cameras.ShooterCameraAnimator is { } animator)
		{
			animator.Play("ShootCameraFadeIn", 1);
			animator.Update(0);
			animator.Speed = 1;
		}
		cameras.ShooterCameraFreedom = true;
		cameras.OpenCamera(CameraManager.CameraType.LineCamera);
	}

	static void SetGoalElevation(float height)
	{
		if (Goal.GetGoal() is not { } goal)
			return;
		foreach (var part in new[] { goal.DummyGoalNet?.Children.FirstOrDefault(), goal.Node })
			if (part != null)
				part.LocalPosition = part.LocalPosition with { Y = height };
		goal.RefreshCollider();
	}

	// A level

	/// <summary>
	/// Starts an attempt at a career task. In a timed task, the time starts again, but the player keeps their goals or saves.
	/// </summary>
	public void PrepareLevel()
	{
		const int KickSpot = 3;
		if (CurrLevelInfo is not { } level)
			return;
		levelState = PveLevelState.Prepare;
		if (level.IsSeries)
			CurrentGame.ResetGameTime();
		(Collide, UsedSkill, LastMiss) = (false, false, null);
		CurrentGame.Session.KeeperMistakes.Clear();
		if (level.mode == PveMode.Keeping)
		{
			Goal.GetGoal()?.RefreshNet();
			SendOppMsg(new StartShootingMsg { ShooterPos = KickSpot });
			SendMyMsg(new StartKeepingMsg { ShooterPos = KickSpot });
		}
		else
		{
			SendMyMsg(new StartShootingMsg { ShooterPos = KickSpot });
			if (level.Kind.HasRobot)
				SendOppMsg(new StartKeepingMsg { ShooterPos = KickSpot });
		}

		if (!levelIsInit)
		{
			Notify(static p => p.LevelInit());
			levelIsInit = true;
		}
		Notify(static p => p.LevelPrepare());
		levelState = PveLevelState.Runing;
		if (level.IsSeries)
			elapsedSeriesFrames = 0;
		Notify(static p => p.LevelStart());
		Ball.GetBall()?.InitEngineJuadge();
		SendMyMsg(new ClientInnerMsg(OPCODE_GAME.MsgGotoFightView));
	}

	void LevelEnd()
	{
		ShowOpponent(true);
		Goal.GetGoal()?.PveClean();
		if (!NeedGoal)
			SetGoalElevation(0);
		CancelTimer();
	}

	/// <summary>Removes everything from the pitch that the current task has added.</summary>
	public void LeaveLevel()
	{
		LevelEnd();
		(levelIsInit, Points) = (false, 0);
		// Remove objects of all types, not only those that the current task uses, because the level editor may have changed or deleted this task.
		pveModelControls.ForEach(static part => part.LevelExit());
	}

	/// <summary>Prepares another attempt at the same career task. The obstacles and targets stay on the pitch.</summary>
	public void RestartCurrLevel()
	{
		levelIsInit = true;
		LevelEnd();
	}

	public void MoveToNextLevel()
	{
		LeaveLevel();
		SelectNextTask();
	}

	void SelectNextTask()
	{
		if (NextLevelInfo is not { } next || currLevel is not { complete: true })
			return;
		SelectBaseLevel = next.baseNum;
		currLevel = GetLevelRecord(next.baseNum, next.subNum);
		PlayerBaseLevel = Math.Max(PlayerBaseLevel, selectBaseLevel);
	}

	/// <summary>Returns to the first task of the level after a defeat.</summary>
	public void ReturnToStartLevel()
	{
		LeaveLevel();
		if (currLevel is { complete: false })
			ResetLevelProgress();
	}

	/// <summary>
	/// After an attempt at a career task, removes the extra balls and returns the shooter and the keeper to their normal pose.
	/// </summary>
	public void AfterLevelFinished()
	{
		if (CurrLevelInfo is { IsSeries: true })
			Ball.PveClean();
		Player.GetShooter()?.StateMachine.ResetStateMachineState(true);
		if (Player.GetKeeper() is not { } keeper)
			return;
		keeper.ResetModel();
		keeper.SetPosition(keeper.GetPosition() with { Z = 0 });
		keeper.SetAnimationClip(AnimationId.Idle);
		keeper.Speed = keeper.Acceleration = Vector3.Zero;
	}

	public void OnFixedUpdate()
	{
		if (NeedRobot())
			robot.OnUpdate();
		UpdateNextBall();
		UpdateSeriesTime();
		Notify(static p => p.OnFixedUpdate());
	}

	// Defeats in a row

	public void UpdateSeriesLose()
	{
		if (currLevel is not { } level)
			return;
		seriesLoseCount = (level.baseNum, level.subNum) == (baseNumLose, subNumLose) ? seriesLoseCount + 1 : 1;
		(baseNumLose, subNumLose) = (level.baseNum, level.subNum);
	}

	public bool CanSkipLevel() => seriesLoseCount >= skipMatchLoseCount && currLevel is { subNum: < FirstUnskippableTask };

	/// <summary>Skips the current career task, which then counts as won.</summary>
	public void SkilMatch()
	{
		if (currLevel is not { } level)
			return;
		level.SetCompleted(true);
		// Report the skipped task to the server, otherwise the player wouldn't receive the rewards for the next tasks.
		RecordWin(level);
	}
}
