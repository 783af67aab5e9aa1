using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// What the server tells anew after each login. It takes the messages itself, and nobody else changes a value; screens read them, and
/// say what the player has seen. A new value is one property here and one line in <see cref="HandleMessage"/>.
/// </summary>
public sealed partial class Login
{
	/// <summary>How the server names chests that a career level has brought. They are opened when the player has seen what he won.</summary>
	public const string CareerReward = "career";

	const float Second = 1;

	static DataCenter Data => DataCenter.Instance;

	/// <summary>The list of stadiums has arrived.</summary>
	public bool IsStadiumLoaded { get; private set; }

	/// <summary>The newest stadium that he has seen open. An answer that was still on its way when he saw it knows only an older one.</summary>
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

	/// <summary>His match goes on, or he is to see how it has ended: the way leads there, not home.</summary>
	public bool HasMatch { get; private set; }

	/// <summary>Won in the career, and not opened before his eyes yet.</summary>
	public Queue<ChestContent> WonChests { get; } = [];

	/// <summary>Seconds until the player may rename himself again.</summary>
	public double changeNameRemainTime { get; private set; }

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

	/// <summary>His trophies rise with each match.</summary>
	public void ClearDetails() => myDetailedInfo = null;

	/// <summary>The daily login's gift has been taken, or put off.</summary>
	public void MarkLoginRewardSeen() => isShowLoginReward = false;

	/// <summary>The server has a match for him.</summary>
	public void SetHasMatch() => HasMatch = true;

	internal void HandleMessage(IMessage message)
	{
		switch (message)
		{
			case LoadStadiumsMsg stadiums:
				IsStadiumLoaded |= stadiums.AllStadiumData != null;
				preStadium = Math.Max(preStadium, (int)stadiums.PreStaNum);
				break;
			case MyDetailedInfo info: myDetailedInfo = info; break;
			case ChangePlayerDataMSg change: changeNameRemainTime = change.RemainTime; break;
			case ChangeNameRemainTime change: changeNameRemainTime = change.RemainTime; break;
			case GetAccountBindingMsg binding: getAccountBindingMsg = binding; break;
			case TutorialMsg progress: MergeTutorialProgress(progress.TutorialInfo); break;
			case ShowLoginReward: isShowLoginReward = true; break;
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
			case GainRewardMsg { GainType: CareerReward } won:
				foreach (var prize in won.Rewards)
					WonChests.Enqueue(prize.Content);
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

	/// <summary>Once a second. The times may end a little below 0.</summary>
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
