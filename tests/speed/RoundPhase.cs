namespace Tests;

enum RoundPhase
{
	None,
	Countdown,
	RunUp,
	/// <summary>From the kick to the result, including the keeper's dive.</summary>
	Flight,
}
