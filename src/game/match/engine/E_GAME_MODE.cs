namespace ZT4.Client;

/// <summary>What the player does in the current round.</summary>
public enum E_GAME_MODE
{
	NONE,
	EGM_SHOOTING,
	EGM_GOALKEEPING,
}
