namespace Engine;

/// <summary>The time of the current rendered frame. Only the main loop or a test advances it.</summary>
public static class Clock
{
	/// <summary>
	/// The maximum time by which the game advances in one frame, in seconds. It prevents animations from jumping after a long delay.
	/// </summary>
	public const float LongestFrame = 1 / 3f;

	/// <summary>The source of the current date and time, which tests can replace.</summary>
	public static TimeProvider Provider { get; set; } = TimeProvider.System;

	/// <summary>The speed of game time relative to real time. 0 pauses the game.</summary>
	public static float Scale { get; set; } = 1;

	/// <summary>The game time since the start, in seconds.</summary>
	public static float Now => (float)now;

	/// <summary>The game time that passed since the last frame, in seconds.</summary>
	public static float Delta { get; private set; }

	/// <summary>The real time since the start, in seconds. It continues while the game is paused.</summary>
	public static float RealNow => (float)realNow;

	/// <summary>The real time that passed since the last frame, in seconds, but at most <see cref="LongestFrame"/>.</summary>
	public static float RealDelta { get; private set; }

	public static int FrameCount { get; private set; }

	public static DateTimeOffset Utc => Provider.GetUtcNow();

	static double now, realNow;

	/// <summary>
	/// Resets the game time and the real time to 0. Otherwise, the values would become too large and lose precision when many tests run in the
	/// same process.
	/// </summary>
	internal static void Restart() => (now, realNow) = (0, 0);

	public static void Advance(float seconds)
	{
		realNow += seconds;
		RealDelta = Math.Min(seconds, LongestFrame);
		Delta = RealDelta * Scale;
		now += Delta;
		FrameCount++;
	}
}
