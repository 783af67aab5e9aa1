using System.Diagnostics;
using System.Runtime.InteropServices;
using ZT4.Client;

namespace Tests;

/// <summary>The time and memory that the main thread has used for one frame.</summary>
/// <param name="View">The view that was open at the end of the frame</param>
/// <param name="Milliseconds">The processor time of the main thread, without waiting or other programs</param>
/// <param name="Pause">How long the garbage collector paused all threads, in milliseconds</param>
readonly partial record struct FrameCost(string View, RoundPhase Phase, bool IsShooting, long Bytes, double Milliseconds, double Pause)
{
	[LibraryImport("libc")]
	private static partial int clock_gettime(int clock, Span<long> secondsAndNanoseconds);

	/// <summary>The end of the frame, in seconds since the start of the program.</summary>
	public double EndTime { get; init; }

	/// <summary>The total costs since the start of the program. Use Since to get the costs of a single frame.</summary>
	public static FrameCost Total =>
		new("", RoundPhase.None, false, GC.GetAllocatedBytesForCurrentThread(), ThreadMilliseconds(),
			GC.GetTotalPauseDuration().TotalMilliseconds);

	public static FrameCost Since(FrameCost start)
	{
		var now = Total;
		var playing = ZT4.Application.Instance is { Initial: true };
		return new(playing ? ViewManager.Instance.CurrentViewID : "", playing ? CurrentPhase() : RoundPhase.None,
			playing && Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING,
			now.Bytes - start.Bytes, now.Milliseconds - start.Milliseconds, now.Pause - start.Pause)
		{
			EndTime = (TimeProvider.System.GetUtcNow() - programStart).TotalSeconds,
		};
	}

	static readonly DateTimeOffset programStart = Process.GetCurrentProcess().StartTime.ToUniversalTime();

	static RoundPhase CurrentPhase() =>
		!FrameManager.Instance.InBattle || Ball.GetBall() is not { } ball ? RoundPhase.None
		: ball.BallState != BallState.Ready ? RoundPhase.Flight
		: ball.HasShootingParams() ? RoundPhase.RunUp
		: RoundPhase.Countdown;

	static double ThreadMilliseconds()
	{
		const int ThreadClock = 3;
		Span<long> time = stackalloc long[2];
		return OperatingSystem.IsLinux() && clock_gettime(ThreadClock, time) == 0
			? time[0] * 1e3 + time[1] / 1e6
			: Stopwatch.GetElapsedTime(0).TotalMilliseconds;
	}
}
