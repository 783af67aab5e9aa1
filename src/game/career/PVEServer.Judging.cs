using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

// Carries messages between the player and the robot, and decides what became of each attempt.
partial class PVEServer
{
	const string ResetTimer = "reset", ResetBallTimer = "reset_ball";

	/// <summary>Seconds after a shot by which it must have touched the thing to knock over.</summary>
	const float TouchTimeout = 0.3f;

	/// <summary>Logic frames of the running series, which stand still with the match; null without one.</summary>
	int? seriesFrames;

	/// <summary>On their way when the time of a series ran out, or before a shooter who had begun to swipe: they still count.</summary>
	List<Ball>? lastBalls;

	/// <summary>Seconds that a series waits for them, the run included, and for which one sees what has become of them.</summary>
	const float MaxShotTime = 3, ResultTime = 0.7f;

	/// <summary>Logic frames since the last of them was decided.</summary>
	int framesAfter;

	/// <summary>Seconds after which the next ball comes though the keeper does not stand, and logic frames that it has waited; null when none is due.</summary>
	const float MaxWait = 3;
	int? ballWaited;

	/// <summary>Goals or saves counted in a series.</summary>
	public int Points { get; private set; }

	/// <summary>The ball touched the thing to knock over.</summary>
	public bool Collide { get; private set; }

	public void RecordTouch() => Collide = true;

	/// <summary>What the player is told after a defeat.</summary>
	public string DefeatReason { get; private set; } = "";

	/// <summary>What he may do better.</summary>
	public string DefeatAdvice { get; private set; } = "";

	/// <summary>He has called one of his skills in this task.</summary>
	public bool UsedSkill { get; private set; }

	/// <summary>The last ball of a series that did not score. The next one is there already when the time is up.</summary>
	public Ball? LastMiss { get; private set; }

	public void RecordMiss(Ball ball) => LastMiss = ball;

	/// <summary>Hands the match a message as if the game server had sent it.</summary>
	static void SendMyMsg(IMessage message) => Match.ReciveMessage(message);

	void SendOppMsg(IMessage message) => robot.ReciveMessage(message);

	/// <summary>What I send.</summary>
	public void ReceiveMyMsg(IMessage message)
	{
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgGotoFightView or OPCODE_GAME.OpSyncShootingCmd or OPCODE_GAME.OpSyncShootingCmdBack or OPCODE_GAME.OpSyncGkeepingCmd or OPCODE_GAME.OpUseItem:
				if (NeedRobot())
					SendOppMsg(message);
				break;
			case OPCODE_GAME.OpShootingResult when CurrLevelInfo is { mode: not PveMode.Keeping }:
				Judge(((ShootingResultMsg)message).IsGoal);
				break;
			case OPCODE_GAME.OpGkeepingResult when CurrLevelInfo is { mode: PveMode.Keeping }:
				Judge(!((KeepingResultMsg)message).IsGoal);
				break;
		}
	}

	/// <summary>What the robot answers.</summary>
	public void ReceiveOppMsg(IMessage message)
	{
		if (message.OpCode() is OPCODE_GAME.OpSyncShootingCmd or OPCODE_GAME.OpSyncShootingCmdBack or OPCODE_GAME.OpSyncGkeepingCmd
			or OPCODE_GAME.OpUseSkill or OPCODE_GAME.OpSyncMovingCmd or OPCODE_GAME.OpSendemoji)
			SendMyMsg(message);
	}

	/// <summary>What the match hears.</summary>
	public void ReciveMessage(IMessage message)
	{
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgBallShooted or OPCODE_GAME.MsgGotoFightView or OPCODE_GAME.OpStartGame:
				if (NeedRobot())
					SendOppMsg(message);
				break;
			case OPCODE_GAME.MsgShootComplete when !LevelFinished && CurrLevelInfo is { IsSeries: true }:
				ballWaited = 0;
				break;
		}
	}

	// Verdicts. A ball that comes to rest after the attempt was decided changes nothing any more.

	public void JudgeTarget() => Decide(Ball.GetBall()?.GetAllCollideTrigger().Exists(static name => name.Contains("bazi")) == true,
		static () => MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgShootingResult)));

	public void JudgeKnockDown() => Timer.Register(TouchTimeout, () =>
	{
		if (!Collide)
			HandleKnockDownResult(false);
	}, ResetTimer);

	/// <param name="good">a goal of mine, or none of the robot's</param>
	void Judge(bool good)
	{
		if (levelState != PveLevelState.Runing || CurrLevelInfo is not { } level)
			return;
		if (good && level.mode == PveMode.Shooting)
			robot.NoteGoal();
		if (!level.IsSeries)
			level.Kind.Judge(this, good);
		else if (good)
			SeriesPoint(level);
	}

	/// <summary>The board hears of the point before the level ends.</summary>
	void SeriesPoint(PveLevelSetting level)
	{
		Points++;
		SendGainScoreMsg();
		if (Points < level.RequiredCount)
			return;
		CancelTimer();
		Finish(true);
	}

	/// <summary>The thing to knock over fell, or stands for good.</summary>
	public void HandleKnockDownResult(bool complete)
	{
		if (levelState == PveLevelState.Runing)
			Decide(complete);
	}

	public void Decide(bool won, Action? tell = null)
	{
		if (won)
			SendGainScoreMsg();
		tell?.Invoke();
		Finish(won);
	}

	void Finish(bool won)
	{
		if (currLevel != null)
			currLevel.Mark(won);
		LevelFinish(won, false);
	}

	public static void SendGainScoreMsg() => SendMyMsg(new ClientInnerMsg(OPCODE_GAME.MsgPveGainScore));

	public void LevelFinish(bool win, bool force)
	{
		levelState = PveLevelState.Finished;
		if (!win && !force && CurrLevelInfo is { } task)
			(DefeatReason, DefeatAdvice) = (PveDefeat.GetReason(task), PveDefeat.GetAdvice(task, task.IsSeries ? LastMiss.Live() : Ball.GetBall()));
		if (win && currLevel != null)
			ReportWon(currLevel);
		Notify(p => p.LevelFinished(win, force));
	}

	/// <summary>The last win was one that the server pays for.</summary>
	public bool HasReward { get; private set; }

	void ReportWon(PveLevelRocord task)
	{
		isEnergyRefundable = false;
		HasReward = task.baseNum > levelsWon && task.subNum > tasksPaid;
		if (HasReward)
			tasksPaid = task.subNum;
		if (NextLevelInfo?.baseNum != task.baseNum && task.baseNum > levelsWon)
			(levelsWon, tasksPaid) = (task.baseNum, 0);
		Link.Send(new PveLevelFinishMsg { BaseNum = task.baseNum, SubNum = task.subNum });
	}

	/// <summary>Ends a running level as lost.</summary>
	public void ForceFinishLevel()
	{
		if (levelState == PveLevelState.Runing)
			LevelFinish(false, true);
	}

	// Series

	/// <summary>What is left of the time, from 1 to 0.</summary>
	public float TimeShare => Math.Max(0, 1 - (seriesFrames ?? 0) / (Time.FrameRate * (CurrLevelInfo?.data.Get<float>("time") ?? 1)));

	/// <summary>Advances the clock of a series. It waits while a text from the coach is open; the next swipe closes that.</summary>
	void UpdateSeriesTime()
	{
		if (seriesFrames is not { } frames || RemainTime > 0 && ViewManager.Instance.IsWindowOpen(WindowID.Win_PromptStrip))
			return;
		seriesFrames = frames + 1;
		if (seriesFrames % Time.FrameRate == 0)
			Match.AddGameTime(1);
		if (CurrLevelInfo == null || RemainTime > 0)
			return;
		lastBalls ??= Ball.ActiveBalls.FindAll(IsUndecided);
		if (lastBalls.Exists(IsUndecided) && RemainTime > -MaxShotTime)
			return;
		if (lastBalls.Count > 0 && framesAfter++ < ResultTime * Time.FrameRate)
			return;
		CancelTimer();
		Finish(false);
	}

	/// <summary>Whoever swipes now is too late.</summary>
	public bool IsOver => LevelFinished || CurrLevelInfo is { IsSeries: true } && RemainTime <= 0;

	static bool IsUndecided(Ball ball) => ball is { Gone: false, BallResult: BallResult.Unknow }
		&& (ball.BallState == BallState.Flying || ball.BallState == BallState.Ready && ball == Ball.GetBall() && IsBeingShot);

	/// <summary>The shooter has swiped, or does so now.</summary>
	static bool IsBeingShot => Player.GetShooter() is { haveOperateChance: false }
		|| Pointer.Phase != PointerPhase.None && ViewManager.Instance.CurrentVcs.OfType<VC_Shooting7>().Any(static view => view.IsStartTouch());

	/// <summary>
	/// The next ball comes only when the keeper stands: to who shoots no half of the goal is open because he lies in the other, and who
	/// saves is not beaten while he gets up. Nor while the last ball still flies.
	/// </summary>
	void ProvideNextBall()
	{
		if (ballWaited is not { } waited)
			return;
		ballWaited = waited + 1;
		if (NeedRobot() && waited < MaxWait * Time.FrameRate
			&& (Player.GetKeeper() is { IsReadyForShot: false } || CurrLevelInfo is { mode: PveMode.Keeping } && Ball.ActiveBalls.Exists(IsUndecided)))
			return;
		ballWaited = null;
		NextBall();
	}

	void NextBall() => Timer.Register(0, () =>
	{
		var last = Ball.GetBall();
		Timer.Register(2, () =>
		{
			if (last.Live() is { } held && RemainTime > 0)
				held.ReleaseFromHoldingState();
		}, ResetBallTimer);
		Ball.UseBall();
		SendMyMsg(new ClientInnerMsg(OPCODE_GAME.MsgPveLevelReset));
		if (CurrLevelInfo is { mode: PveMode.Keeping })
			SendOppMsg(new ClientInnerMsg(OPCODE_GAME.MsgGotoFightView).Put("pve_level_reset", true));
	}, ResetTimer);

	public void CancelTimer()
	{
		(seriesFrames, lastBalls, framesAfter, ballWaited) = (null, null, 0, null);
		Timer.Cancel(Timer.GetTimerByName(ResetTimer));
		Timer.Cancel(Timer.GetTimerByName(ResetBallTimer));
	}
}
