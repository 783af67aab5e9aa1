namespace Server;

/// <summary>How a simulated partner answers its next request.</summary>
enum SandboxAnswer
{
	Right,

	/// <summary>Refuses the request.</summary>
	Refused,

	/// <summary>Accepts the request, but with an invalid signature.</summary>
	Forged,

	/// <summary>Carries out the request, but closes the connection without an answer.</summary>
	Lost,

	/// <summary>Repeats an earlier answer: a receipt is sent twice, and a login proof has expired.</summary>
	Twice,
}
