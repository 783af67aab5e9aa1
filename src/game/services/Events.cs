using static Zt4Proto.ECSIndexes.Types;

namespace ZT4.Client;

/// <summary>
/// Defines the events that the game reports to analytics. Don't translate their Chinese names, because the analytics service expects them.
/// </summary>
public static class Events
{
	const string Coins = "金币", Diamonds = "钻石", Item = "物品", Consumable = "道具", RewardedVideo = "激励视频";

	const string Career = "休闲模式", Match = "竞技模式", DailyOffers = "打折商店";

	/// <summary>
	/// The colours that show how valuable a jersey number is, from the lowest rank to the highest: green, blue, violet, orange, red and black.
	/// </summary>
	static readonly string[] qualities = ["绿", "蓝", "紫", "橙", "红", "黑"];

	// Rewarded videos

	public static void VideoOffered(VideoPlacement placement) => SdkLogManager.LogAdButtonShowEvent(placement.Number);

	public static void VideoChosen(VideoPlacement placement)
	{
		if (placement.Position is { } position)
			EventLog.LogEvent("rewarded_click", "position", position);
		if (placement.Label is { } label)
			SdkLogManager.LogAdButtonClickEvent(RewardedVideo, placement.Kind, label);
	}

	/// <summary>Reports to analytics that the player has used an ad ticket instead of watching a video.</summary>
	public static void TicketChosen(VideoPlacement placement) =>
		EventLog.LogEvent("rewarded_ticket_click", "position", placement.Position!);

	// Coins and diamonds

	static void ReportGain(string source, int count, bool isDiamonds) =>
		SdkLogManager.LogGetCoinsEvent(isDiamonds ? Diamonds : Coins, source, count, isDiamonds ? 1 : 0);

	static void ReportSpending(string purpose, int price, bool isDiamonds) =>
		SdkLogManager.LogCostCoinsEvent(isDiamonds ? Diamonds : Coins, purpose, price, isDiamonds ? 1 : 0);

	public static void MatchRewardReceived(int count, bool isDiamonds) => ReportGain("比赛获得", count, isDiamonds);

	public static void CareerRewardReceived(int count, bool isDiamonds) => ReportGain("PVE过关", count, isDiamonds);

	public static void LeagueBonusCollected(int coins) => ReportGain("联赛奖金", coins, false);

	public static void LeagueReached(int diamonds) => ReportGain("联赛等级", diamonds, true);

	public static void FanLetterRewardReceived(int coins) => ReportGain("广告合同", coins, false);

	/// <summary>Reports to analytics that the player has collected the free energy and diamonds at noon or in the evening.</summary>
	public static void DailyTicketsCollected(uint energyId, int energyCount, int diamonds)
	{
		const string Event = "限时球票", Tickets = "球票";
		foreach (var prize in (ReadOnlySpan<string>)[Tickets, Diamonds])
			SdkLogManager.LogActivityEvent(Event, "限时球票补给", prize, "限时球票获得");
		ReportGain("限时取票", diamonds, true);
		SdkLogManager.LogGetItemEvent(TypeOf(energyId), Tickets, Event, energyCount, "");
	}

	public static void MailRewardReceived(int count, bool isDiamonds) => ReportGain("邮件", count, isDiamonds);

	public static void ChestBought(string name, int price, bool isDiamonds)
	{
		ReportSpending("商店购买", price, isDiamonds);
		SdkLogManager.LogShopTradeEvent(isDiamonds ? "宝箱商店" : "商店宝箱", "宝箱", name, 1, isDiamonds ? Diamonds : Coins, price);
	}

	public static void SkillUpgraded(int price, bool isDiamonds) => ReportSpending("技能升级", price, isDiamonds);

	public static void DailyOfferBought(TodayOffer offer, int diamonds)
	{
		var name = GiftLook.Of(offer.GlobalId, offer.Count).Name;
		ReportSpending(DailyOffers, diamonds, true);
		SdkLogManager.LogGetItemEvent(CategoryOf(offer.GlobalId), name, DailyOffers, offer.Count, "");
		SdkLogManager.LogShopTradeEvent(DailyOffers, Item, name, offer.Count, Diamonds, diamonds);
	}

	/// <summary>Reports to analytics that the player has got a daily offer by watching a video.</summary>
	public static void DailyOfferUnlocked(TodayOffer offer) =>
		SdkLogManager.LogGetItemEvent(CategoryOf(offer.GlobalId), GiftLook.Of(offer.GlobalId, offer.Count).Name, "每日精选", offer.Count, "");

	/// <summary>Returns the analytics category for an item from the daily offers.</summary>
	static string CategoryOf(uint id) => ECSIndexHelper.Instance.GetSecondIndexInfo(id) switch
	{
		{ IndexType: IndexType.ChestDrop } => "Trophy",
		{ IndexType: IndexType.Equipment, Index: var item } =>
			(EquipManager.Instance.GetEquipment(item)?.rarity switch { Rarity.EPIC => "Epic", Rarity.RARE => "Rare", _ => "Common" }) + "Equipment",
		{ IndexType: IndexType.Skill } => "Item",
		{ IndexType: IndexType.Appearance } => "CommonAppearance",
		{ IndexType: IndexType.Coin } => "Coin",
		_ => "",
	};

	static string TypeOf(uint id) => $"{ECSIndexHelper.Instance.GetSecondIndexInfo(id)?.IndexType}";

	// Rewards

	/// <summary>Reports to analytics that the player has got an item from a chest.</summary>
	public static void ChestRewardReceived(uint id, int count) => ReportReward(id, count, "开启宝箱");

	public static void TargetRewardReceived(uint id, int count) => ReportReward(id, count, "打靶");

	public static void LotteryRewardReceived(uint id, int count)
	{
		const string Wheel = "转盘抽奖";
		ReportReward(id, count, "转盘获得", Wheel);
		if (ECSIndexHelper.Instance.GetSecondIndexInfo(id)?.IndexType switch
		{
			IndexType.Skill => Consumable,
			IndexType.ChestDrop => "宝箱",
			IndexType.Coin => Coins,
			IndexType.Diamond => Diamonds,
			IndexType.Jersey => "衣服",
			IndexType.JerseyNumber => "球衣号码",
			_ => null,
		} is { } prize)
			SdkLogManager.LogActivityEvent("转盘", Wheel, prize, Wheel);
	}

	public static void BagRewardReceived(uint id, int count) => ReportReward(id, count, "运动礼包激励视频", RewardedVideo);

	/// <summary>
	/// Reports to analytics which reward the player has received, and from which source, such as a chest. For some sources, analytics expects
	/// a different name if the reward is coins or diamonds.
	/// </summary>
	static void ReportReward(uint id, int count, string source, string? currencySource = null)
	{
		if (ECSIndexHelper.Instance.GetSecondIndexInfo(id) is not { } item)
			return;
		if (item.IndexType is IndexType.Coin or IndexType.Diamond)
			ReportGain(currencySource ?? source, count, item.IndexType == IndexType.Diamond);
		else
			SdkLogManager.LogGetItemEvent($"{item.IndexType}", GiftLook.Of(id, count).Name, source, count, item.IndexType switch
			{
				IndexType.Equipment => GetQuality(EquipManager.Instance.GetEquipment(item.Index)?.rarity),
				IndexType.JerseyNumber => GetQuality(EquipManager.Instance.GetNumberBaseData(item.Index)?.Rank ?? 0),
				_ => "",
			});
	}

	static string GetQuality(Rarity? rarity) => rarity switch
	{
		Rarity.BASIC => "白",
		Rarity.COMMON => "绿",
		Rarity.RARE => "紫",
		Rarity.EPIC => "橙",
		_ => ""
	};

	static string GetQuality(int rank) => qualities.ElementAtOrDefault(rank - 1) ?? "";

	// Items

	public static void EnergyReceived()
	{
		var kind = TypeOf((uint)ECSIndexHelper.Instance.GetEnergyGlobalId());
		SdkLogManager.LogGetItemEvent(kind, kind, RewardedVideo, 1, "");
	}

	public static void CareerEnergyReceived() => SdkLogManager.LogGetItemEvent("PVE体力", "PVE体力", RewardedVideo, 1, "");

	public static void SkillUsed(string name) => SdkLogManager.LogCostItemEvent(Consumable, name, "比赛内", 1, "");

	public static void NumberPrinted(int number, int rank) =>
		SdkLogManager.LogCostItemEvent(Consumable, number + "号", "球衣印号", 1, GetQuality(rank));

	// The player's progress

	public static void LoggedIn(int coins, int league, int place)
	{
		SdkLogManager.LogLoginEvent();
		SdkLogManager.LogInitInfoEvent(Coins, coins, 0, league, place, 0);
	}

	public static void LoggedInThreeDays() => SdkLogManager.LogActivityEvent("帽子戏法", "连续登陆奖励", "", "完成连续登录三天");

	/// <summary>Reports to analytics that the player has received the reward for a daily login.</summary>
	public static void DailyLoginRewardReceived(uint gift) => SdkLogManager.LogActivityEvent("领工资", "签到奖励", TypeOf(gift), "签到");

	public static void TaskRewardReceived(int task) => SdkLogManager.LogTaskEvent(task, 0, 0);

	public static void PlayerLevelReached(int exp, int level) => SdkLogManager.LogLevelUPEvent(exp, "比赛完成", level);

	public static void ClubJoined(int id, string name, bool founded) => SdkLogManager.LogGroupEvent(founded ? "创建俱乐部" : "加入俱乐部", id, 1, name, 0);

	public static void MatchStarted(int stadium, string name) => SdkLogManager.LogStartPlayEvent(Match, stadium, name);

	public static void MatchEnded(int stadium, string name, bool won, int score, int seconds, int points, int fans) =>
		SdkLogManager.LogEndPlayEvent(Match, stadium, name, Result(won), score, seconds, 0, "yes", 100, $"{points}", fans);

	public static void CareerTaskStarted(int level, int task) => SdkLogManager.LogStartPlayEvent(Career, level, $"{level}-{task}");

	/// <summary>Reports to analytics that the player has won or lost a career task.</summary>
	/// <param name="completedPercent">How much of the career level the player has completed, in percent</param>
	public static void CareerTaskEnded(int level, int task, bool won, int score, int seconds, int completedPercent) =>
		SdkLogManager.LogEndPlayEvent(Career, level, $"{level}-{task}", Result(won), score, seconds, 0, "no", completedPercent, "", 0);

	public static void CareerTaskContinued(int level) => SdkLogManager.LogReviveEvent(Career, level, "观看激励视频");

	static string Result(bool won) => won ? "success" : "fail";
}
