using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

// What each message does to the player's state. Every notice raised here has reached everyone before the next line runs.
partial class DataCenter
{
	public void ReciveMessage(IMessage message)
	{
		Login.Hear(message);
		switch (message)
		{
			case ClientInnerMsg notice:
				Hear(notice);
				break;

			case StartGameMsg or YouWinMsg or YouLoseMsg:
				Rest();
				break;
			case ChallengeMsg call:
				(AwaitedBy, IsAnybodyAwaited) = (call.Room, call.ChallengeType == ChallengeType.ChallengeNormal);
				break;
			case CancelChallengeMsg:
			// Somebody else may wait for him still.
			case ChallengeCanceledMsg { IsOppOffline: true } gone when gone.Reason.Length == 0 || gone.Reason == AwaitedBy:
				AwaitedBy = "";
				break;
			case RoundFinishedMsg:
				Tire();
				break;
			case LoadStadiumsMsg stadiums:
				TakeStadiums(stadiums);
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
		}
	}

	void Hear(ClientInnerMsg notice)
	{
		if (notice.Opcode == OPCODE_GAME.MsgConnectShutdown)
			Disconnect();
	}

	internal static void Raise(OPCODE_GAME code) => MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(code));
}
