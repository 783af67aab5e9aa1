/*
 * Supplies the keys by which Effects finds, caches and pools effects. CreateEffect builds the
 * asset path from the value's name and gives the new node the same name, which AttachParticle
 * later parses to recognise other effects on an object, so a renamed value needs a renamed asset.
 */
namespace ZT4.Client;

/// <summary>The visual effects. Each one is loaded from the file of the same name. Effects without a file aren't shown.</summary>
public enum EffectID
{
	None, CollideGoalEdge, CollidePlayer, Wave, GoalRegion, GoalUpRegion,
	GoalLeftRegion, GoalTopLeftRegion, GoalRightRegion, GoalTopRightRegion, BallTrail_01, ContactPoint,
	ContactPoint2, ContactPoint4, BallTrail_02, BananaBall, FireBall, Effect_readyfireball,
	AbilityEnabled, Fireworks, Effect_FireBall, Effect_Player_Xuli, Effect_tiqiu, Effect_BananaBall,
	UIClickHint, EffectBananaStart1, EffectBananaStart2, Effect_PowerBallStandby, Effect_PowerBall_InFlight, Effect_EnergyBar,
	Effect_SportDrink, Effect_TiredUp, Effect_StartSkill, Effect_NinjaSmokeShell, Effect_ElevatorBallStand, Effect_ElevatorBallFly,
	Effect_BigFan1, Effect_BigFan2, Effect_BilocationBall, Effect_IndictBallAcc, KickBall, starsup,
	starsTrail, equip_up_color_bar, Effect_Windproof, Effect_Dizzy, Effect_Lottery_Button, Effect_Lottery_ColoBar,
	Effect_Lottery_Spark, PufferFish_Water1, PufferFish_Water2, PufferFish_SwitchState, PufferFish_Trailing, Cloud,
	Knight_Hat, Knight_Ground, Knight_Cloth, Helmet_Hat, Effect_Rat, nose,
	Onthebodyfire, ball_tuowei, Effect_White_Spawns, White_Spawns_Trailing, White_Spawns_Static, Effect_CupA,
	Effect_Cowboy, Effect_Moon_Rabbit, Effect_MoonBall, Halloween, VFX_tiger2021, green_smoke_bubble,
	ball_tuowei_green_smoke, Effect_space_suit, Effect_goblins, Effect_SoapBubble, Effect_BubbleBall, Effect_FireRed,
	/// <summary>
	/// EffectMax isn't an upper bound: CreateEffect rejects it, as it does None, but the values
	/// after it load normally, and Initial goes through them too.
	/// </summary>
	EffectMax, Area_star, Effect_Energized, Effect_Refreshed, Effect_ElevatorDrop,
}
