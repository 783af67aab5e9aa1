namespace Desktop;

/// <summary>
/// Describes the content of the window in one frame, so that automated tests can play the game. Positions are in pixels from the upper left
/// corner.
/// </summary>
/// <param name="Finger">The widget that the player must click to continue the tutorial, or null if they can click anywhere</param>
/// <param name="Round">The state of the current round, or null outside a round and during replays</param>
sealed record WindowReport(int Width, int Height, string View, WindowReport.Widget[] Widgets, WindowReport.Widget? Finger, WindowReport.Play? Round)
{
	/// <param name="Touchable">Whether the widget reacts to clicks and no other widget covers its centre</param>
	/// <param name="Text">The text that the widget shows, or null if it has none</param>
	public sealed record Widget(string Name, int X, int Y, bool Touchable, string? Text);

	/// <param name="Shoots">Whether the player is the shooter and not the keeper</param>
	/// <param name="MayAct">Whether the player can shoot or dive now</param>
	/// <param name="Frame">The current logic frame of the round</param>
	public sealed record Play(bool Shoots, bool MayAct, int Frame, int BallX, int BallY);
}
