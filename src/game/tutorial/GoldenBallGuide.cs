namespace ZT4.Client;

/// <summary>The steps that explain golden balls, with which the player can win prizes in the target game.</summary>
public enum GoldenBallGuide
{
	/// <summary>Explains where golden balls come from.</summary>
	Tasks,

	/// <summary>Points to the first completed task, whose reward the player can collect.</summary>
	CollectReward,

	/// <summary>Explains the target game, in which each target hides a prize.</summary>
	Targets,

	/// <summary>Explains that there are new tasks every day, which the player can complete to earn more golden balls.</summary>
	DailyTasks,

	Over,
}
