namespace ZT4.Client;

/// <summary>Notes what players do in the <see cref="EventLog"/>.</summary>
public sealed partial class SdkLogManager : Singleton<SdkLogManager>
{
	/// <summary>From these sums on a purchase counts as a large one.</summary>
	public static long PaidEventVa, PaidEventVb;

	public static void LogLoginEvent() => Record(nameof(LogLoginEvent));

	public static void LogInitInfoEvent(string coinType, int coinLeft, int leagueId, int leagueLev, int leagueRank, int allRank) =>
		Record(nameof(LogInitInfoEvent), coinType, coinLeft, leagueId, leagueLev, leagueRank, allRank);

	public static void LoginBeginTutorial() => EventLog.LogEvent("begin_tutorial");

	public static void LogLoadingEvent(string name) => EventLog.LogEvent(name);

	/// <param name="rank">from 1</param>
	public static void LogRankLegendEvent(int rank, int points) => Record(nameof(LogRankLegendEvent), rank, points);

	public static void LogStartPlayEvent(string type, string id, string name, string shootSkill1, string shootSkill2, string shootSkill3, string guardSkill1, string guardSkill2, string guardSkill3) =>
		Record(nameof(LogStartPlayEvent), type, id, name, shootSkill1, shootSkill2, shootSkill3, guardSkill1, guardSkill2, guardSkill3);

	public static void LogEndPlayEvent(string type, string id, string name, string result, int score, int duration, int killNum, string passed, int percentage, string rank, int getPoint) =>
		Record(nameof(LogEndPlayEvent), type, id, name, result, score, duration, killNum, passed, percentage, rank, getPoint);

	public static void LogGetCoinsEvent(string coinType, string method, int coinNum, int type) => LogMoney("get", coinNum, type);

	public static void LogLevelUPEvent(int getExp, string method, int aflev) => EventLog.LogEvent("levelup", "levelup", aflev);

	public static void LogAdButtonShowEvent(string adType, int codeId, string adPositionType, int adPosition) =>
		EventLog.LogEvent("reward_fill_rate", "position", adPosition);

	public static void LogAdButtonClickEvent(string adType, int codeId, string adPositionType, string adPosition) =>
		Record(nameof(LogAdButtonClickEvent), adType, codeId, adPositionType, adPosition);

	public static void LogSkillLevupEvent(int skillId, int before, int after) => Record(nameof(LogSkillLevupEvent), skillId, before, after);

	public static void LogCostItemEvent(string itemType, string itemName, string method, int count, string quality) =>
		Record(nameof(LogCostItemEvent), itemType, itemName, method, count, quality);

	/// <param name="type">0 coins, 1 diamonds</param>
	public static void LogCostCoinsEvent(string coinType, string method, int coinNum, int type) => LogMoney("spend", coinNum, type);

	public static void LogGroupEvent(string groupType, int groupId, int groupLev, string groupTitle, int groupRank) => EventLog.LogEvent("group", "join_group", groupId);

	static void LogMoney(string way, int count, int type)
	{
		if (type is 0 or 1)
			EventLog.LogEvent(way + (type == 0 ? "_coins" : "_gems"), type == 0 ? "coin" : "gem", count);
	}

	static void Record(string name, params ReadOnlySpan<object?> values) => EventLog.LogEvent(name, "values", string.Join(';', values));
}
