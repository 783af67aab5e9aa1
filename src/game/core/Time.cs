using Engine;
using ZT4.Client;

namespace ZT4;

/// <summary>
/// Logic time: whole steps of 33 ms, whatever the picture's frame rate is. What only shows asks <see cref="Clock"/>, which has the time
/// of day too; a round counts its own time, <see cref="FrameManager.GetFrameTime"/>.
/// </summary>
public static class Time
{
	/// <summary>Logic frames in a second.</summary>
	public const uint FrameRate = 30;

	/// <summary>Seconds of a logic frame.</summary>
	public const float DeltaTimeS = 1f / FrameRate;

	/// <summary>Milliseconds of a logic frame, truncated.</summary>
	public const uint DeltaTimeMs = (uint)(DeltaTimeS * Constants.SecondToMs);

	/// <summary>Milliseconds since the game began.</summary>
	public static uint GetFrameTime() => logic;

	static uint logic;

	internal static void Restart() => logic = 1;

	/// <summary>A logic frame is over.</summary>
	internal static void Advance() => logic += DeltaTimeMs;
}
