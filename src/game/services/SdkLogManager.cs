/*
 * Turns game occurrences into named lists of keys and values for EventLog. Most public methods
 * only choose an event name and its keys, then pass them to Record, which puts the player's level
 * and scene in front and sends the list to the Records channel. Some also, or only, call EventLog
 * directly, and those events lack the level and scene that Record adds. Coin and diamond events go
 * through LogMoney first, which looks up the remaining balance. The methods shown here are static
 * and keep no fields; only the login event leaves something behind, in SavedSettings.
 */
using Engine;

namespace ZT4.Client;

/// <summary>Sends detailed events to analytics. Each event also contains the player's level and the current scene.</summary>
public sealed partial class SdkLogManager : Singleton<SdkLogManager>
{
	/// <summary>
	/// Sends the login event and refreshes the player's analytics properties on each call. The part
	/// after the first_install check runs only while that saved flag isn't 1, so install_version
	/// keeps the version of the first recorded login while login_version follows the current one.
	/// </summary>
	public static void LogLoginEvent()
	{
		Record("LoginEvent");
		var version = Util.VersionStrToNum(Device.Version);
		EventLog.SetPlayerInfo("stadium_level", DataCenter.Instance.UnlockedMaxStaNum);
		EventLog.SetPlayerInfo("PVE_level", PVEServer.Instance.CurrBaseLevel);
		EventLog.SetPlayerInfo("login_version", version);
		// Both properties get the same number, read from the single saved key install_date.
		foreach (var key in (ReadOnlySpan<string>)["install_date", "install_date2"])
			EventLog.SetPlayerInfo(key, SavedSettings.GetInt("install_date"));
		if (SavedSettings.GetInt("first_install") == 1)
			return;
		EventLog.SetPlayerInfo("install_version", version);
		// Setting this flag makes later logins return early, which keeps the saved install date
		// from being overwritten.
		SavedSettings.Set("first_install", 1);
		SavedSettings.Set("install_date", Tool.GetCurrentDate());
	}

	public static void LogInitInfoEvent(string coinType, int coinLeft, int leagueId, int leagueLev, int leagueRank, int allRank) =>
		Record("InitInfoEvent", ("coin_type", coinType), ("coin_left", coinLeft), ("league_id", leagueId), ("league_lev", leagueLev),
			("league_rank", leagueRank), ("all_rank", allRank));

	public static void LoginBeginTutorial() => EventLog.LogEvent("begin_tutorial");

	/// <summary>
	/// The name goes out unchanged with an empty value list on the Social channel, without passing
	/// through Record.
	/// </summary>
	public static void LogLoadingEvent(string name) => EventLog.Send(AnalyticsChannel.Social, name, []);

	public static void LogGuideEvent(int guideId, string guideName) => Record("GuideEvent", ("guide_id", guideId), ("guide_name", guideName));

	public static void LogActivityEvent(string activityName, string rewardType, string rewardName, string method) =>
		Record("ActivityEvent", ("activity_name", activityName), ("reward_type", rewardType), ("reward_name", rewardName), ("method", method));

	/// <summary>Reports the player's place in the all-time ranking to analytics.</summary>
	public static void LogRankLegendEvent(int rank, int points) => Record("RankLegendEvent", ("legend_rank", rank), ("legend_point", points));

	/// <summary>Reports the start of a match or career task to analytics.</summary>
	public static void LogStartPlayEvent(string type, int id, string name)
	{
		var skills = SkillManager.Instance;
		var slots = skills.GetGrooves();
		// Nine arguments select the longer overload below, so this isn't recursion.
		LogStartPlayEvent(type, id, name, Shoot(0), Shoot(1), Shoot(2), Keep(0), Keep(1), Keep(2));

		// ElementAtOrDefault gives null for a slot past the end, so with two slots Shoot(2) passes
		// null instead of throwing.
		string Shoot(int slot) => NameOf(slots.ElementAtOrDefault(slot)?.ShootSkillId);
		string Keep(int slot) => NameOf(slots.ElementAtOrDefault(slot)?.KeepSkillId);
		// A missing slot is looked up as skill 0, and a lookup that finds nothing becomes an empty
		// string, so all six skill keys are present in the event.
		string NameOf(uint? skill) => skills.GetSkillById((int)(skill ?? 0))?.SkillName ?? "";
	}

	public static void LogStartPlayEvent(string type, int id, string name,
		string shootSkill1, string shootSkill2, string shootSkill3, string guardSkill1, string guardSkill2, string guardSkill3) =>
		Record("StartPlayEvent", ("ectype_type", type), ("ectype_id", id), ("ectype_name", name),
			("shoot_skill1", shootSkill1), ("shoot_skill2", shootSkill2), ("shoot_skill3", shootSkill3),
			("guard_skill1", guardSkill1), ("guard_skill2", guardSkill2), ("guard_skill3", guardSkill3));

	public static void LogEndPlayEvent(string type, int id, string name, string result, int score, int duration, int killNum, string passed,
		int percentage, string rank, int getPoint) =>
		Record("EndPlayEvent", ("ectype_type", type), ("ectype_id", id), ("ectype_name", name), ("result", result), ("score", score),
			("duration", duration), ("kill_num", killNum), ("passed", passed), ("percentage", percentage), ("rank", rank), ("get_point", getPoint));

	/// <summary>Reports to analytics how many coins or diamonds the player has received.</summary>
	/// <param name="type">The currency: 0 for coins, 1 for diamonds</param>
	public static void LogGetCoinsEvent(string coinType, string method, int coinNum, int type) =>
		LogMoney("GetCoinsEvent", "get", coinType, method, coinNum, type);

	/// <summary>Reports to analytics how many coins or diamonds the player has spent.</summary>
	/// <param name="type">The currency: 0 for coins, 1 for diamonds</param>
	public static void LogCostCoinsEvent(string coinType, string method, int coinNum, int type) =>
		LogMoney("CostCoinsEvent", "spend", coinType, method, coinNum, type);

	/// <summary>
	/// Reports one level-up three times: in full through Record, as a short general event, and on
	/// the Social channel. Only the first contains the experience and the method.
	/// </summary>
	public static void LogLevelUPEvent(int getExp, string method, int aflev)
	{
		Record("LevelUPEvent", ("get_exp", getExp), ("method", method), ("aflev", aflev));
		EventLog.LogEvent("levelup", "levelup", aflev);
		EventLog.Send(AnalyticsChannel.Social, "fb_mobile_level_achieved", [new("value", 1), new("levelup", aflev)]);
	}

	/// <summary>
	/// Sends fill as 1 if a rewarded ad is ready at the moment of the call, otherwise 0, so the
	/// average of fill over many events is the share of offers that had an ad.
	/// </summary>
	public static void LogAdButtonShowEvent(int adPosition) =>
		EventLog.LogEvent("reward_fill_rate", [new("position", adPosition), new("fill", AdsManager.Instance.IsRewardedAdReady ? 1 : 0)]);

	public static void LogAdButtonClickEvent(string adType, string adPositionType, string adPosition) =>
		Record("AdButtonClickEvent", ("ad_type", adType), ("code_id", 0), ("ad_position_type", adPositionType), ("ad_position", adPosition));

	public static void LogSkillLevupEvent(int skillId, int before, int after) =>
		Record("SkillLevupEvent", ("skill_id", skillId), ("skill_lev", before), ("skill_aflev", after));

	public static void LogCostItemEvent(string itemType, string itemName, string method, int count, string quality) =>
		Record("CostItemEvent", ("item_type", itemType), ("item_name", itemName), ("method", method), ("item_num", count), ("item_quality", quality));

	/// <summary>
	/// Item gains are sent twice, and the second, shorter event has only the name and count.
	/// </summary>
	public static void LogGetItemEvent(string itemType, string itemName, string method, int count, string quality)
	{
		Record("GetItemEvent", ("item_type", itemType), ("item_name", itemName), ("method", method), ("item_num", count), ("item_quality", quality));
		EventLog.LogEvent("get_item", itemName, count);
	}

	public static void LogShopTradeEvent(string shopType, string itemType, string itemName, int itemNum, string coinType, int coinNum) =>
		Record("ShopTradeEvent", ("shop_type", shopType), ("item_type", itemType), ("item_name", itemName), ("item_num", itemNum),
			("coin_type", coinType), ("coin_num", coinNum));

	public static void LogReviveEvent(string type, int id, string method) =>
		Record("ReviveEvent", ("ectype_type", type), ("ectype_id", id), ("method", method));

	public static void LogTaskEvent(int taskId, int taskType, int isCompleted) =>
		Record("TaskEvent", ("task_id", taskId), ("task_type", taskType), ("is_completed", isCompleted));

	public static void LogMailClickEvent(uint mailId) => Record("MailClickEvent", ("mail_id", mailId));

	public static void LogMailRewardEvent(uint mailId, int isReceive) => Record("MailRewardEvent", ("mail_id", mailId), ("is_receive", isReceive));

	public static void LogGroupEvent(string groupType, int groupId, int groupLev, string groupTitle, int groupRank)
	{
		Record("GroupEvent", ("group_type", groupType), ("group_id", groupId), ("group_lev", groupLev),
			("group_title", groupTitle), ("group_rank", groupRank));
		EventLog.LogEvent("group", "join_group", groupId);
	}

	/// <summary>
	/// Sends the detailed event and, for coins and diamonds, a short one whose name is built from
	/// the verb. For example, "spend" with type 1 gives "spend_gems" with the label "gem".
	/// </summary>
	static void LogMoney(string eventName, string verb, string coinType, string method, int count, int type)
	{
		var player = DataCenter.Instance.MyPlayerMsg?.BasicData;
		// The balance is read from the local player data during this call, so coin_left depends on
		// whether the caller has already updated that data. It is 0 if the data isn't loaded or
		// the type is neither 0 nor 1.
		Record(eventName, ("coin_type", coinType), ("method", method), ("coin_num", count),
			("coin_left", type switch { 0 => player?.CoinCount ?? 0, 1 => player?.Diamond ?? 0, _ => 0u }));
		if (type is 0 or 1)
			EventLog.LogEvent(verb + (type == 0 ? "_coins" : "_gems"), type == 0 ? "coin" : "gem", count);
	}

	/// <summary>
	/// Builds the final list in a fixed order: lev, scene_id, scene_lev, then the caller's values.
	/// Mail 7 being clicked gives those three followed by mail_id = 7. Values are appended without
	/// a check for duplicates, so a caller that passes "lev" again would produce two entries with
	/// that key.
	/// </summary>
	static void Record(string name, params ReadOnlySpan<(string Key, object? Value)> values)
	{
		var level = PlayerLevelManager.Instance.Level;
		List<KeyValuePair<string, object?>> eventValues =
			[new("lev", level), new("scene_id", GameSceneManager.CurrentScene), new("scene_lev", level)];
		foreach (var (key, value) in values)
			eventValues.Add(new(key, value));
		EventLog.Send(AnalyticsChannel.Records, name, eventValues);
	}
}
