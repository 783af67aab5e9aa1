namespace ZT4.Client;

/// <summary>
/// The result that this client reports after each round. For testing, developers can replace the real result with a win or a defeat.
/// </summary>
public enum GameResultCheatMode
{
	Normal = 0,
	AlwaysWin = 1,
	AlwaysLose = 2,
}
