namespace ZT4.Client;

/// <summary>What the player is currently being taught.</summary>
public enum TutorialState
{
	None,

	/// <summary>
	/// The tutorial that starts automatically for new players. Afterwards, hints in the hub lead them to the other parts of the game.
	/// </summary>
	First,

	/// <summary>The tutorial, started again from the help window. Afterwards, the hub doesn't show its hints again.</summary>
	Again,

	/// <summary>A complete practice match with hints.</summary>
	Practice,
}
