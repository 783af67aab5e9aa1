namespace ZT4.Client;

/// <summary>The local player's role in the current round: shooter or keeper.</summary>
public enum E_GAME_MODE
{
	NONE,
	EGM_SHOOTING,
	EGM_GOALKEEPING,
}
