namespace ZT4.Client;

/// <summary>Moments that a robot answers with an emoji, told from its own side.</summary>
public enum GamePhase
{
	None,
	PlayerPrepare,
	PlayerGoal,
	PlayerOut,
	OpponentSave,
	OpponentPrepare,
	OpponentGoal,
	OpponentOut,
	PlayerSave,
	GameWin,
	GameLose,
	Max,
}
