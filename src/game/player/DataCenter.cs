using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// What the game knows about the player: both profiles, and the last copy of everything that the server keeps for him.
/// Screens and managers read these fields; some write the ones that describe the match being entered.
/// </summary>
public sealed partial class DataCenter : Singleton<DataCenter>, IGameMessageReceiver
{
	const int StartEnergyLimit = 15;

	/// <summary>The server's answer to the login.</summary>
	public LoginMsg? MyLoginMsg;

	public LoadSkillMsg? MyLoadSkillMsg { get => login.MyLoadSkillMsg; set => login.MyLoadSkillMsg = value; }

	public string loginType = "Velmora", thirdLoginId = "", ADID = "";

	/// <summary>After the profile has arrived, the same object as my player's profile.</summary>
	public LoadProfileMsg? MyPlayerMsg { get; set; }

	/// <summary>The same object as the opponent's profile.</summary>
	public LoadProfileMsg? OppPlayerMsg;

	/// <summary>0 before the login.</summary>
	public uint MyId => MyLoginMsg?.Id ?? 0;

	public bool male => MyPlayerMsg?.BasicData?.Gender == "male";

	public bool OppIsMale => OppPlayerMsg?.BasicData?.Gender == "male";

	public PlayerGoodsUpdateMsg? goodsData { get => login.goodsData; private set => login.goodsData = value; }

	/// <summary>Seconds until the next point of energy.</summary>
	public float countdown => MyPlayerMsg?.BasicData is { } me && me.Energy < myTotalHealthPoint ? me.EnergyRemainTime : 0;

	/// <summary>On which the player logged in, by his own clock.</summary>
	public DayOfWeek dayOfWeek;

	public GetAccountBindingMsg? getAccountBindingMsg { get => login.getAccountBindingMsg; private set => login.getAccountBindingMsg = value; }
	public MyDetailedInfo? myDetailedInfo { get => login.myDetailedInfo; set => login.myDetailedInfo = value; }
	public GetGamblingsMsg? crtGamblingMsg { get => login.crtGamblingMsg; private set => login.crtGamblingMsg = value; }
	public LetterFromFans letterFromFans { get => login.letterFromFans; private set => login.letterFromFans = value; }
	public bool isHaveLetterFromFans { get => login.isHaveLetterFromFans; private set => login.isHaveLetterFromFans = value; }
	public bool isShowLoginReward { get => login.isShowLoginReward; set => login.isShowLoginReward = value; }
	public VipConfigMsg? vipConfigMsg { get => login.vipConfigMsg; private set => login.vipConfigMsg = value; }
	public VipRecordMsg? vipRecordMsg { get => login.vipRecordMsg; private set => login.vipRecordMsg = value; }
	public GameRewardConfig? myGameRewardConfig { get => login.myGameRewardConfig; private set => login.myGameRewardConfig = value; }

	/// <summary>Golden balls left for the reward game.</summary>
	public int ballCount;

	/// <summary>Seconds until the player may rename himself again.</summary>
	public double changeNameRemainTime { get => login.changeNameRemainTime; private set => login.changeNameRemainTime = value; }

	/// <summary>What the last match won; the hub shows it and clears it.</summary>
	public int LastPoints { get; set; }

	public int LastDiamonds { get; set; }

	public int LastCoins { get; set; }

	public readonly List<string> HeadIconList = [];

	public bool isOpenEmotion;

	/// <summary>The player has sent an emotion in this match, which a robot may answer.</summary>
	public bool HaveUseEmotion;

	public int CurrVipLevel =>
		vipConfigMsg?.Configs.LastOrDefault(c => c.Exp <= (vipRecordMsg?.Exp ?? 0))?.Level ?? 0;

	public bool IsBind(AccontType type) => getAccountBindingMsg?.Infos.Any(i => i.Type == type) == true;

	public bool NotBindThridAccount() => !IsBind(AccontType.Google) && !IsBind(AccontType.FaceBook) && !IsBind(AccontType.Qq);

	/// <summary>The event on which the player has placed his first bet; empty without one.</summary>
	public string GetGamblingTitle()
	{
		if (crtGamblingMsg is not { MyEventList: [var bet, ..] } bets)
			return "";

		return bets.EventList.FirstOrDefault(e => e.RuleId == bet.RuleId)?.Title ?? "";
	}

	/// <summary>Spends one ticket; the count shows it at once.</summary>
	public void RequestConsumeAdTicket()
	{
		if (goodsData != null)
			goodsData.AdTicket = Math.Max(0, goodsData.AdTicket - 1);
		Game.Instance.SendExternalMsg(new ConsumePlayerGoodsMsg { AdTicket = -1 });
	}

	/// <summary>Screens report progress here. It is only noted: the server counts it from the match itself.</summary>
	public void RequestCompleteTask(TaskType type, int count) => EventLog.LogEvent("task", type.ToString(), count);
}
