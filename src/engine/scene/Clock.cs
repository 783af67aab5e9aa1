namespace Engine;

/// <summary>The rendered frame's time. Only the program or a test moves it on.</summary>
public static class Clock
{
	/// <summary>A frame never counts as longer than this, however long the program was held up.</summary>
	public const float LongestFrame = 1 / 3f;

	/// <summary>Where UTC comes from. Tests put their own here.</summary>
	public static TimeProvider Provider { get; set; } = TimeProvider.System;

	/// <summary>How fast scaled time runs against real time; 0 stands still.</summary>
	public static float Scale { get; set; } = 1;

	/// <summary>Scaled seconds since the start.</summary>
	public static float Now => (float)now;

	/// <summary>Scaled seconds of this frame.</summary>
	public static float Delta { get; private set; }

	/// <summary>Real seconds since the start, held-up frames counted in full.</summary>
	public static float RealNow => (float)realNow;

	/// <summary>Real seconds of this frame, at most <see cref="LongestFrame"/>.</summary>
	public static float RealDelta { get; private set; }

	public static int FrameCount { get; private set; }

	public static DateTimeOffset Utc => Provider.GetUtcNow();

	static double now, realNow;

	/// <summary>Begins at 0 again: seconds lose their fine parts when many have gone by.</summary>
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
