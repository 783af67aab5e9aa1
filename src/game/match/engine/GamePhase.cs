namespace ZT4.Client;

/// <summary>Events to which a robot can react with an emoji. "Player" is the robot itself.</summary>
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
