using Base;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// The match clock. It counts the round's logic frames and holds each match command back until its frame is due, so that both clients
/// simulate the same round. In a match between two human players, the keeper's client leads: it regularly reports its current frame, and
/// the shooter's client waits for these reports.
/// </summary>
public sealed partial class FrameManager : Singleton<FrameManager>
{
	/// <summary>
	/// The interval at which the keeper's client reports its current logic frame to the shooter's client, in logic frames. The shooter's
	/// client waits for these reports, so a longer interval would delay the kick.
	/// </summary>
	const uint ReportInterval = 3;

	/// <summary>Match commands whose logic frame isn't due yet, in the order in which they arrived.</summary>
	readonly List<IGameCoreMessage> pendingCommands = [];

	/// <summary>Copies of all match commands of the current round, for replays.</summary>
	readonly List<IGameCoreMessage> roundCommands = [];

	readonly List<IGameCoreMessage> currentRoundMsgs = [];
	readonly HashSet<IGameCoreMessage> reportedLate = new(ReferenceEqualityComparer.Instance);
	float frameSpeed = 1, twoPlayerRTTI;

	/// <summary>
	/// How much of the time until the next logic frame has passed, as a fraction. Only changes in slow motion. Can be negative, because a
	/// logic frame already runs when half of its time has passed.
	/// </summary>
	float currentFrame;

	double pingSentAt = -1;

	/// <summary>
	/// Whether each match command must take effect in exactly the logic frame that it was sent for. This is only necessary in a match between
	/// two human players, because both clients simulate the same round.
	/// </summary>
	bool needTrueSync = true;

	/// <summary>How many times the keeper's client has reported its current logic frame to the shooter's client in this round.</summary>
	uint shooterRecTickCount;

	/// <summary>The current logic frame of the round, starting at 0.</summary>
	public uint FrameId { get; private set; }

	public uint FrameRate => Time.FrameRate;

	/// <summary>The duration of a logic frame, in seconds.</summary>
	public float FrameLength => Time.DeltaTimeS;

	/// <summary>The speed of the round: 1 is normal, 0 pauses the round, and values below 1 give slow motion.</summary>
	public float FrameSpeed
	{
		get => frameSpeed;
		set => frameSpeed = float.IsNaN(value) ? 1 : Math.Max(0, value);
	}

	/// <summary>The random seed, which both clients share. It's the number of shots taken so far.</summary>
	public int RandomSeed { get; private set; }

	/// <summary>Whether a round is being played.</summary>
	public bool InBattle { get; private set; }

	/// <summary>Whether this client has already determined the result of the shot.</summary>
	public bool localGetBallResult { get; private set; }

	public uint predictShootFrame { get; private set; }

	/// <summary>Returns the time since the round began, in milliseconds.</summary>
	public uint GetFrameTime() => (uint)(FrameLength * FrameId * Constants.SecondToMs);

	/// <summary>Returns the network round trip between the two players, in milliseconds, or -1 if it hasn't been measured.</summary>
	public float PingPongTime() => twoPlayerRTTI;

	public bool HaveBufferMsg(OPCODE_GAME code) => roundCommands.Exists(m => m.OpCode() == code);

	/// <summary>
	/// Returns the logic frame of the round's shot, or -1 if there was none. A career level can have several shots; the last one counts.
	/// </summary>
	public int GetRequestShootFrame()
	{
		var shot = Game.Instance.GameType == GAME_TYPE.GAME_PVE
			? roundCommands.FindLast(static m => m is SyncShootingCmdMsg)
			: roundCommands.Find(static m => m is SyncShootingCmdMsg);
		return (int?)shot?.FrameId ?? -1;
	}

	/// <summary>Estimates the logic frame that the keeper's client will have reached when the shot arrives there.</summary>
	public void CalculatePredictShootFrame()
	{
		if (roundCommands.Find(static m => m is KeeperProgressMsg) is { } report)
			predictShootFrame = report.FrameId + 1 + (uint)Math.Max(0, Math.Ceiling(PingPongTime() / Constants.SecondToMs * FrameRate));
	}

	/// <summary>
	/// Advances the round, usually by one logic frame per call. In slow motion and while waiting for the opponent, some calls don't advance
	/// it.
	/// </summary>
	public void OnFixUpdate()
	{
		var isRunning = SyncWithOpponent();
		CountSilence(!isRunning);
		var dueFrames = isRunning ? TakeDueFrames() : 0;
		for (var i = 0; i < dueFrames; i++)
		{
			if (i > 0)
				Connection.Instance.OnFixedUpdate();
			UpdateOnce();
		}
		// Also process queued messages while the match clock waits for the opponent. Otherwise, a disconnect would go unnoticed.
		if (dueFrames == 0)
			MessageDispatcher.Instance.UpdateMessageQueue();
	}

	int TakeDueFrames()
	{
		currentFrame += frameSpeed;
		var dueFrames = Math.Max(0, (int)MathF.Round(currentFrame));
		currentFrame -= dueFrames;
		return dueFrames;
	}

	/// <returns>
	/// True if the match clock can continue; false if the shooter's client must wait until the keeper's client has caught up
	/// </returns>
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

		return roundCommands.Exists(static m => m is KeepingResultMsg) || roundCommands is [.., var last] && last.FrameId > FrameId;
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
		foreach (var message in pendingCommands)
			if (IsDue(message))
				currentRoundMsgs.Add(message);
		foreach (var message in currentRoundMsgs)
		{
			pendingCommands.Remove(message);
			if (message is SyncGKeepingCmdMsg && message.FrameId < FrameId)
				RecordAtCurrentFrame(message);
		}
		for (var i = 0; i < currentRoundMsgs.Count; i++)
			Game.Instance.DispatchMsg(currentRoundMsgs[i]);

		EnterFrame();
		FrameId++;
	}

	/// <summary>
	/// Updates all parts of the match in a fixed order, so that both clients get the same result. An exception in one part doesn't stop the
	/// others.
	/// </summary>
	static void EnterFrame()
	{
		MessageDispatcher.Instance.UpdateMessageQueue();
		if (Player.GetOppPlayer() is { IsRobot: true })
			UpdatePart(RobotServerAgent.Instance);
		if (Game.Instance.GameType == GAME_TYPE.GAME_PVE)
			UpdatePart(PVEServer.Instance);
		ViewManager.Instance.OnFixedUpdate();
		UpdatePart(SkillManager.Instance);
		UpdatePart(AnimationManager.Instance);
		LogicTickTaskManager.Instance.OnFixedUpdate();

		static void UpdatePart(IFixedUpdate part) => Fault.Guard(static part => part.OnFixedUpdate(), part, "A frame of the round");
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

	/// <returns>True if the match clock has taken the message; false if the caller must dispatch it immediately</returns>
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

		if (!roundCommands.Exists(command.Equals))
		{
			pendingCommands.Add(command);
			roundCommands.Add(command.DeepCopy()!);
		}
		return true;
	}

	/// <summary>
	/// Synchronises the shot between the clients of two human players. The keeper's client decides in which logic frame the shot takes effect,
	/// and sends the shot back with that frame.
	/// </summary>
	/// <returns>True if the message has been handled completely</returns>
	bool SyncShot(IMessage message)
	{
		var isKeeper = Game.Instance.GameMode == E_GAME_MODE.EGM_GOALKEEPING;
		switch (message)
		{
			case SyncShootingCmdMsg shot when isKeeper:
				// If the shot's frame has already passed or is implausibly far ahead, use the next frame.
				if (shot.FrameId < FrameId || shot.FrameId > FrameId + FrameRate)
					shot.FrameId = FrameId + 1;
				Connection.Instance.Send(shot);
				break;
			case SyncShootingCmdMsg:
				pendingCommands.RemoveAll(static m => m is SyncShootingCmdMsg);
				roundCommands.RemoveAll(static m => m is SyncShootingCmdMsg);
				break;
			case KeeperProgressMsg report when !isKeeper:
				Connection.Instance.Send(new ShooterProgressMsg { ReceiveTickTime = ++shooterRecTickCount });
				roundCommands.RemoveAll(static m => m is KeeperProgressMsg);
				roundCommands.Add(report.DeepCopy()!);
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
				// A finished round has already been written to the log. Don't overwrite it with an empty one.
				if (roundCommands.Count > 0)
					SimpleLog.Instance.WriteRoundBuffer();
				LogicTickTaskManager.Instance.ClearAllTask();
				Reset();
				return false;
			case OPCODE_GAME.OpTwoplayerping:
				Game.Instance.SendExternalMsg(new TwoPlayerPong());
				return false;
			case OPCODE_GAME.OpTwoplayerpong:
				twoPlayerRTTI = (float)(UtcMilliseconds - pingSentAt);
				return false;
			default:
				return false;
		}
	}

	// A robot's dive can be due after the ball has passed. Show the dive anyway, otherwise the keeper wouldn't react at all.
	void PerformLateDive()
	{
		if (Ball.GetBall() is { CollideBody: false } && pendingCommands.Find(static m => m is SyncGKeepingCmdMsg) is { } dive)
			Game.Instance.DispatchMsg(dive);
	}

	void StartRound()
	{
		localGetBallResult = false;
		FrameId = shooterRecTickCount = 0;
		Game.Instance.SendExternalMsg(new TwoPlayerPing());
		pingSentAt = UtcMilliseconds;
		InBattle = true;
		needTrueSync = Player.GetOppPlayer() is not { IsRobot: true };
	}

	static double UtcMilliseconds => (Clock.Utc - DateTimeOffset.UnixEpoch).TotalMilliseconds;

	/// <summary>Resets the match clock after a round and discards all pending match commands.</summary>
	public void Reset()
	{
		needRevertWorld = Replaying = false;
		Clock.Scale = 1;
		roundCommands.Clear();
		pendingCommands.Clear();
		reportedLate.Clear();
		InBattle = false;
		pingSentAt = twoPlayerRTTI = -1;
		frameSpeed = 1;
		needTrueSync = true;
		RandomSeed = Game.Instance.GetMyRoundResult().Count + Game.Instance.GetOppRoundResult().Count;
	}
}
