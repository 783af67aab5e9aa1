namespace Server;

/// <summary>How a played partner answers the next time.</summary>
enum SandboxAnswer
{
	Right,

	/// <summary>He says no.</summary>
	Refused,

	/// <summary>He says yes, but did not sign it.</summary>
	Forged,

	/// <summary>He does it, and the link breaks before he can say so.</summary>
	Lost,

	/// <summary>He says the same again.</summary>
	Twice,
}
