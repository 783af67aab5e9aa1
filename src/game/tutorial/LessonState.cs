namespace ZT4.Client;

/// <summary>What the player is currently being taught.</summary>
public enum LessonState
{
	None,

	/// <summary>The tutorial for new players, which unlocks the next steps of the game.</summary>
	First,

	/// <summary>The tutorial, started again from the help window. It doesn't change the player's progress.</summary>
	Again,

	/// <summary>A complete practice match with hints.</summary>
	Practice,
}
