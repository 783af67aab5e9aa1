namespace ZT4.Client;

/// <summary>Events to which a robot can react with an emoji. In the names, "Player" means the robot.</summary>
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
