namespace ZT4.Client;

/// <summary>What the local player did wrong as keeper when they conceded a goal.</summary>
public enum KeeperMistake
{
	/// <summary>The keeper touched the ball, so the goal doesn't count as a mistake.</summary>
	None,
	StoodStill,
	TooEarly,
	TooLate,
	WrongPlace,
}
