/*
 * Routes each message passed to ReciveMessage first to Login and then, by its type, to the code
 * that updates match, invitation or profile data. Types without a case here change nothing beyond
 * what Login does with them. Raise goes the other way and dispatches a client notice.
 */
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

// Updates the local player's data when the server sends a message.
partial class DataCenter
{
	public void ReciveMessage(IMessage message)
	{
		Login.HandleMessage(message);
		switch (message)
		{
			case ClientInnerMsg notice:
				HandleNotice(notice);
				break;

			case StartGameMsg or YouWinMsg or YouLoseMsg:
				if (Game.Instance.IsInviteFight)
					Archive.SetHasPlayedFriendly();
				ResetMatchState();
				break;
			case ChallengeMsg invitation:
				(InviterName, IsInviterSearching) = (invitation.Room, invitation.ChallengeType == ChallengeType.ChallengeNormal);
				break;
			// The when clause guards only the second label, so this message clears the invitation
			// unconditionally. With InviterName "A", an offline notice whose Reason is "B" changes
			// nothing.
			case CancelChallengeMsg:
			// Keep the current match invitation if a different player has cancelled theirs.
			case ChallengeCanceledMsg { IsOppOffline: true } cancelled when cancelled.Reason.Length == 0 || cancelled.Reason == InviterName:
				InviterName = "";
				break;
			case RoundFinishedMsg:
				ApplyRoundTiredness();
				break;
			case LoadStadiumsMsg stadiums:
				UpdateStadiums(stadiums);
				break;

			case LoadProfileMsg profile:
				UpdateMyProfile(profile);
				break;
			case PushPlayerDataMsg { Data: not null } push:
				ApplyPush(push);
				break;
			case ChangePlayerDataMSg change:
				ApplyChange(change);
				break;
		}
	}

	void HandleNotice(ClientInnerMsg notice)
	{
		// Login has already handled this notice when Disconnect replaces the Login object.
		if (notice.Opcode == OPCODE_GAME.MsgConnectShutdown)
			Disconnect();
	}

	internal static void Raise(OPCODE_GAME code) => MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(code));
}
