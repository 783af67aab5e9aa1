namespace ZT4.Client;

/// <summary>The result that this client reports after each round, which developers can force.</summary>
public enum GameResultCheatMode
{
	Normal = 0,
	AlwaysWin = 1,
	AlwaysLose = 2,
}
