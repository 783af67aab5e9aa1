using Engine;
using Google.Protobuf;
using Zt4Proto;
using ZT4.Client;

namespace ZT4;

/// <summary>Logic time: whole steps of 33 ms, whatever the picture's frame rate is.</summary>
public static class Time
{
	static uint? lastSmallRoundStartTime;

	/// <summary>Milliseconds of a logic frame, truncated; 0 before there is an application.</summary>
	public static uint DeltaTimeMs => Application.Instance is { } application ? (uint)(application.FrameLength * Constants.SecondToMs) : 0;

	public static uint OneFrameTime => DeltaTimeMs;

	/// <summary>Seconds of a logic frame.</summary>
	public static float DeltaTimeS => Application.Instance.FrameLength;

	/// <summary>Milliseconds now.</summary>
	public static uint GetFrameTime => Application.Instance.GetFrameTime;

	public static uint FrameCount => Application.Instance.FrameCount;

	/// <summary>The engine's; the logic clock runs with it and stands still at 0.</summary>
	public static float TimeScale
	{
		get => Clock.Scale;
		set => Clock.Scale = value;
	}

	public static uint DeltaTimeToDeltaFrame(uint ms) => OneFrameTime == 0 ? 0 : ms / OneFrameTime;

	/// <summary>Milliseconds of the match clock since the ball's last shot; null before any.</summary>
	public static uint? DeltaTimeBaseOnBallShoot => Tool.GetFrameTime() - Ball.GetBall()?.LastShootTime;

	/// <summary>Milliseconds since the small round began; null between rounds.</summary>
	public static uint? DeltaTimeBaseOnSmallRound => GetFrameTime - lastSmallRoundStartTime;

	public static void RestartRoundTime() => lastSmallRoundStartTime = GetFrameTime;

	public static void ReciveMessage(IMessage message)
	{
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgGotoFightView:
				RestartRoundTime();
				break;
			case OPCODE_GAME.MsgStartShooting or OPCODE_GAME.OpStartGame or OPCODE_GAME.OpStartGoalkeeping or OPCODE_GAME.OpReadyForNextTurn:
				lastSmallRoundStartTime = null;
				break;
		}
	}
}
