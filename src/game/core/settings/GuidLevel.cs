namespace ZT4.Client;

/// <summary>The steps that guide new players through the game, from the tutorial match to the first club.</summary>
/// <remarks>
/// Don't change the numbers, because they are stored on the server. Players see the steps in this order:
/// <list type="number">
/// <item><see cref="MatchGuide"/>: The tutorial match, in which the player learns to shoot and to keep.</item>
/// <item><see cref="GetDiamond"/>: The server gives the player diamonds.</item>
/// <item><see cref="GotoBuyChest"/>: Open the free chest in the store.</item>
/// <item><see cref="SelectTourMatch"/>: Play the first real match, then see the league.</item>
/// <item><see cref="FirsMatch"/>: Return to the hub, or win another match.</item>
/// <item><see cref="ShowCartas"/>: Open the first fan letter.</item>
/// <item><see cref="RecieveCartasSkill"/>: Receive a skill from the fan letter.</item>
/// <item><see cref="SelectSkill"/>: Equip a skill.</item>
/// <item><see cref="UseSkill"/>: Start a match with the skill.</item>
/// <item><see cref="UsingSkill"/>: Use the skill in the match.</item>
/// <item><see cref="UsingSkillOver"/>: See how many fans the next stadium needs.</item>
/// <item><see cref="SelectStadium"/>: Return to the hub.</item>
/// <item><see cref="AfterSelectStudium"/>: Play the next match.</item>
/// <item><see cref="TaskGuidPart1"/>: Open the daily tasks, as soon as the player has 500 fans.</item>
/// <item><see cref="WinningStreakReturn"/>: Learn about winning streaks.</item>
/// <item><see cref="TaskGuidEnd"/>: Play another match.</item>
/// <item><see cref="TaskGet"/>: Upgrade a skill.</item>
/// <item><see cref="None"/>: No step is active. The player waits until the clubs are unlocked.</item>
/// <item><see cref="ClubGuid"/>: Join a club.</item>
/// <item><see cref="Over"/>: The tutorial is complete.</item>
/// </list>
/// </remarks>
public enum GuidLevel
{
	None = 0,
	EnterMainView = 1,
	FirstEnterLeague = 2,
	FirsMatch = 3,
	ShowLeagueGuid = 4,
	ShowLeagueGroupGuid = 5,
	MatchGuide = 7,
	ShowCartas = 8,
	RecieveCartasSkill = 9,
	CartasDiamod = 10,
	SelectSkill = 11,
	UseSkill = 12,
	UsingSkill = 13,
	UsingSkillOver = 14,
	SelectStadium = 15,
	GameReward = 15,
	UnlockStadiums = 16,
	GotoBuyChest = 17,
	WearEquipment = 18,
	WearEquipmentOver = 19,
	ClubGuid = 20,
	TaskGuidPart1 = 21,
	TaskGet = 22,
	TaskGuidPart2 = 23,
	TaskGuidEnd = 24,
	ContinueMatchToUnlockClub = 25,
	SwithAcount = 26,
	GetDiamond = 27,
	SelectTourMatch = 28,
	AfterSelectStudium = 29,
	WinningStreakReturn = 30,
	Over = 31,
}
