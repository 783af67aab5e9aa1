namespace ZT4.Client;

/// <summary>What a player is to be told next about golden balls.</summary>
public enum GoldenBallGuide
{
	/// <summary>Where they come from.</summary>
	Tasks,

	/// <summary>The first task he has done waits to be claimed.</summary>
	Collect,

	/// <summary>What they are shot at.</summary>
	Targets,

	/// <summary>That there will be more.</summary>
	Return,

	Over,
}
