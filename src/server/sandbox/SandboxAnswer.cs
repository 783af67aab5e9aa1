namespace Server;

/// <summary>How a simulated service answers its next request, as chosen by a developer in the control panel.</summary>
enum SandboxAnswer
{
	Right,

	/// <summary>Refuses the request.</summary>
	Refused,

	/// <summary>
	/// Accepts the request, but signs the response with an invalid signature, to test whether the game server rejects it.
	/// </summary>
	Forged,

	/// <summary>
	/// Carries out the request, but closes the connection without a response, to test what happens if a response gets lost.
	/// </summary>
	Lost,

	/// <summary>
	/// For a purchase, sends the payment receipt twice, to test whether the player only gets the purchase once. For a sign-in, sends an
	/// expired login token, to test whether the game server rejects it.
	/// </summary>
	Twice,
}
