using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

// Passes match messages between the local player and the robot, and decides whether each attempt at a career task was successful.
partial class PVEServer
{
	/// <summary>Delayed actions of the current attempt, which stop while the round is paused.</summary>
	readonly ScreenTasks tasks = new();

	/// <summary>How long the keeper holds a ball that they have caught after the next one was placed, in seconds.</summary>
	const float HoldingTime = 2;

	/// <summary>How long after the end of a shot the ball can still hit the object that the player has to knock over, in seconds.</summary>
	const float TouchTimeout = 0.3f;

	/// <summary>
	/// How long the current timed career task has been running, excluding pauses, in logic frames. Null if no timed task is running.
	/// </summary>
	int? elapsedSeriesFrames;

	/// <summary>
	/// The balls that were flying or being shot when the time for a career task ran out. Goals and saves with these balls still count.
	/// </summary>
	List<Ball>? ballsAtTimeUp;

	/// <summary>The maximum time that the game waits for the last balls after the time for a career task has run out, in seconds.</summary>
	const float MaxLastBallTime = 3;

	/// <summary>
	/// The pause after the final shot of a timed career task, in seconds, so that the player can see whether the shot was successful.
	/// </summary>
	const float ResultDisplayTime = 0.7f;

	/// <summary>How many logic frames have passed since the final shot of a timed career task was decided.</summary>
	int framesSinceFinalShot;

	/// <summary>
	/// The maximum time that the next ball in a timed career task waits for the keeper and for the result of the previous ball, in seconds.
	/// </summary>
	const float MaxNextBallDelay = 3;

	/// <summary>
	/// How long the game has been waiting to place the next ball of a timed career task, in logic frames. Null if no ball is due.
	/// </summary>
	int? nextBallWaitFrames;

	/// <summary>The number of goals in the current timed career task, or of saves if the player is the keeper.</summary>
	public int Points { get; private set; }

	/// <summary>Whether the ball has touched the object that the player has to knock over.</summary>
	public bool Collide { get; private set; }

	public void RecordTouch() => Collide = true;

	/// <summary>The text that tells the player why they have lost a career task.</summary>
	public string DefeatReason { get; private set; } = "";

	/// <summary>The text that tells the player how to do better after a defeat.</summary>
	public string DefeatAdvice { get; private set; } = "";

	/// <summary>Whether the player has used a skill in the current attempt at a career task.</summary>
	public bool UsedSkill { get; private set; }

	/// <summary>
	/// The player's last missed or saved shot in the current timed career task, or null if there was none. After a defeat, the game uses this
	/// shot to choose its advice.
	/// </summary>
	public Ball? LastMiss { get; private set; }

	public void RecordMiss(Ball ball) => LastMiss = ball;

	/// <summary>Passes a message to the match as if the game server had sent it.</summary>
	static void SendMyMsg(IMessage message) => CurrentGame.ReciveMessage(message);

	void SendOppMsg(IMessage message) => robot.ReciveMessage(message);

	/// <summary>Handles messages from the local player.</summary>
	public void ReceiveMyMsg(IMessage message)
	{
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgGotoFightView or OPCODE_GAME.OpSyncShootingCmd or OPCODE_GAME.OpSyncShootingCmdBack
				or OPCODE_GAME.OpSyncGkeepingCmd or OPCODE_GAME.OpUseItem:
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

	/// <summary>Handles messages from the robot.</summary>
	public void ReceiveOppMsg(IMessage message)
	{
		if (message.OpCode() is OPCODE_GAME.OpSyncShootingCmd or OPCODE_GAME.OpSyncShootingCmdBack or OPCODE_GAME.OpSyncGkeepingCmd
			or OPCODE_GAME.OpUseSkill or OPCODE_GAME.OpSyncMovingCmd or OPCODE_GAME.OpSendemoji)
			SendMyMsg(message);
	}

	/// <summary>Handles messages from the match.</summary>
	public void ReciveMessage(IMessage message)
	{
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgBallShooted or OPCODE_GAME.MsgGotoFightView or OPCODE_GAME.OpStartGame:
				if (NeedRobot())
					SendOppMsg(message);
				break;
			case OPCODE_GAME.MsgShootComplete when !LevelFinished && CurrLevelInfo is { IsSeries: true }:
				nextBallWaitFrames = 0;
				break;
		}
	}

	public void JudgeTarget() => Decide(Ball.GetBall()?.GetAllCollideTrigger().Exists(static name => name.Contains("bazi")) == true,
		static () => MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgShootingResult)));

	public void JudgeKnockDown() => tasks.After(TouchTimeout, () =>
	{
		if (!Collide)
			HandleKnockDownResult(false);
	});

	/// <param name="isSuccess">Whether the local player has scored or saved</param>
	void Judge(bool isSuccess)
	{
		if (levelState != PveLevelState.Runing || CurrLevelInfo is not { } level)
			return;
		if (isSuccess && level.mode == PveMode.Shooting)
			robot.RecordGoal();
		if (!level.IsSeries)
			level.Kind.Judge(this, isSuccess);
		else if (isSuccess)
			CountPoint(level);
	}

	/// <summary>Counts a goal or save in a timed career task, and ends the task when the player has enough of them.</summary>
	void CountPoint(PveLevelSetting level)
	{
		Points++;
		SendGainScoreMsg();
		if (Points < level.RequiredCount)
			return;
		CancelTimer();
		FinishTask(true);
	}

	/// <summary>
	/// Ends a career task in which the player has to knock over an object. Called when the object has fallen or come to rest, or when the ball
	/// has missed it.
	/// </summary>
	/// <param name="complete">Whether the object has fallen</param>
	public void HandleKnockDownResult(bool complete)
	{
		if (levelState == PveLevelState.Runing)
			Decide(complete);
	}

	public void Decide(bool won, Action? onDecided = null)
	{
		if (won)
			SendGainScoreMsg();
		onDecided?.Invoke();
		FinishTask(won);
	}

	void FinishTask(bool won)
	{
		if (currLevel != null)
			currLevel.SetCompleted(won);
		LevelFinish(won, false);
	}

	public static void SendGainScoreMsg() => SendMyMsg(new ClientInnerMsg(OPCODE_GAME.MsgPveGainScore));

	public void LevelFinish(bool win, bool force)
	{
		levelState = PveLevelState.Finished;
		if (!win && !force && CurrLevelInfo is { } task)
			(DefeatReason, DefeatAdvice) = (PveDefeat.GetReason(task), PveDefeat.GetAdvice(task, task.IsSeries ? LastMiss.Live() : Ball.GetBall()));
		if (win && currLevel != null)
			RecordWin(currLevel);
		Notify(p => p.LevelFinished(win, force));
	}

	/// <summary>Whether the server pays a reward for the last task that the player has won.</summary>
	public bool HasReward { get; private set; }

	void RecordWin(PveLevelRocord task)
	{
		isEnergyRefundable = false;
		HasReward = task.baseNum > levelsWon && task.subNum > tasksRewarded;
		if (HasReward)
			tasksRewarded = task.subNum;
		if (NextLevelInfo?.baseNum != task.baseNum && task.baseNum > levelsWon)
			(levelsWon, tasksRewarded) = (task.baseNum, 0);
		ServerConnection.Send(new PveLevelFinishMsg { BaseNum = task.baseNum, SubNum = task.subNum });
	}

	/// <summary>Ends the current career task with a defeat.</summary>
	public void ForceFinishLevel()
	{
		if (levelState == PveLevelState.Runing)
			LevelFinish(false, true);
	}

	// Timed career tasks, in which several balls come until the time runs out

	/// <summary>The share of the time that is left in a timed career task, from 1 at the start to 0 at the end.</summary>
	public float RemainingTimeShare => Math.Max(0, 1 - (elapsedSeriesFrames ?? 0) / (Time.FrameRate * (CurrLevelInfo?.data.Get<float>("time") ?? 1)));

	/// <summary>Ends a timed career task when its time has run out. The time is paused while a short tutorial text is visible.</summary>
	void UpdateSeriesTime()
	{
		if (elapsedSeriesFrames is not { } frames || RemainTime > 0 && ViewManager.Instance.IsWindowOpen(WindowID.Win_PromptStrip))
			return;
		elapsedSeriesFrames = frames + 1;
		if (elapsedSeriesFrames % Time.FrameRate == 0)
			CurrentGame.AddGameTime(1);
		if (CurrLevelInfo == null || RemainTime > 0)
			return;
		ballsAtTimeUp ??= Ball.ActiveBalls.FindAll(IsUndecided);
		if (ballsAtTimeUp.Exists(IsUndecided) && RemainTime > -MaxLastBallTime)
			return;
		if (ballsAtTimeUp.Count > 0 && framesSinceFinalShot++ < ResultDisplayTime * Time.FrameRate)
			return;
		CancelTimer();
		FinishTask(false);
	}

	/// <summary>Whether the career task has ended, so that swipes no longer count.</summary>
	public bool IsOver => LevelFinished || CurrLevelInfo is { IsSeries: true } && RemainTime <= 0;

	static bool IsUndecided(Ball ball) => ball is { Gone: false, BallResult: BallResult.Unknow }
		&& (ball.BallState == BallState.Flying || ball.BallState == BallState.Ready && ball == Ball.GetBall() && IsBeingShot);

	/// <summary>Whether the shooter has swiped or is doing so now.</summary>
	static bool IsBeingShot => Player.GetShooter() is { haveOperateChance: false }
		|| Pointer.Phase != PointerPhase.None && ViewManager.Instance.CurrentVcs.OfType<VC_Shooting7>().Any(static view => view.IsStartTouch());

	bool MustNextBallWait => Player.GetKeeper() is { IsReadyForShot: false }
		|| CurrLevelInfo is { mode: PveMode.Keeping } && Ball.ActiveBalls.Exists(IsUndecided);

	/// <summary>
	/// Places the next ball in a timed career task. Waits for the keeper to get up first, because the shooter would otherwise aim at an open
	/// goal. If the local player is the keeper, also waits for the result of the previous ball.
	/// </summary>
	void UpdateNextBall()
	{
		if (nextBallWaitFrames is not { } framesWaited)
			return;
		nextBallWaitFrames = framesWaited + 1;
		if (NeedRobot() && framesWaited < MaxNextBallDelay * Time.FrameRate && MustNextBallWait)
			return;
		nextBallWaitFrames = null;
		PlaceNextBall();
	}

	void PlaceNextBall() => tasks.After(0, () =>
	{
		var previousBall = Ball.GetBall();
		tasks.After(HoldingTime, () =>
		{
			if (previousBall.Live() is { } heldBall && RemainTime > 0)
				heldBall.ReleaseFromHoldingState();
		});
		Ball.UseBall();
		SendMyMsg(new ClientInnerMsg(OPCODE_GAME.MsgPveLevelReset));
		if (CurrLevelInfo is { mode: PveMode.Keeping })
			SendOppMsg(new ClientInnerMsg(OPCODE_GAME.MsgGotoFightView).Put("pve_level_reset", true));
	});

	public void CancelTimer()
	{
		(elapsedSeriesFrames, ballsAtTimeUp, framesSinceFinalShot, nextBallWaitFrames) = (null, null, 0, null);
		tasks.CancelAll();
	}
}
