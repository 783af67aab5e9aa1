namespace ZT4.Client;

public enum GAME_TYPE
{
	/// <summary>A match through the game server.</summary>
	GAME_QUICK_START,

	/// <summary>A match on this machine alone.</summary>
	GAME_SINGLE_PLAY = 2,

	/// <summary>The tutorial match.</summary>
	GAME_GUID,

	/// <summary>A career level.</summary>
	GAME_PVE,
}
