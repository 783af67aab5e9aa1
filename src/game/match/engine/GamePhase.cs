namespace ZT4.Client;

/// <summary>
/// Events to which a robot can react with an emoji. They are named from the robot's point of view: "Player" is the robot, and "Opponent" is
/// the person who plays against it.
/// </summary>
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
