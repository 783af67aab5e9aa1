using Engine;
using Zt4Proto;

namespace ZT4.Client;

// Replays run the commands of a round again from frame 0. This gives the same result, because rounds are deterministic.
partial class FrameManager
{
	const float SlowMotion = 0.6f;

	/// <summary>How much of the run-up a replay shows before the kick, in logic frames.</summary>
	const uint ReplayedRunUpFrames = 10;

	/// <summary>The match commands of the last finished round, which a replay runs again.</summary>
	readonly List<IGameCoreMessage> lastRoundCommands = [];

	bool needRevertWorld;

	/// <summary>Whether the last round is being replayed. Match messages aren't sent to the server during a replay.</summary>
	public bool Replaying { get; private set; }

	public void BeginReplay() => Replaying = true;

	public void EndReplay() => Replaying = false;

	/// <summary>Whether the round is being fast-forwarded to a later frame. Visual effects are skipped while this is true.</summary>
	public bool FastPlay { get; private set; }

	/// <summary>Returns the logic frame of the last recorded match command, or 0 if nothing was recorded.</summary>
	public uint GetPreRoundMaxFrameId() => lastRoundCommands is [.., var last] ? last.FrameId : 0;

	/// <summary>Replays the last round. The time before the run-up is skipped, and the kick is shown in slow motion.</summary>
	public void ReplayPreRoundResult()
	{
		BeginReplay();
		roundCommands.Clear();
		roundCommands.AddRange(lastRoundCommands);
		needRevertWorld = true;
	}

	// A robot's dive can arrive after the logic frame for which it was planned. Record the frame in which the keeper really dives. Otherwise,
	// the replay could show a save instead of the goal.
	void RecordAtCurrentFrame(IGameCoreMessage lateCommand)
	{
		if (roundCommands.Find(lateCommand.Equals) is { } recorded)
			recorded.FrameId = FrameId;
	}

	void SaveRecording()
	{
		lastRoundCommands.Clear();
		foreach (var message in roundCommands)
			lastRoundCommands.Add(message.DeepCopy()!);
	}

	void RevertWorld()
	{
		RestartPlayer(Player.GetShooter(), static p => p.ResetShooter());
		Ball.GetBall()?.ResetBallState();
		RestartPlayer(Player.GetKeeper(), static p => p.ResetKeeper());
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgRevertWorld));

		FastPlay = true;
		SkillManager.Instance.ReleaseSkill();
		pendingCommands.Clear();
		foreach (var message in roundCommands)
			pendingCommands.Add(message.DeepCopy()!);

		FrameId = 0;
		if (roundCommands.Find(static m => m is SyncShootingCmdMsg) is { } shot)
			while (FrameId < shot.FrameId)
				UpdateOnce();

		if (Replaying)
		{
			FrameSpeed = SlowMotion;
			SkipRunUp();
			CameraManager.Instance?.ShowReplayCamera();
		}
		else
		{
			FrameSpeed = 1;
			Clock.Scale = 1;
		}
		FastPlay = false;
	}

	// Skip most of the shooter's run-up, because nothing happens in it.
	void SkipRunUp()
	{
		if (Ball.GetBall() == null
			|| Player.GetShooter()?.StateMachine.GetPlayerState(PlayerStateEnum.PST_ST_Shoot) is not PST_ST_Shoot shootState)
			return;
		UpdateOnce();
		for (var framesLeft = shootState.GetShootAniNeedFrame();
			shootState.CurrentStateProgress == PlayerState.StateProgress.active && framesLeft > ReplayedRunUpFrames; framesLeft--)
		{
			UpdateOnce();
			shootState.Advance(FrameLength / SlowMotion);
		}
	}

	static void RestartPlayer(Player? player, Action<Player> reset)
	{
		if (player == null)
			return;
		reset(player);
		player.StateMachine.StartPlayerStateMachine();
	}

	/// <summary>Writes the round's match commands to a file, in network format.</summary>
	public void DumpBuffer(string path)
	{
		using var file = File.Create(path);
		foreach (var message in roundCommands)
			file.Write(Coder.Encode(message));
	}

	/// <summary>Loads the match commands from a file that <see cref="DumpBuffer"/> wrote.</summary>
	public void RevertBufferFromFile(string path)
	{
		var bytes = File.ReadAllBytes(path);
		int head = 0, end = bytes.Length;
		roundCommands.Clear();
		roundCommands.AddRange(Coder.DecodeMessage(bytes, ref head, ref end).OfType<IGameCoreMessage>());
		pendingCommands.Clear();
		pendingCommands.AddRange(roundCommands);
	}
}
