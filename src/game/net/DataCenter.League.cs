using Engine;
using Zt4Proto;

namespace ZT4.Client;

// The player's league, its rewards and rankings.
partial class DataCenter
{
	/// <summary>Seconds until the league's coins have piled up as high as they go.</summary>
	const long FullLeagueReward = 8 * 60 * 60;

	public readonly List<LeagueData> leagueInfoList = [];

	/// <summary>Every league level with one of its rewards.</summary>
	public readonly List<KeyValuePair<uint, LeagueRewardData>> rewardInfoDic = [];

	/// <summary>The player's group now, as it stood when it was first seen after the last settlement, and before the last match.</summary>
	public readonly List<LeagueSameOfGroupPlayerData> leagueGroupDataList = [], lastResultDataList = [], oldLeagueGroupDataList = [];

	public int playerLeagueLevel, currentLeagueLv, lastLeagueLv;

	/// <summary>The player's place now, the one it is compared with, and last week's.</summary>
	public int CurrentPlayerRank, LastPlayerRank, lastRank;

	public uint MaxLeagueLv { get; private set; }

	public int LeaguePoints { get; private set; }

	/// <summary>Seconds until the week is settled.</summary>
	public double leagueRemainTime;

	/// <summary>The week's result is still to be shown.</summary>
	public bool isRecieveLeagueSettled;

	public readonly List<LeagueLvRewardItem> leagueLvRewardItems = new(12);
	public bool showUpArrow, showDownArrow, isShowLeague;
	public long LastGetLeagueRewardTime = Clock.Utc.ToUnixTimeSeconds(), NextGetLeagueRewardRemainTime;
	public bool canGetLeagueReward;
	public readonly List<IntegralData> IntegralDataList = [];
	public LeaderBoardMsg? winningStreakLeaderBoardMsg;

	public string? GetLeagueIconPath(int level) => League(level) is { } league ? "UI/LeagueIcon/" + league.Icon : null;

	public bool LeagueRewardMax() => Clock.Utc.ToUnixTimeSeconds() - LastGetLeagueRewardTime > FullLeagueReward;

	public long LeagueRewardMaxRemainTime() =>
		Math.Max(0, LastGetLeagueRewardTime + FullLeagueReward - Clock.Utc.ToUnixTimeSeconds());

	/// <summary>What a place in a league earns. Only those who are promoted, or hold the top league, are paid by place.</summary>
	public List<LeagueRewardContent> GetRewardId(int level, int place, QualificationZoneType zone)
	{
		var top = leagueInfoList.Count == 0 ? 0 : leagueInfoList.Max(l => l.LeagueLv);
		if (zone == QualificationZoneType.QZUp || zone == QualificationZoneType.QZ && level == top)
		{
			var band = rewardInfoDic.FindLastIndex(r => r.Key == level && r.Value.StartPos <= place && place <= r.Value.EndPos);
			if (band >= 0)
				return [.. rewardInfoDic[band].Value.Content];
		}
		return leagueInfoList.Count == 0 ? [] : [.. leagueInfoList[Math.Clamp(level - 1, 0, leagueInfoList.Count - 1)].Consolation];
	}

	/// <summary>Tells everyone whether the player has climbed (1), dropped (2) or kept his place (3).</summary>
	public void CheckLeaguePlaceChanged()
	{
		var way = CurrentPlayerRank < LastPlayerRank ? 1 : CurrentPlayerRank > LastPlayerRank ? 2 : 3;
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgShowLwagueArrow).Put("IsUp", way));
	}

	LeagueData? League(int level) => leagueInfoList.Find(l => l.LeagueLv == level);
}
