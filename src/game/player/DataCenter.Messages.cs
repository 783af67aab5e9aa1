using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

// What each message does to the player's state. Every notice raised here has reached everyone before the next line runs.
partial class DataCenter
{
	public void ReciveMessage(IMessage message)
	{
		switch (message)
		{
			case ClientInnerMsg notice:
				Hear(notice);
				break;

			case StartGameMsg or YouWinMsg or YouLoseMsg:
				Rest();
				break;
			case RoundFinishedMsg:
				Tire();
				break;
			case LoadStadiumsMsg stadiums:
				UnlockedMaxStaNum = (int)stadiums.MaxStaNum;
				preStadium = (int)stadiums.PreStaNum;
				if (stadiums.AllStadiumData != null)
				{
					AllStadiumsData = stadiums.AllStadiumData;
					IsStadiumLoaded = true;
				}
				Raise(OPCODE_GAME.MsgMyStadiums);
				break;

			case LoadProfileMsg profile:
				TakeProfile(profile);
				break;
			case PushPlayerDataMsg { Data: not null } push:
				TakePush(push);
				break;
			case ChangePlayerDataMSg change:
				TakeChange(change);
				break;
			case MyDetailedInfo info:
				myDetailedInfo = info;
				break;
			case ChangeNameRemainTime change:
				changeNameRemainTime = change.RemainTime;
				break;
			case GetAccountBindingMsg binding:
				getAccountBindingMsg = binding;
				break;
			case TutorialMsg progress:
				TakeTutorialProgress(progress.TutorialInfo);
				break;

			case ShowLoginReward:
				isShowLoginReward = true;
				break;
			case LetterFromFans letters:
				letterFromFans = letters;
				isHaveLetterFromFans = true;
				break;
			case GameRewardConfig config:
				myGameRewardConfig = config;
				break;
			case GetGamblingsMsg bets:
				crtGamblingMsg = bets;
				if (bets.EventList.FirstOrDefault(static e => !e.IsOver) is { } open)
					Tips.Instance.AddGamblingId(open.RuleId);
				break;
			case PlayerGoodsUpdateMsg goods:
				goodsData = goods;
				break;
			case VipConfigMsg config:
				vipConfigMsg = config;
				break;
			case VipRecordMsg record:
				vipRecordMsg = record;
				break;
			case AllTaskInfo tasks:
				allTaskInfo = tasks;
				break;
			case UserTaskInfo tasks:
				TakeTasks(tasks);
				break;

			default:
				if (!HearLeague(message))
					HearClub(message);
				break;
		}
	}

	void Hear(ClientInnerMsg notice)
	{
		switch (notice.Opcode)
		{
			case OPCODE_GAME.MsgBeforeSwitchAccount:
				ForgetFanLetters();
				StadiumManager.Instance.SetSelectedStadiumId(1);
				UnlockedMaxStaNum = 1;
				break;
			case OPCODE_GAME.MsgDisconnected or OPCODE_GAME.MsgConnectShutdown:
				Disconnect();
				break;
			case OPCODE_GAME.MsgShowLwagueArrow:
				var way = notice.Get<int>("IsUp");
				(showUpArrow, showDownArrow) = (way == 1, way == 2);
				break;
		}
	}

	static void Raise(OPCODE_GAME code) => MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(code));
}
