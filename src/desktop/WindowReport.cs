namespace Desktop;

/// <summary>What the window shows in one frame. Places are pixels from the upper left.</summary>
/// <param name="Finger">where a finger points that leaves no other choice</param>
/// <param name="Round">null outside a running round, and in replays</param>
sealed record WindowReport(int Width, int Height, string View, WindowReport.Widget[] Widgets, WindowReport.Widget? Finger, WindowReport.Play? Round)
{
	/// <param name="Touchable">it takes clicks, and one in its middle reaches it</param>
	/// <param name="Words">null for what is no text</param>
	public sealed record Widget(string Name, int X, int Y, bool Touchable, string? Words);

	/// <param name="Shoots">else the player keeps</param>
	/// <param name="MayAct">false while the camera comes in, after his shot and during a dive</param>
	/// <param name="Frame">of the round's clock</param>
	public sealed record Play(bool Shoots, bool MayAct, int Frame, int BallX, int BallY);
}
