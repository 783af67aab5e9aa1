namespace Engine;

/// <summary>
/// Interpolates moving objects between logic frames, because the screen is refreshed more often than the game logic runs. The interpolated
/// positions are only used for drawing. See <see cref="Node.InterpolatedMatrix"/>.
/// </summary>
public static class LogicFrame
{
	/// <summary>
	/// A counter that increases with each logic frame, and whenever interpolation is turned off. Each node stores the counter's value when it
	/// moves. The movement is interpolated until the counter changes.
	/// </summary>
	internal static long Number { get; private set; }

	internal static bool Running { get; private set; }

	static bool skipsInterpolation;

	/// <summary>How far rendering has progressed from the previous logic frame to the current one, from 0 to 1.</summary>
	public static float Blend { get; set; } = 1;

	/// <summary>
	/// Starts a logic frame, which ends when the returned object is disposed. All movements during the logic frame are interpolated.
	/// </summary>
	public static Step Next()
	{
		Number++;
		Running = true;
		return default;
	}

	/// <summary>Turns off interpolation for the current logic frame. Call this when the camera jumps to another position.</summary>
	public static void SkipInterpolation()
	{
		if (Running)
			skipsInterpolation = true;
		else
			Number++;
	}

	public readonly struct Step : IDisposable
	{
		public void Dispose()
		{
			if (skipsInterpolation)
				Number++;
			Running = skipsInterpolation = false;
		}
	}
}
