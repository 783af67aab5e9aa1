namespace ZT4.Client;

/// <summary>The states of a player. Only those for shooting and goalkeeping have an implementation.</summary>
public enum PlayerStateEnum
{
	PST_Global,
	PST_MainMenu,
	PST_BeIntroducing,
	PST_Pairing,
	PST_Shooting,
	PST_ST_Ready,
	PST_ST_WaitCmd,
	PST_ST_Shoot,
	PST_GKeeping,
	PST_GK_Ready,
	PST_GK_Diving,
	PST_GK_DivingTakeoff,
	PST_GK_DivingFly,
	PST_GK_DivingLanding,
	PST_GK_Returing,
	PST_RoundResult,
	PST_GameResult,
	Route,
	EXIT,
	None,
}
