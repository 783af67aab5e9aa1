using Engine;
using ZT4.Client;

namespace ZT4;

/// <summary>
/// The clock for logic frames, which advances by 33 ms in each of them. For animations and the time of day, use Clock instead.
/// </summary>
public static class Time
{
	/// <summary>How many logic frames run per second.</summary>
	public const uint FrameRate = 30;

	/// <summary>The length of a logic frame, in seconds.</summary>
	public const float DeltaTimeS = 1f / FrameRate;

	/// <summary>The length of a logic frame, rounded down to 33 milliseconds.</summary>
	public const uint DeltaTimeMs = (uint)(DeltaTimeS * Constants.SecondToMs);

	/// <summary>Returns the logic time since the game started, in milliseconds.</summary>
	public static uint GetFrameTime() => logicTime;

	static uint logicTime;

	internal static void Restart() => logicTime = 1;

	/// <summary>Called at the end of each logic frame.</summary>
	internal static void Advance() => logicTime += DeltaTimeMs;
}
