using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Stores the data that the server sends after each login.</summary>
public sealed partial class Login
{
	const float Second = 1;

	/// <summary>
	/// Returns the data for the next login. It's empty, except for results that the player hasn't seen yet, because the server only sends
	/// them once.
	/// </summary>
	public Login Renew() =>
		new() { isRecieveLeagueSettled = isRecieveLeagueSettled, clubResult = clubResult, clubLeaveReason = clubLeaveReason };

	/// <summary>Discards results that belong to the previous account.</summary>
	public void DiscardResults() => (isRecieveLeagueSettled, clubResult, clubLeaveReason) = (false, null, null);

	static DataCenter Data => DataCenter.Instance;

	/// <summary>Whether the list of stadiums has arrived.</summary>
	public bool IsStadiumLoaded { get; private set; }

	/// <summary>The best stadium that the hub has already announced to the player, or 0 if it has announced all that are unlocked.</summary>
	public int preStadium { get; private set; }

	public PlayerGoodsUpdateMsg? goodsData { get; private set; }
	public GetAccountBindingMsg? getAccountBindingMsg { get; private set; }
	public MyDetailedInfo? myDetailedInfo { get; private set; }
	public GetGamblingsMsg? crtGamblingMsg { get; private set; }
	public LetterFromFans letterFromFans { get; private set; } = new();
	public bool isHaveLetterFromFans { get; private set; }
	public bool isShowLoginReward { get; private set; }
	public VipConfigMsg? vipConfigMsg { get; private set; }
	public VipRecordMsg? vipRecordMsg { get; private set; }
	public GameRewardConfig? myGameRewardConfig { get; private set; }

	/// <summary>Whether the game must return to the player's last match after login, to continue the match or to show its result.</summary>
	public bool HasMatch { get; private set; }

	/// <summary>The time until the player can change their nickname again, in seconds.</summary>
	public double changeNameRemainTime { get; private set; }

	public int CurrVipLevel =>
		vipConfigMsg?.Configs.LastOrDefault(c => c.Exp <= (vipRecordMsg?.Exp ?? 0))?.Level ?? 0;

	public bool IsBind(AccontType type) => getAccountBindingMsg?.Infos.Any(i => i.Type == type) == true;

	public bool NotBindThridAccount() => !IsBind(AccontType.Google) && !IsBind(AccontType.FaceBook) && !IsBind(AccontType.Qq);

	/// <summary>Returns the title of the fictional match on which the player has bet.</summary>
	public string GetGamblingTitle()
	{
		if (crtGamblingMsg is not { MyEventList: [var bet, ..] } bets)
			return "";

		return bets.EventList.FirstOrDefault(e => e.RuleId == bet.RuleId)?.Title ?? "";
	}

	/// <summary>Uses one of the player's ad tickets, without waiting for the server.</summary>
	public void RequestConsumeAdTicket()
	{
		if (goodsData != null)
			goodsData.AdTicket = Math.Max(0, goodsData.AdTicket - 1);
		Game.Instance.SendExternalMsg(new ConsumePlayerGoodsMsg { AdTicket = -1 });
	}

	/// <summary>
	/// Discards the player's cached statistics when they open the rankings, so that the client requests current ones from the server.
	/// </summary>
	public void ClearDetails() => myDetailedInfo = null;

	/// <summary>Remembers that the player has collected or postponed the daily login reward, so that it isn't offered again.</summary>
	public void MarkLoginRewardSeen() => isShowLoginReward = false;

	public void SetHasMatch() => HasMatch = true;

	internal void HandleMessage(IMessage message)
	{
		switch (message)
		{
			case LoadStadiumsMsg stadiums:
				IsStadiumLoaded |= stadiums.AllStadiumData != null;
				// Ignore lower numbers, because the server may have sent them before the hub announced the new stadium.
				preStadium = stadiums.PreStaNum == 0 ? 0 : Math.Max(preStadium, (int)stadiums.PreStaNum);
				break;
			case MyDetailedInfo info: myDetailedInfo = info; break;
			case ChangePlayerDataMSg change: changeNameRemainTime = change.RemainTime; break;
			case ChangeNameRemainTime change: changeNameRemainTime = change.RemainTime; break;
			case GetAccountBindingMsg binding: getAccountBindingMsg = binding; break;
			case TutorialMsg progress: MergeTutorialProgress(progress.TutorialInfo); break;
			case ShowLoginReward: isShowLoginReward = true; break;
			// If the response contains no rewards, the player has already collected them, for example on another device.
			case GetReward answer:
				isShowLoginReward = false;
				if (answer.RewardList.Count > 0 && Data.MyPlayerMsg?.BasicData?.DailyAwards is { } calendar)
					calendar.Loginlastawardindex++;
				break;
			case LetterFromFans letters: (letterFromFans, isHaveLetterFromFans) = (letters, true); break;
			case GameRewardConfig config: myGameRewardConfig = config; break;
			case GetGamblingsMsg bets:
				crtGamblingMsg = bets;
				if (bets.EventList.FirstOrDefault(static e => !e.IsOver) is { } open)
					Tips.Instance.AddGamblingId(open.RuleId);
				break;
			case PlayerGoodsUpdateMsg goods:
				goodsData = goods;
				AdTicketBox.UpdateCount();
				break;
			case VipConfigMsg config: vipConfigMsg = config; break;
			case VipRecordMsg record: vipRecordMsg = record; break;
			case AllTaskInfo tasks: allTaskInfo = tasks; break;
			case UserTaskInfo tasks: UpdateTasks(tasks); break;
			default:
				if (!HandleLeagueMessage(message))
					HandleClubMessage(message);
				break;
		}
	}

	/// <summary>Updates all countdowns. Called once a second.</summary>
	internal void CountDown()
	{
		leagueRemainTime = Decrease(leagueRemainTime);
		task1RemainTime = Decrease(task1RemainTime);
		task2RemainTime = Decrease(task2RemainTime);
		task3RemainTime = Decrease(task3RemainTime);
		clubRemainTime = Decrease(clubRemainTime);
		if (clubRemainTime <= 0 && !isSendMsg)
		{
			Game.Instance.SendExternalMsg(new ClubMatchSettledMsg());
			isSendMsg = true;
		}
		if (myClubDataMsg?.Club is { ChangeNameRemainTime: >= 1 } club)
			club.ChangeNameRemainTime--;
		changeNameRemainTime = Decrease(changeNameRemainTime);
	}

	static float Decrease(float seconds) => seconds > 0 ? seconds - Second : seconds;

	static double Decrease(double seconds) => seconds > 0 ? seconds - Second : seconds;

	static void Raise(OPCODE_GAME code) => DataCenter.Raise(code);
}
