namespace ZT4.Client;

/// <summary>A place in the game that offers a rewarded video.</summary>
/// <param name="Number">The number that identifies this place in analytics</param>
/// <param name="Kind">The category of the video's reward</param>
/// <param name="Label">The name of the button, or null if clicks on it aren't reported</param>
/// <param name="Position">The name of the place in events, or null if no events are sent</param>
public sealed record VideoPlacement(int Number, string Kind, string? Label, string? Position)
{
	const string Unlock = "解锁物品", Multiply = "多倍奖励", DailyTask = "每日任务", Revive = "复活";

	/// <summary>The index of this video placement in AdsManager's list of ad network identifiers.</summary>
	public int NetworkIndex { get; private init; } = Number;

	public static readonly VideoPlacement
		Equipment = new(0, Unlock, "获得装备", "Equipment"),
		LackOfCoins = new(1, Unlock, "金币不足", "MainMenuCoin"),
		LackOfDiamonds = new(2, Unlock, "宝石不足", "MainMenuGem"),
		NewTask = new(3, DailyTask, "任务刷新", null) { NetworkIndex = 21 },
		OtherTask = new(3, DailyTask, "确认更换任务", null),
		HubOffer = new(4, Multiply, "随机广告", null),
		PlayerLevel = new(5, "升级物品", "球员升级", "PVP_levelup"),
		Invitations = new(6, Unlock, "免费获得挑战次数", "Chat"),
		Energy = new(7, Unlock, "球票获得", "PVPEnergy"),
		Lottery = new(16, "抽奖", "转盘抽奖", "Lottery"),
		Defeat = new(9, Multiply, "比赛输挽回损失", "PVPLose"),
		CareerEnergy = new(10, Unlock, "Pve球票获得", "PVEEnergy"),
		CareerMap = new(10, Unlock, "模式选择", "PVEEnergy"),
		Win = new(11, Multiply, "比赛赢", "PVPWin"),
		DayTickets = new(12, Unlock, "白天限时球票", "DailyEnergy"),
		NightTickets = new(12, Unlock, "夜间限时球票", "DailyEnergy"),
		TargetGame = new(13, Unlock, "打靶物品获得", "BaziReward"),
		FreeChest = new(14, Unlock, "获得商店金箱子", "StoreFreeChest"),
		CareerLevel = new(15, Revive, "pve复活", "PVEResult"),
		SkippedLevel = new(25, Revive, null, "PVESkipMatch"),
		Bag = new(17, Unlock, "主菜单物品获得", "MainmenuAd"),
		FanLetter = new(18, Unlock, "广告合同", "FansPostcard"),
		LeagueBonus = new(19, Multiply, "联赛奖金", "LeagueReward"),
		Skill = new(20, Unlock, "获得技能", "SKillAd"),
		DailyOffer = new(8, Unlock, "每日精选", "StoreDaily"),
		LostStreak = new(23, "恢复连胜", "恢复连胜", "StreakIterruptRemain"),
		LeagueBonusNews = new(24, Multiply, "联赛奖金", "DailyLoginLeagueReward");
}
