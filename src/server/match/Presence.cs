namespace Server;

/// <summary>Whether a player takes part in a match, or why they don't.</summary>
enum Presence
{
	Present,
	/// <summary>The player has just lost the connection. The match now either ends or waits for them.</summary>
	Disconnected,
	/// <summary>The match waits for the player to reconnect.</summary>
	Awaited,
	/// <summary>The player has reconnected during a round, and can only join the next one.</summary>
	WaitingForRound,
	/// <summary>The player takes part again, but their client hasn't received the state of the match yet.</summary>
	Returning,
	/// <summary>The player has left the match for good.</summary>
	Left,
	/// <summary>The player has left the match for good and is still disconnected. They see its result when they return.</summary>
	LeftByDisconnect,
}
