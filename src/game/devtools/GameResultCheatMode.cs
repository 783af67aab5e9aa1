namespace ZT4.Client;

/// <summary>What this side says of each round's end.</summary>
public enum GameResultCheatMode
{
	Normal = 0,
	AlwaysWin = 1,
	AlwaysLose = 2,
}
