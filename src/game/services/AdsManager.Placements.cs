namespace ZT4.Client;

// The places in the game that offer a rewarded video.
partial class AdsManager
{
	string[] adCodeIds =
	[
		"Equipment", "MainMenuCoin", "MainMenuGem", "TaskChange", "RandomAd", "PVP_levelup", "Chat", "PVPEnergy", "StoreDaily", "PVPLose",
		"PVEEnergy", "PVPWin", "DailyEnergy", "BaziReward", "StoreFreeChest", "PVEResult", "Lottery", "MainmenuAd", "FansPostcard", "LeagueReward",
		"SKillAd", "TaskRefresh", "DailyLogin", "StreakIterruptRemain", "DailyLoginLeagueReward", "PVESkipMatch",
	];

	/// <summary>
	/// Sets the ad network's identifiers for the places that offer videos, separated by semicolons. Their order must match
	/// VideoPlacement.NetworkIndex.
	/// </summary>
	public void SetAdCodeIds(string codeIds) => adCodeIds = codeIds.Split(';');

	public string GetAdCodeIdByIndex(int index) => adCodeIds.ElementAtOrDefault(index) ?? "";
}
