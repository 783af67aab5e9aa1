namespace Tests;

enum RoundPhase
{
	None,
	Countdown,
	RunUp,
	/// <summary>From the shot to the result, including the keeper's dive.</summary>
	Flight,
}
