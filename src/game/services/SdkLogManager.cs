namespace ZT4.Client;

/// <summary>Counts what players do.</summary>
public sealed partial class SdkLogManager : Singleton<SdkLogManager>
{
	/// <summary>From these sums on a purchase counts as a large one.</summary>
	public static long PaidEventVa, PaidEventVb;

	public static void LogLoginEvent()
	{
	}

	public static void LogInitInfoEvent(string coinType, int coinLeft, int leagueId, int leagueLev, int leagueRank, int allRank)
	{
	}

	public static void LoginBeginTutorial()
	{
	}

	public static void LogLoadingEvent(string name)
	{
	}

	/// <param name="rank">from 1</param>
	public static void LogRankLegendEvent(int rank, int points)
	{
	}

	public static void LogStartPlayEvent(string type, string id, string name, string shootSkill1, string shootSkill2, string shootSkill3, string guardSkill1, string guardSkill2, string guardSkill3)
	{
	}

	public static void LogEndPlayEvent(string type, string id, string name, string result, int score, int duration, int killNum, string passed, int percentage, string rank, int getPoint)
	{
	}

	public static void LogGetCoinsEvent(string coinType, string method, int coinNum, int type)
	{
	}

	public static void LogLevelUPEvent(int getExp, string method, int aflev)
	{
	}

	public static void LogAdButtonShowEvent(string adType, int codeId, string adPositionType, int adPosition)
	{
	}

	public static void LogAdButtonClickEvent(string adType, int codeId, string adPositionType, string adPosition)
	{
	}

	public static void LogSkillLevupEvent(int skillId, int before, int after)
	{
	}

	public static void LogCostItemEvent(string itemType, string itemName, string method, int count, string quality)
	{
	}

	/// <param name="type">0 coins, 1 diamonds</param>
	public static void LogCostCoinsEvent(string coinType, string method, int coinNum, int type)
	{
	}
}
