namespace ZT4.Client;

/// <summary>What the local player did wrong as keeper when they conceded a goal.</summary>
public enum KeeperMistake
{
	/// <summary>The keeper touched the ball, or their dive had no obvious mistake.</summary>
	None,
	StoodStill,
	TooEarly,
	TooLate,
	WrongPlace,
}
