namespace ZT4.Client;

/// <summary>What the local player did wrong as keeper when they conceded a goal.</summary>
public enum KeeperMistake
{
	/// <summary>The keeper made no mistake: they touched the ball, but couldn't stop it.</summary>
	None,
	StoodStill,
	TooEarly,
	TooLate,
	WrongPlace,
}
