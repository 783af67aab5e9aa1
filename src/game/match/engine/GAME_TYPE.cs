namespace ZT4.Client;

/// <summary>Who runs the match and judges its rounds.</summary>
public enum GAME_TYPE
{
	/// <summary>A match that the game server runs, against a person or a robot.</summary>
	GAME_QUICK_START,

	/// <summary>An offline practice match against a robot.</summary>
	GAME_SINGLE_PLAY = 2,

	/// <summary>The tutorial match.</summary>
	GAME_GUID,

	/// <summary>A career level.</summary>
	GAME_PVE,
}
