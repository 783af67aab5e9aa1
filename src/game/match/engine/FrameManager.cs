using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// The match clock: counts the round's logic frames, keeps every command until its frame has come, and runs the work
/// of each frame.
/// </summary>
public sealed partial class FrameManager : Singleton<FrameManager>
{
	float frameSpeed = 1;

	/// <summary>Counts from 0 in every round.</summary>
	public uint FrameId { get; private set; }

	public uint FrameRate => 30;

	/// <summary>Seconds of one logic frame.</summary>
	public float FrameLength => 1 / 30f;

	/// <summary>Frames to run in each logic frame; 0 stands still.</summary>
	public float FrameSpeed
	{
		get => frameSpeed;
		set => frameSpeed = float.IsNaN(value) ? 1 : Math.Max(0, value);
	}

	/// <summary>The same on both sides of a match.</summary>
	public int RandomSeed { get; private set; }

	/// <summary>Frames of lead below which the shooter's side slows down.</summary>
	public int KeeperWindowSize { get; private set; } = 6;

	/// <summary>A round is being played.</summary>
	public bool InBattle { get; private set; }

	/// <summary>A round is being run again as fast as possible; effects that nobody would see stay out.</summary>
	public bool FastPlay { get; private set; }

	/// <summary>The goal has been judged on this side.</summary>
	public bool localGetBallResult;

	/// <summary>When the shooter's side expects its shot to count.</summary>
	public uint predictShootFrame;

	/// <summary>Logic milliseconds of the round.</summary>
	public uint GetFrameTime() => (uint)(FrameLength * FrameId * 1000);

	/// <summary>Milliseconds from one player to the other and back.</summary>
	public float PingPongTime() => 0;

	public bool HaveBufferMsg(OPCODE_GAME code) => false;

	public void CalculatePredictShootFrame()
	{
	}

	/// <summary>The frame of the round's shot; -1 without one.</summary>
	public int GetRequestShootFrame() => -1;

	public uint GetPreRoundMaxFrameId() => 0;

	public void ReplayPreRoundResult()
	{
	}

	public void DumpBuffer(string path)
	{
	}

	public void RevertBufferFromFile(string path)
	{
	}

	public void OnFixUpdate() => MessageDispatcher.Instance.UpdateMessageQueue();

	/// <returns>True when the clock keeps the message; otherwise it counts at once.</returns>
	public bool ReceiveMessage(IMessage message) => false;

	public void Reset()
	{
	}
}
