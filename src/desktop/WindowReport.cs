namespace Desktop;

/// <summary>Describes what the window shows in one frame. Positions are in pixels from the upper left corner.</summary>
/// <param name="Finger">The widget that the tutorial's pointing finger requires the player to click</param>
/// <param name="Round">The state of the current round, or null outside a round and during replays</param>
sealed record WindowReport(int Width, int Height, string View, WindowReport.Widget[] Widgets, WindowReport.Widget? Finger, WindowReport.Play? Round)
{
	/// <param name="Touchable">Whether a click on the centre of the widget reaches it</param>
	/// <param name="Words">The text of the widget, or null if it isn't a text</param>
	public sealed record Widget(string Name, int X, int Y, bool Touchable, string? Words);

	/// <param name="Shoots">Whether the player is the shooter. Otherwise, they are the keeper.</param>
	/// <param name="MayAct">Whether the player can shoot or dive now</param>
	/// <param name="Frame">The current logic frame of the round</param>
	public sealed record Play(bool Shoots, bool MayAct, int Frame, int BallX, int BallY);
}
