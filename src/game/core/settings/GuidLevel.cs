namespace ZT4.Client;

/// <summary>
/// The steps of the tutorial for new players. Their numeric order has no meaning, and 6 is unused. The usual order is
/// <see cref="MatchGuide"/>, <see cref="GetDiamond"/>, <see cref="GotoBuyChest"/>, <see cref="SelectTourMatch"/>, <see cref="FirsMatch"/>,
/// <see cref="ShowCartas"/>, <see cref="RecieveCartasSkill"/>, <see cref="SelectSkill"/>, <see cref="UseSkill"/>, <see cref="UsingSkill"/>,
/// <see cref="UsingSkillOver"/>, <see cref="TaskGuidPart1"/>, <see cref="WinningStreakReturn"/>, <see cref="TaskGuidEnd"/>,
/// <see cref="TaskGet"/>, <see cref="None"/>, <see cref="ClubGuid"/>, <see cref="Over"/>.
/// </summary>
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
