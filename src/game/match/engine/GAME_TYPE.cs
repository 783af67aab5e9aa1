namespace ZT4.Client;

public enum GAME_TYPE
{
	/// <summary>A match through the game server.</summary>
	GAME_QUICK_START,

	/// <summary>The last round once more, slowly.</summary>
	GAME_REPLAY,

	GAME_SINGLE_PLAY,

	/// <summary>The tutorial match.</summary>
	GAME_GUID,

	/// <summary>A career level.</summary>
	GAME_PVE,
}
