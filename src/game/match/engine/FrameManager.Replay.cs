using Engine;
using Zt4Proto;

namespace ZT4.Client;

// A round follows from its commands, so it can be played again from its first frame.
partial class FrameManager
{
	const float SlowMotion = 0.6f;

	/// <summary>Frames of the run-up with which a replay begins.</summary>
	const uint ReplayedRunUpFrames = 10;

	/// <summary>The commands of the last finished round.</summary>
	readonly List<IGameCoreMessage> preRoundBuffer = [];

	bool needRevertWorld;

	/// <summary>The last round is shown once more. What it does again has been told already, and reaches nobody.</summary>
	public bool Replaying { get; private set; }

	public void BeginReplay() => Replaying = true;

	public void EndReplay() => Replaying = false;

	/// <summary>A round is being run again as fast as possible; effects that nobody would see stay out.</summary>
	public bool FastPlay { get; private set; }

	/// <summary>A frame speed of this size ends a running replay at once; 0 without a record.</summary>
	public uint GetPreRoundMaxFrameId() => preRoundBuffer is [.., var last] ? last.FrameId : 0;

	/// <summary>Shows the last round again: at full speed to the last steps of the run-up, then slowly.</summary>
	public void ReplayPreRoundResult()
	{
		BeginReplay();
		bufferRoundMsg.Clear();
		bufferRoundMsg.AddRange(preRoundBuffer);
		needRevertWorld = true;
	}

	// A robot's answer to a hard shot arrives after its frame. Played in that frame, it could save the goal that is being shown.
	void RecordAtCurrentFrame(IGameCoreMessage late)
	{
		if (bufferRoundMsg.Find(late.Equals) is { } recorded)
			recorded.FrameId = FrameId;
	}

	void SaveRecording()
	{
		preRoundBuffer.Clear();
		foreach (var message in bufferRoundMsg)
			preRoundBuffer.Add(message.DeepCopy()!);
	}

	void RevertWorld()
	{
		Restart(Player.GetShooter(), static p => p.ResetShooter());
		Ball.GetBall()?.ResetBallState();
		Restart(Player.GetKeeper(), static p => p.ResetKeeper());
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgRevertWorld));

		FastPlay = true;
		SkillManager.Instance.ReleaseSkill();
		coreMessages.Clear();
		foreach (var message in bufferRoundMsg)
			coreMessages.Add(message.DeepCopy()!);

		FrameId = 0;
		if (bufferRoundMsg.Find(static m => m is SyncShootingCmdMsg) is { } shot)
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

	// Nothing happens in the first second of a run, least of all slowly.
	void SkipRunUp()
	{
		if (Ball.GetBall() == null || Player.GetShooter()?.StateMachine.GetPlayerState(PlayerStateEnum.PST_ST_Shoot) is not PST_ST_Shoot run)
			return;
		UpdateOnce();
		for (var left = run.GetShootAniNeedFrame(); run.CurrentStateProgress == PlayerState.StateProgress.active && left > ReplayedRunUpFrames; left--)
		{
			UpdateOnce();
			run.Advance(FrameLength / SlowMotion);
		}
	}

	static void Restart(Player? player, Action<Player> reset)
	{
		if (player == null)
			return;
		reset(player);
		player.StateMachine.StartPlayerStateMachine();
	}

	/// <summary>Writes the round's commands, each as the frame in which it would travel.</summary>
	public void DumpBuffer(string path)
	{
		using var file = File.Create(path);
		foreach (var message in bufferRoundMsg)
			file.Write(Coder.Encode(message));
	}

	/// <summary>Takes over the commands of a file that <see cref="DumpBuffer"/> wrote.</summary>
	public void RevertBufferFromFile(string path)
	{
		var bytes = File.ReadAllBytes(path);
		int head = 0, end = bytes.Length;
		bufferRoundMsg.Clear();
		bufferRoundMsg.AddRange(Coder.DecodeMessage(bytes, ref head, ref end).OfType<IGameCoreMessage>());
		coreMessages.Clear();
		coreMessages.AddRange(bufferRoundMsg);
	}
}
