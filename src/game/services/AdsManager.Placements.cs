namespace ZT4.Client;

// Placements: the places in the game that offer a rewarded video. The ad network knows them by these names.
partial class AdsManager
{
	string[] adCodeIds =
	[
		"Equipment", "MainMenuCoin", "MainMenuGem", "TaskChange", "RandomAd", "PVP_levelup", "Chat", "PVPEnergy", "StoreDaily", "PVPLose",
		"PVEEnergy", "PVPWin", "DailyEnergy", "BaziReward", "StoreFreeChest", "PVEResult", "Lottery", "MainmenuAd", "FansPostcard", "LeagueReward",
		"SKillAd", "TaskRefresh", "DailyLogin", "StreakIterruptRemain", "DailyLoginLeagueReward", "PVESkipMatch",
	];

	/// <summary>Changes the names of all placements.</summary>
	/// <param name="codeIds">The new names in the same order, separated by semicolons</param>
	public void SetAdCodeIds(string codeIds) => adCodeIds = codeIds.Split(';');

	public string GetAdCodeIdByIndex(int index) => adCodeIds.ElementAtOrDefault(index) ?? "";
}
