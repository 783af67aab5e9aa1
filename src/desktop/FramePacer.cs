namespace Desktop;

/// <summary>Says when the next picture is to be shown, so that one follows the other evenly.</summary>
sealed class FramePacer
{
	/// <summary>Seconds from picture to picture where no screen sets the beat.</summary>
	const double DefaultInterval = 1 / 60.0;

	/// <summary>Seconds before the screen's next beat from which on the driver may wait by itself. Until then the game hears mouse and keys.</summary>
	const double DriverMargin = 0.003;

	/// <summary>In seconds, as all times here.</summary>
	public double NextFrame { get; private set; }

	/// <summary>A picture that came late is made up for by the next one. After a long one nothing is made up for.</summary>
	/// <param name="screenBeat">seconds from one picture of the screen to the next, if the driver keeps to them</param>
	public void FrameShown(double now, double? screenBeat) =>
		NextFrame = screenBeat is { } beat ? now + beat - DriverMargin : Math.Max(NextFrame, now - DefaultInterval) + DefaultInterval;
}
