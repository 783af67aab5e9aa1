namespace ZT4.Client;

/// <summary>Why a ball went in that my keeper could have had.</summary>
public enum KeeperMistake
{
	/// <summary>He had his hands at it, or nothing was wrong with his dive.</summary>
	None,
	StoodStill,
	TooEarly,
	TooLate,
	WrongPlace,
}
