namespace ZT4.Client;

// The places in the game that offer a film, by the names under which the network knows them.
partial class AdsManager
{
	string[] adCodeIds =
	[
		"Equipment", "MainMenuCoin", "MainMenuGem", "TaskChange", "RandomAd", "PVP_levelup", "Chat", "PVPEnergy", "StoreDaily", "PVPLose",
		"PVEEnergy", "PVPWin", "DailyEnergy", "BaziReward", "StoreFreeChest", "PVEResult", "Lottery", "MainmenuAd", "FansPostcard", "LeagueReward",
		"SKillAd", "TaskRefresh", "DailyLogin", "StreakIterruptRemain", "DailyLoginLeagueReward", "PVESkipMatch",
	];

	/// <param name="codeIds">other names in the same order, joined by ";"</param>
	public void SetAdCodeIds(string codeIds) => adCodeIds = codeIds.Split(';');

	public string GetAdCodeIdByIndex(int index) => adCodeIds.ElementAtOrDefault(index) ?? "";
}
