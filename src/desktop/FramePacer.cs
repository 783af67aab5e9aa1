namespace Desktop;

/// <summary>Calculates when to show the next frame, so that frames appear at regular intervals.</summary>
sealed class FramePacer
{
	/// <summary>The time between two frames without VSync, in seconds.</summary>
	const double DefaultInterval = 1 / 60.0;

	/// <summary>
	/// How long before a screen refresh the game passes a frame to the graphics driver, in seconds. An earlier frame wouldn't be shown any
	/// sooner, and the driver could block the game until the refresh.
	/// </summary>
	const double DriverMargin = 0.003;

	/// <summary>The time at which to show the next frame, in seconds.</summary>
	public double NextFrame { get; private set; }

	/// <summary>
	/// Schedules the next frame. Without VSync, if a frame was shown slightly late, the next frame follows sooner to keep the average frame
	/// rate.
	/// </summary>
	/// <param name="refreshInterval">The time between two screen refreshes in seconds, or null if VSync is off</param>
	public void FrameShown(double now, double? refreshInterval) =>
		NextFrame = refreshInterval is { } interval
			? now + interval - DriverMargin
			: Math.Max(NextFrame, now - DefaultInterval) + DefaultInterval;
}
