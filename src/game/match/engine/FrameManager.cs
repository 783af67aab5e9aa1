using Base;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// The match clock. It counts the round's logic frames, keeps every command until its frame has come, and runs the
/// work of each frame. Between two people it also keeps both games in step: the keeper's side tells how far it is, and
/// the shooter's side never runs past that.
/// </summary>
public sealed partial class FrameManager : Singleton<FrameManager>
{
	/// <summary>Frames between two reports of the keeper's side: the shooter's kick waits for them.</summary>
	const uint ReportInterval = 3;

	/// <summary>Commands whose frame has not come, in the order of their arrival.</summary>
	readonly List<IGameCoreMessage> coreMessages = [];

	/// <summary>A copy of every command of the round, from which it can be played again.</summary>
	readonly List<IGameCoreMessage> bufferRoundMsg = [];

	readonly List<IGameCoreMessage> currentRoundMsgs = [];
	readonly HashSet<IGameCoreMessage> reportedLate = new(ReferenceEqualityComparer.Instance);
	float frameSpeed = 1, twoPlayerRTTI;

	/// <summary>Frames that are owed; below 0 when one ran early.</summary>
	float currentFrame;

	double pingTime = -1;

	/// <summary>Commands must count in exactly their frame, because the other side runs the same round.</summary>
	bool needTrueSync = true;

	/// <summary>Reports that this side has received as shooter.</summary>
	uint shooterRecTickCount;

	/// <summary>Counts from 0 in every round.</summary>
	public uint FrameId { get; private set; }

	public uint FrameRate => Time.FrameRate;

	/// <summary>Seconds of one logic frame.</summary>
	public float FrameLength => Time.DeltaTimeS;

	/// <summary>Frames to run in each logic frame; 0 stands still.</summary>
	public float FrameSpeed
	{
		get => frameSpeed;
		set => frameSpeed = float.IsNaN(value) ? 1 : Math.Max(0, value);
	}

	/// <summary>The same on both sides of a match, as both know the same results.</summary>
	public int RandomSeed { get; private set; }

	/// <summary>A round is being played.</summary>
	public bool InBattle { get; private set; }

	/// <summary>The goal has been judged on this side.</summary>
	public bool localGetBallResult { get; private set; }

	/// <summary>When the shooter's side expects its shot to count.</summary>
	public uint predictShootFrame { get; private set; }

	/// <summary>Milliseconds since the round began.</summary>
	public uint GetFrameTime() => (uint)(FrameLength * FrameId * Constants.SecondToMs);

	/// <summary>Milliseconds from one player to the other and back; -1 while unknown.</summary>
	public float PingPongTime() => twoPlayerRTTI;

	public bool HaveBufferMsg(OPCODE_GAME code) => bufferRoundMsg.Exists(m => m.OpCode() == code);

	/// <summary>The frame of the round's shot, in a career level of its last one; -1 without any.</summary>
	public int GetRequestShootFrame()
	{
		var shot = Game.Instance.GameType == GAME_TYPE.GAME_PVE
			? bufferRoundMsg.FindLast(static m => m is SyncShootingCmdMsg)
			: bufferRoundMsg.Find(static m => m is SyncShootingCmdMsg);
		return (int?)shot?.FrameId ?? -1;
	}

	/// <summary>The keeper's side has gone on since its last report, and does so until the shot is there.</summary>
	public void CalculatePredictShootFrame()
	{
		if (bufferRoundMsg.Find(static m => m is KeeperProgressMsg) is { } report)
			predictShootFrame = report.FrameId + 1 + (uint)Math.Max(0, Math.Ceiling(PingPongTime() / Constants.SecondToMs * FrameRate));
	}

	/// <summary>One logic frame: as many frames of the round as are due.</summary>
	public void OnFixUpdate()
	{
		var goesOn = SyncWithOpponent();
		CountSilence(!goesOn);
		var steps = goesOn ? StepsDue() : 0;
		for (var i = 0; i < steps; i++)
		{
			if (i > 0)
				Connection.Instance.OnFixedUpdate();
			UpdateOnce();
		}
		// A broken link must be heard of also while the clock waits for the other player.
		if (steps == 0)
			MessageDispatcher.Instance.UpdateMessageQueue();
	}

	int StepsDue()
	{
		currentFrame += frameSpeed;
		var steps = Math.Max(0, (int)MathF.Round(currentFrame));
		currentFrame -= steps;
		return steps;
	}

	/// <returns>False while the shooter's side has to wait for the keeper's.</returns>
	bool SyncWithOpponent()
	{
		if (!InBattle || Player.GetOppPlayer() is not { Profile.BasicData.IsRobot: false } opponent)
			return true;

		if (opponent.IsShooter)
		{
			if (FrameId % ReportInterval == 0 && !localGetBallResult)
				Connection.Instance.Send(new KeeperProgressMsg { FrameId = FrameId });
			return true;
		}

		return bufferRoundMsg.Exists(static m => m is KeepingResultMsg) || bufferRoundMsg is [.., var last] && last.FrameId > FrameId;
	}

	void UpdateOnce()
	{
		if (needRevertWorld)
		{
			needRevertWorld = false;
			RevertWorld();
			return;
		}

		currentRoundMsgs.Clear();
		foreach (var message in coreMessages)
			if (IsDue(message))
				currentRoundMsgs.Add(message);
		foreach (var message in currentRoundMsgs)
		{
			coreMessages.Remove(message);
			if (message is SyncGKeepingCmdMsg && message.FrameId < FrameId)
				RecordAtCurrentFrame(message);
		}
		for (var i = 0; i < currentRoundMsgs.Count; i++)
			Game.Instance.DispatchMsg(currentRoundMsgs[i]);

		EnterFrame();
		FrameId++;
	}

	/// <summary>The order in which everything moves. One that fails holds up neither the others nor the clock.</summary>
	static void EnterFrame()
	{
		MessageDispatcher.Instance.UpdateMessageQueue();
		if (Player.GetOppPlayer() is { IsRobot: true })
			Step(RobotServerAgent.Instance);
		if (Game.Instance.GameType == GAME_TYPE.GAME_PVE)
			Step(PVEServer.Instance);
		ViewManager.Instance.OnFixedUpdate();
		Step(SkillManager.Instance);
		Step(AnimationManager.Instance);
		LogicTickTaskManager.Instance.OnFixedUpdate();

		static void Step(IFixedUpdate part) => Fault.Guard(static part => part.OnFixedUpdate(), part, "A frame of the round");
	}

	bool IsDue(IGameCoreMessage message)
	{
		if (message.FrameId >= FrameId)
			return message.FrameId == FrameId;
		if (!needTrueSync)
			return true;

		if (Game.Instance.GameMode == E_GAME_MODE.EGM_GOALKEEPING)
		{
			if (message is not (UseSkillMsg or IDontNeedTrueSync))
				Log.Error($"FrameManager: keeper receive previous frame, fatal error {message.OpCode()} ,{FrameId} ,{message.FrameId}");
			return true;
		}

		if (!localGetBallResult && reportedLate.Add(message))
			Log.Error($"shooter msg sync error{message.OpCode()}nowFrame:{FrameId} msgFrame:{message.FrameId}");
		return localGetBallResult;
	}

	/// <returns>True when the clock keeps the message; otherwise it counts at once.</returns>
	public bool ReceiveMessage(IMessage message)
	{
		if (Player.GetOppPlayer() is not { IsRobot: true } && SyncShot(message))
			return true;
		if (message is not IGameCoreMessage command)
			return HandleRoundMessage(message);

		if (!InBattle)
		{
			if (command is IDontNeedTrueSync)
				return false;
			Game.Instance.DispatchMsg(command);
			return true;
		}

		if (!bufferRoundMsg.Exists(command.Equals))
		{
			coreMessages.Add(command);
			bufferRoundMsg.Add(command.DeepCopy()!);
		}
		return true;
	}

	/// <summary>Two people: the keeper's side fixes the shot's frame, the shooter's side follows the keeper's reports.</summary>
	/// <returns>True when nothing is left to do.</returns>
	bool SyncShot(IMessage message)
	{
		var keeping = Game.Instance.GameMode == E_GAME_MODE.EGM_GOALKEEPING;
		switch (message)
		{
			case SyncShootingCmdMsg shot when keeping:
				// Too late, or so far ahead that nobody can have meant it.
				if (shot.FrameId < FrameId || shot.FrameId > FrameId + FrameRate)
					shot.FrameId = FrameId + 1;
				Connection.Instance.Send(shot);
				break;
			case SyncShootingCmdMsg:
				coreMessages.RemoveAll(static m => m is SyncShootingCmdMsg);
				bufferRoundMsg.RemoveAll(static m => m is SyncShootingCmdMsg);
				break;
			case KeeperProgressMsg report when !keeping:
				Connection.Instance.Send(new ShooterProgressMsg { ReceiveTickTime = ++shooterRecTickCount });
				bufferRoundMsg.RemoveAll(static m => m is KeeperProgressMsg);
				bufferRoundMsg.Add(report.DeepCopy()!);
				return true;
		}
		return false;
	}

	bool HandleRoundMessage(IMessage message)
	{
		ResetSilence(message);
		switch (message.OpCode())
		{
			case OPCODE_GAME.OpStartShooting or OPCODE_GAME.OpStartGoalkeeping:
				Reset();
				return false;
			case OPCODE_GAME.MsgGotoFightView:
				StartRound();
				return false;
			case OPCODE_GAME.MsgLocalGetGoalResult:
				localGetBallResult = true;
				if (!Replaying)
					return false;
				MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgStopSlowMotionReplay));
				return true;
			case OPCODE_GAME.OpRoundFinished:
				SaveRecording();
				FrameSpeed = 1;
				SimpleLog.Instance.WriteRoundBuffer();
				if (Constants.LocalTest)
					return true;
				PerformLateDive();
				Reset();
				return false;
			case OPCODE_GAME.OpWaitnextturn or OPCODE_GAME.OpOppDisconnected or OPCODE_GAME.OpOppcancelgame:
				Reset();
				return false;
			case OPCODE_GAME.OpYouWin or OPCODE_GAME.OpYouLost:
				// A round that came to its end has been written, and would be overwritten with nothing.
				if (bufferRoundMsg.Count > 0)
					SimpleLog.Instance.WriteRoundBuffer();
				LogicTickTaskManager.Instance.ClearAllTask();
				Reset();
				return false;
			case OPCODE_GAME.OpTwoplayerping:
				Game.Instance.SendExternalMsg(new TwoPlayerPong());
				return false;
			case OPCODE_GAME.OpTwoplayerpong:
				twoPlayerRTTI = (float)(UtcMilliseconds - pingTime);
				return false;
			default:
				return false;
		}
	}

	// A robot's late dive can be due after the ball has passed him. He must not just stand there because the round is over.
	void PerformLateDive()
	{
		if (Ball.GetBall() is { CollideBody: false } && coreMessages.Find(static m => m is SyncGKeepingCmdMsg) is { } dive)
			Game.Instance.DispatchMsg(dive);
	}

	void StartRound()
	{
		localGetBallResult = false;
		FrameId = shooterRecTickCount = 0;
		Game.Instance.SendExternalMsg(new TwoPlayerPing());
		pingTime = UtcMilliseconds;
		InBattle = true;
		needTrueSync = Player.GetOppPlayer() is not { IsRobot: true };
	}

	static double UtcMilliseconds => (Clock.Utc - DateTimeOffset.UnixEpoch).TotalMilliseconds;

	/// <summary>Ends the round's bookkeeping.</summary>
	public void Reset()
	{
		needRevertWorld = Replaying = false;
		Clock.Scale = 1;
		bufferRoundMsg.Clear();
		coreMessages.Clear();
		reportedLate.Clear();
		InBattle = false;
		pingTime = twoPlayerRTTI = -1;
		frameSpeed = 1;
		needTrueSync = true;
		RandomSeed = Game.Instance.GetMyRoundResult().Count + Game.Instance.GetOppRoundResult().Count;
	}
}
