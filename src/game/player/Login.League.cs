using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

// The player's league, its rewards and the world ranking.
partial class Login
{
	public List<LeagueData> leagueInfoList { get; } = [];

	/// <summary>The rewards of all leagues, by the league's level.</summary>
	public List<KeyValuePair<uint, LeagueRewardData>> rewardInfoDic { get; } = [];

	/// <summary>The players in the current league table.</summary>
	public List<LeagueSameOfGroupPlayerData> leagueGroupDataList { get; } = [];
	public List<LeagueSameOfGroupPlayerData> lastResultDataList { get; } = [];
	public List<LeagueSameOfGroupPlayerData> oldLeagueGroupDataList { get; } = [];

	public int playerLeagueLevel
	{
		get;
		private set
		{
			if (field != value)
				Rankings.Instance.Invalidate();
			field = value;
		}
	}
	public int currentLeagueLv { get; private set; }
	public int lastLeagueLv { get; private set; }

	/// <summary>The player's current place in the league table.</summary>
	public int CurrentPlayerRank { get; private set; }
	public int LastPlayerRank { get; private set; }
	public int lastRank { get; private set; }

	public uint MaxLeagueLv { get; private set; }

	public int LeaguePoints { get; private set; }

	/// <summary>The time until the league week ends, in seconds.</summary>
	public double leagueRemainTime { get; private set; }

	/// <summary>Whether the player's final place in last week's league still has to be shown.</summary>
	public bool isRecieveLeagueSettled { get; private set; }

	public List<LeagueLvRewardItem> leagueLvRewardItems { get; } = [];
	public bool showUpArrow { get; private set; }
	public bool showDownArrow { get; private set; }
	public long LastGetLeagueRewardTime { get; private set; } = Clock.Utc.ToUnixTimeSeconds();
	public List<IntegralData> IntegralDataList { get; } = [];

	public string? GetLeagueIconPath(int level) => League(level) is { } league ? "UI/LeagueIcon/" + league.Icon : null;

	public bool LeagueRewardMax() => Clock.Utc.ToUnixTimeSeconds() - LastGetLeagueRewardTime > LeagueBonus.FullAfterSeconds;

	public long LeagueRewardMaxRemainTime() =>
		Math.Max(0, LastGetLeagueRewardTime + LeagueBonus.FullAfterSeconds - Clock.Utc.ToUnixTimeSeconds());

	/// <summary>Returns the reward for a place in a league.</summary>
	public List<LeagueRewardContent> GetRewardId(int level, int place)
	{
		var rewardIndex = rewardInfoDic.FindLastIndex(r => r.Key == level && r.Value.StartPos <= place && place <= r.Value.EndPos);
		if (rewardIndex >= 0)
			return [.. rewardInfoDic[rewardIndex].Value.Content];
		return leagueInfoList.Count == 0 ? [] : [.. leagueInfoList[Math.Clamp(level - 1, 0, leagueInfoList.Count - 1)].Consolation];
	}

	// What the player has seen

	/// <summary>Returns whether to show the player's final place in last week's league. Only returns true once per week.</summary>
	public bool TakeLeagueResult()
	{
		var due = isRecieveLeagueSettled;
		isRecieveLeagueSettled = false;
		return due;
	}

	/// <summary>Lets the hub show the player's final place in last week's league again, because they haven't seen it yet.</summary>
	public void KeepLeagueResult() => isRecieveLeagueSettled = true;

	/// <summary>Remembers the league table that the player is looking at, so that later changes can be highlighted.</summary>
	public void MarkGroupSeen()
	{
		LastPlayerRank = CurrentPlayerRank;
		ReplaceAll(lastResultDataList, leagueGroupDataList);
	}

	/// <summary>Remembers the league table as it was before a match.</summary>
	public void SaveGroupBeforeMatch() => ReplaceAll(oldLeagueGroupDataList, leagueGroupDataList);

	public void HideArrow() => showUpArrow = showDownArrow = false;

	// Server messages

	/// <summary>Tells all screens whether the player has moved up or down in the league table.</summary>
	public void CheckLeaguePlaceChanged()
	{
		var direction = CurrentPlayerRank < LastPlayerRank ? 1 : CurrentPlayerRank > LastPlayerRank ? 2 : 3;
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgShowLwagueArrow).Put("IsUp", direction));
	}

	/// <summary>Handles messages about leagues and rankings.</summary>
	bool HandleLeagueMessage(IMessage message)
	{
		switch (message)
		{
			case ClientInnerMsg { Opcode: OPCODE_GAME.MsgShowLwagueArrow } notice:
				var direction = notice.Get<int>("IsUp");
				(showUpArrow, showDownArrow) = (direction == 1, direction == 2);
				return true;
			case LeagueConfigsMsg leagues:
				ReplaceAll(leagueInfoList, leagues.Configs);
				ReplaceAll(rewardInfoDic, leagues.Configs.SelectMany(static l => l.Rewards, static (l, r) => KeyValuePair.Create(l.LeagueLv, r)));
				return true;
			case LeagueGroupMsg group:
				UpdateGroup(group);
				return true;
			case LeagueGroupChangedMsg { Group: { } group }:
				UpdatePlaces(group);
				return true;
			case LeaguePointsChangedMsg changed:
				LeaguePoints = changed.Points;
				return true;
			case LeagueSettledMsg { Group: { } group }:
				playerLeagueLevel = currentLeagueLv = (int)group.LeagueLv;
				lastLeagueLv = (int)group.LastLeagueLv;
				lastRank = group.LastPlace;
				CurrentPlayerRank = LastPlayerRank = 0;
				isRecieveLeagueSettled = true;
				Raise(OPCODE_GAME.MsgOpenWeekResult1);
				return true;
			case IntegralDatas ranking:
				UpdateRanking(ranking);
				return true;
			case GetLeagueReward { LeagueCoinAward: { } award }:
				LastGetLeagueRewardTime = award.LastSettleTime;
				return true;
			case LeagueCoinAward award:
				LastGetLeagueRewardTime = award.LastSettleTime;
				return true;
			case LeagueLvReward rewards:
				ReplaceAll(leagueLvRewardItems, rewards.Items);
				return true;
			case GetLeagueLvReward { Succeeded: true } answer:
				if (leagueLvRewardItems.Find(i => i.LeagueLv == answer.LeagueLv) is { } collected)
					collected.Getted = true;
				return true;
			default:
				return false;
		}
	}

	void UpdateGroup(LeagueGroupMsg group)
	{
		MaxLeagueLv = group.MaxLeagueLv;
		playerLeagueLevel = currentLeagueLv = (int)group.LeagueLv;
		leagueRemainTime = group.RemainSettleTime;
		lastLeagueLv = (int)group.LastLeagueLv;
		lastRank = group.LastPlace;
		ReplaceAll(leagueGroupDataList, group.Players);
		CurrentPlayerRank = group.CurrentPlace;
		LeaguePoints = group.TotalIntegral;

		// Remember the first league table after a login or in a new week. Later tables are compared with it, to show whether the player has moved
		// up or down.
		if (LastPlayerRank == 0)
		{
			if (leagueGroupDataList.Count > 0)
				ReplaceAll(lastResultDataList, leagueGroupDataList);
			LastPlayerRank = CurrentPlayerRank;
		}
		CheckLeaguePlaceChanged();
	}

	/// <summary>Updates the league table after a match.</summary>
	void UpdatePlaces(LeagueGroupMsg group)
	{
		CurrentPlayerRank = group.CurrentPlace;
		playerLeagueLevel = (int)group.LeagueLv;
		foreach (var player in group.Players)
			player.Appearances ??= leagueGroupDataList.Find(p => p.UserId == player.UserId)?.Appearances;
		ReplaceAll(leagueGroupDataList, group.Players);
		CheckLeaguePlaceChanged();
	}

	void UpdateRanking(IntegralDatas ranking)
	{
		ReplaceAll(IntegralDataList, ranking.IntegralData);
		const int LegendCount = 20;
		var ownIndex = IntegralDataList.FindIndex(r => r.UserId == Data.MyId);
		if (ownIndex is >= 0 and < LegendCount)
			SdkLogManager.LogRankLegendEvent(ownIndex + 1, IntegralDataList[ownIndex].Integral);
	}

	/// <summary>Returns the name of a league level.</summary>
	public string? GetLeagueName(int level) => League(level) is { } league ? (string)TextManager.Instance[league.Name] : null;

	public string? GetLastLeagueName() => GetLeagueName(lastLeagueLv);

	static void ReplaceAll<T>(List<T> list, IEnumerable<T> items)
	{
		T[] copy = [.. items];
		list.Clear();
		list.AddRange(copy);
	}

	LeagueData? League(int level) => leagueInfoList.Find(l => l.LeagueLv == level);
}
