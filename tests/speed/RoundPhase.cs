namespace Tests;

enum RoundPhase
{
	/// <summary>No round is being played.</summary>
	None,
	Countdown,
	RunUp,
	/// <summary>From the kick on, with the keeper's dive.</summary>
	Flight,
}
