using System.Collections;
using System.Numerics;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Leads the levels of the career in the game server's place. It sets the match up for a level, starts it, judges each attempt
/// and moves on. What levels add to the scene is the work of <see cref="VC_PveBase"/>.
/// </summary>
public sealed partial class PVEServer : Singleton<PVEServer>, IServer, IFixedUpdate
{
	/// <summary>Chapters that are played in one place before the next.</summary>
	public readonly int Interval_Level = 8;

	/// <summary>From this level of a chapter on none can be skipped.</summary>
	const int FirstUnskippableTask = 5;

	const float OutOfSight = -20;

	/// <summary>The greatest difficulty.</summary>
	const float MaxDifficulty = 5;

	readonly VirtualClient robot;

	/// <summary>The target stands before the general rules run, and breaks before the result shows.</summary>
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

	static Game Match => Game.Instance;

	public PveLevelRocord? CurrLevel => currLevel;

	/// <summary>The level being played.</summary>
	public PveLevelSetting? CurrLevelInfo => currLevel == null ? null : GetLevelSetting(currLevel.baseNum, currLevel.subNum);

	public int Level_id => CurrLevelInfo?.Id ?? 0;

	/// <summary>The chapter.</summary>
	public int CurrBaseLevel => currLevel?.baseNum ?? 1;

	public int NextBaseLevel => CurrBaseLevel + 1;

	public bool HasNextBaseLevel => HasLevel() && MaxBaseNum() >= NextBaseLevel;

	/// <summary>The next of the chapter, or the first of the next one.</summary>
	public PveLevelSetting? NextLevelInfo => currLevel == null ? null
		: GetLevelSetting(currLevel.baseNum, currLevel.subNum + 1) ?? GetLevelSetting(currLevel.baseNum + 1, 1);

	/// <summary>Seconds left in a series.</summary>
	public float RemainTime => (CurrLevelInfo?.data.Get<float>("time") ?? 0) - Match.totalGameTime;

	public bool LevelFinished => levelState == PveLevelState.Finished;

	/// <summary>The chapter that the player wants to play.</summary>
	public int SelectBaseLevel
	{
		get => selectBaseLevel == 0 ? selectBaseLevel = CurrBaseLevel : selectBaseLevel;
		set
		{
			selectBaseLevel = value;
			currLevel = levelRecords.Find(r => r.baseNum == value);
		}
	}

	/// <summary>The goal takes part.</summary>
	public bool NeedGoal { get; private set; } = true;

	/// <summary>Someone shoots at me or keeps the goal.</summary>
	public bool NeedRobot() => CurrLevelInfo is { } level
		&& level.Kind.HasRobot && !(level.Kind.AllowsOtherGoals && level.advancedSettings.Exists(static s => s.type == PveAdvancedModeType.Goal));

	/// <summary>Easy career levels forgive a ball hit too hard or caught badly; 1 everywhere else.</summary>
	public static float MistakePenalty => Match.GameType == GAME_TYPE.GAME_PVE && Instance.CurrLevelInfo is { } level ? level.difficulty / MaxDifficulty : 1;

	/// <summary>The keeper had seen from the shots before to which side the last one would go.</summary>
	public bool WasShotExpected => robot.PredictionAccuracy > 0;

	/// <summary>How much of his usual carelessness a keeper drops a ball with: easy levels forgive the player, and a robot holds what he foresaw.</summary>
	public static float DropChance(Player keeper) => keeper.IsMyPlayer() ? MistakePenalty
		: Match.GameType == GAME_TYPE.GAME_PVE ? 1 - Math.Max(0, Instance.robot.PredictionAccuracy) : 1;

	/// <summary>Several balls are in play.</summary>
	public bool IsMultiBallMode() => Match.GameType == GAME_TYPE.GAME_PVE && CurrLevelInfo is { IsSeries: true };

	public GameSceneManager.SceneName GetSceneByLevel(int baseLevel) =>
		GameSceneManager.SceneName.Pve + GetSceneIndex(baseLevel);

	/// <summary>Street, night town or beach, from 0.</summary>
	public int GetSceneIndex(int baseLevel) => Math.Max(0, baseLevel - 1) / Interval_Level % 3;

	public GameSceneManager.SceneName GetSceneByCurrLevel() => GetSceneByLevel(CurrBaseLevel);

	void Notify(Action<VC_PveBase> call)
	{
		foreach (var part in pveModelControls)
			if (part.NeedNotify())
				call(part);
	}

	// The game

	/// <summary>A routine that leads into the chosen chapter.</summary>
	public IEnumerator StartGame()
	{
		var first = SelectBaseLevel;
		Match.SendExternalMsg(new PveStartGameMsg());
		DataCenter.Instance.SetOpponent(new() { BasicData = new PlayerData { IsRobot = true } });
		Match.BeginMatch(new());
		Match.Enter(GAME_TYPE.GAME_PVE);
		EntityGenerator.Instance.OppPlayerHeadReset();

		levelState = PveLevelState.Prepare;
		SelectBaseLevel = first;
		(baseNumLose, subNumLose, seriesLoseCount) = (currLevel?.baseNum ?? 0, currLevel?.subNum ?? 0, 0);
		SendMyMsg(new StartGameMsg { MatchType = "pve" });
		GameSceneManager.Instance.ActiveFlag(false);
		if (!localTest)
			RequestConsumeEnergy();
		yield return GameSceneManager.Instance.SwitchArtScene(GetSceneByCurrLevel());
	}

	/// <summary>A routine that leaves the career behind. A chapter that was not finished begins anew.</summary>
	public IEnumerator EndGame()
	{
		LeaveLevel();
		Match.EndMatch();
		ResourceManager.Instance.RemoveAssets(ResSetId.Pve);
		ShowOpponent(false);
		if (Goal.GetGoal()?.DummyGoalNet is { } net)
			net.Active = false;
		Match.Enter(GAME_TYPE.GAME_QUICK_START);
		Match.SetGameMode(E_GAME_MODE.NONE);
		if (GetLevelRecords(CurrBaseLevel).Exists(static r => !r.complete))
			ResetLevelProgress();
		else
			GoToNext();
		// Whoever has played an old level once more goes on where he was.
		SelectBaseLevel = PlayerBaseLevel;

		if (energy < 1 && !isEnergyRefundable)
		{
			Match.CurrSelectGameType = GAME_TYPE.GAME_QUICK_START;
			yield return GameSceneManager.Instance.SwitchArtScene((int)StadiumManager.Instance.SelectedStadiumId);
		}
		else
			yield return GameSceneManager.Instance.SwitchArtScene(GetSceneByCurrLevel());
		ViewManager.Instance.DestroyWidget(WidgetID.GW_PveBoard);
		yield return null;

		ShowOpponent(true);
		if (Goal.GetGoal()?.DummyGoalNet is { } back)
			back.Active = true;
		GameSceneManager.Instance.ActiveFlag(true);
	}

	/// <summary>He stands about where a task or a page has no use for him.</summary>
	public static void ShowOpponent(bool shown)
	{
		if (Player.GetOppPlayer()?.GetModel() is { } model)
			model.Active = shown;
	}

	void ResetLevelProgress()
	{
		foreach (var record in GetLevelRecords(CurrBaseLevel))
			record.Mark(false);
		currLevel = levelRecords.Find(r => r.baseNum == CurrBaseLevel);
	}

	// Before a level

	/// <summary>Puts everyone in his place.</summary>
	public void BeforeLevelPrepare()
	{
		if (CurrLevelInfo is not { } level || Player.GetMyPlayer() is not { } me || Player.GetOppPlayer() is not { } opponent
			|| Goal.GetGoal() is not { } goal || CameraManager.Instance is not { } cameras)
			return;

		if (opponent.Profile.BasicData is { } data)
			data.RobotGrade = (uint)level.difficulty * 10;
		var keeping = level.mode == PveMode.Keeping;
		Match.SetGameMode(keeping ? E_GAME_MODE.EGM_GOALKEEPING : E_GAME_MODE.EGM_SHOOTING);
		if (level.IsSeries)
			Ball.PveInit();
		FrameManager.Instance.Reset();
		SetUpRoles(keeping ? opponent : me, keeping ? me : opponent);
		if (keeping)
		{
			goal.SetTransparent(Goal.TransparentNetAlpha);
			cameras.ResetCameraState(CameraManager.CameraType.KeeperCamera);
			cameras.SwitchCamera(CameraManager.CameraType.KeeperCamera);
			goal.HideNetBack();
		}
		else
		{
			goal.SetTransparent(1);
			ShowFromBehind(cameras);
			goal.ShowNetBack();
		}

		me.SetTransparent(1);
		opponent.SetTransparent(1);
		ShowOpponent(NeedRobot());
		NeedGoal = level.Kind.HasGoal;
		if (!NeedGoal)
			LowerGoal(OutOfSight);
		Match.SetWind(Vector3.Zero);
		ApplyPlayerData();
		foreach (var special in level.advancedSettings)
			if (special.type == PveAdvancedModeType.Goal && special.data.Get<string>("model") is { } model)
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

	static void ShowFromBehind(CameraManager cameras)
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

	static void LowerGoal(float height)
	{
		if (Goal.GetGoal() is not { } goal)
			return;
		foreach (var part in new[] { goal.DummyGoalNet?.Children.FirstOrDefault(), goal.Node })
			if (part != null)
				part.LocalPosition = part.LocalPosition with { Y = height };
		goal.RefreshCollider();
	}

	// A level

	/// <summary>Begins an attempt. In a series that goes on after a defeat the clock is new, and what he has reached stays.</summary>
	public void PrepareLevel()
	{
		const int Spot = 3;
		if (CurrLevelInfo is not { } level)
			return;
		levelState = PveLevelState.Prepare;
		if (level.IsSeries)
			Match.ResetGameTime();
		(Collide, UsedSkill, LastMiss) = (false, false, null);
		Match.Session.KeeperMistakes.Clear();
		if (level.mode == PveMode.Keeping)
		{
			Goal.GetGoal()?.RefreshNet();
			SendOppMsg(new StartShootingMsg { ShooterPos = Spot });
			SendMyMsg(new StartKeepingMsg { ShooterPos = Spot });
		}
		else
		{
			SendMyMsg(new StartShootingMsg { ShooterPos = Spot });
			if (level.Kind.HasRobot)
				SendOppMsg(new StartKeepingMsg { ShooterPos = Spot });
		}

		if (!levelIsInit)
		{
			Notify(static p => p.LevelInit());
			levelIsInit = true;
		}
		Notify(static p => p.LevelPrepare());
		levelState = PveLevelState.Runing;
		if (level.IsSeries)
			seriesFrames = 0;
		Notify(static p => p.LevelStart());
		Ball.GetBall()?.InitEngineJuadge();
		SendMyMsg(new ClientInnerMsg(OPCODE_GAME.MsgGotoFightView));
	}

	void LevelEnd()
	{
		ShowOpponent(true);
		Goal.GetGoal()?.PveClean();
		if (!NeedGoal)
			LowerGoal(0);
		CancelTimer();
	}

	/// <summary>Clears the level's things from the pitch.</summary>
	public void LeaveLevel()
	{
		LevelEnd();
		(levelIsInit, Points) = (false, 0);
		// All of them: while levels are made, the table may call this one something else by now, or not know it any more.
		pveModelControls.ForEach(static part => part.LevelExit());
	}

	/// <summary>The same level once more, as it stands.</summary>
	public void RestartCurrLevel()
	{
		levelIsInit = true;
		LevelEnd();
	}

	public void MoveToNextLevel()
	{
		LeaveLevel();
		GoToNext();
	}

	void GoToNext()
	{
		if (NextLevelInfo is not { } next || currLevel is not { complete: true })
			return;
		SelectBaseLevel = next.baseNum;
		currLevel = GetLevelRecord(next.baseNum, next.subNum);
		PlayerBaseLevel = Math.Max(PlayerBaseLevel, selectBaseLevel);
	}

	/// <summary>Lost: the chapter begins anew.</summary>
	public void ReturnToStartLevel()
	{
		LeaveLevel();
		if (currLevel is { complete: false })
			ResetLevelProgress();
	}

	/// <summary>Clears up after an attempt.</summary>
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
		ProvideNextBall();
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

	/// <summary>Counts as won. The game server has to know, or the levels after it would pay nothing.</summary>
	public void SkilMatch()
	{
		if (currLevel is not { } level)
			return;
		level.Mark(true);
		ReportWon(level);
	}
}
