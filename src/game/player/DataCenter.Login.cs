using Engine;
using Zt4Proto;

namespace ZT4.Client;

// What the server tells anew after each login. Only this object reaches it; others use the properties of the same names.
partial class DataCenter
{
	Login login = new();

	/// <summary>A lost link puts a new one in its place, so nothing of the last login is left. The profiles stay: my player's and the opponent's figures hold the same objects.</summary>
	public void Disconnect()
	{
		Timer.Cancel(timer);
		login = new();
	}

	/// <summary>The names and defaults; what each means stands at its property.</summary>
	sealed class Login
	{
		// Club

		public MyClubDataMsg? myClubDataMsg;
		public ClubMatchGroupMsg? clubMatchGroupMsg;
		public ClubMatchAwardsMsg? clubMatchAwardsMsg;
		public NextCanJoinClubsMsg? nextCanJoinClubsMsg;
		public AllJoinClubRequestsMsg? allJoinClubRequestsMsg;
		public ClubConfigMsg? clubConfigMsg;
		public ClubJobPos myPlayerProperty = ClubJobPos.NoJobPos;
		public double clubRemainTime = double.MaxValue;
		public readonly List<uint> clubId = [];
		public int viceCdrNum;
		public bool isShowApplyRedTip, isShowChangeSettingRedTip, isClubGreetingDue, isRequestHaveApplyer, isSendRedTipMsg, isSendMsg;
		public int firstClubCoins;
		public string? clubFarewell;
		public ClubMatchSettledMsg? clubResult;
		public readonly Dictionary<uint, ClubSimpleMsg> clubSimpleMsgs = [];
		public readonly HashSet<uint> clubSimpleMsgRequest = [];

		// League

		public readonly List<LeagueData> leagueInfoList = [];
		public readonly List<KeyValuePair<uint, LeagueRewardData>> rewardInfoDic = [];
		public readonly List<LeagueSameOfGroupPlayerData> leagueGroupDataList = [], lastResultDataList = [], oldLeagueGroupDataList = [];
		public int playerLeagueLevel, currentLeagueLv, lastLeagueLv, CurrentPlayerRank, LastPlayerRank, lastRank;
		public uint MaxLeagueLv;
		public int LeaguePoints;
		public double leagueRemainTime;
		public bool isRecieveLeagueSettled;
		public readonly List<LeagueLvRewardItem> leagueLvRewardItems = new(12);
		public bool showUpArrow, showDownArrow, isShowLeague;
		public long LastGetLeagueRewardTime = Clock.Utc.ToUnixTimeSeconds(), NextGetLeagueRewardRemainTime;
		public bool canGetLeagueReward;
		public readonly List<IntegralData> IntegralDataList = [];
		public LeaderBoardMsg? winningStreakLeaderBoardMsg;

		// Tasks and tutorial

		public AllTaskInfo? allTaskInfo;
		public UserTaskInfo? userTaskInfo;
		public readonly List<int> completeTaskList = [];
		public bool firstEnter = true;
		public float task1RemainTime = -1, task2RemainTime = -1, task3RemainTime = -1;
		public string? taskName;
		public readonly OrderedDictionary<int, int> tutorialProgress = [];
		public bool GetTutorialInfo;

		// Everything else that the server keeps for the player

		public LoadSkillMsg? MyLoadSkillMsg;
		public PlayerGoodsUpdateMsg? goodsData;
		public GetAccountBindingMsg? getAccountBindingMsg;
		public MyDetailedInfo? myDetailedInfo;
		public GetGamblingsMsg? crtGamblingMsg;
		public LetterFromFans letterFromFans = new();
		public bool isHaveLetterFromFans, isShowLoginReward;
		public VipConfigMsg? vipConfigMsg;
		public VipRecordMsg? vipRecordMsg;
		public GameRewardConfig? myGameRewardConfig;
		public double changeNameRemainTime;
		public bool IsStadiumLoaded;
	}
}
