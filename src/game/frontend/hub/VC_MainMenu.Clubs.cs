using Base;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

// The key to the clubs: to the player's own one, or to a list of others.
partial class VC_MainMenu
{
	/// <summary>The next list of clubs answers the key; others may have asked for it too.</summary>
	bool isOnclickCLub;

	static bool ClubsAreOpen => DataCenter.Instance.UnlockedMaxStaNum >= ClubHelper.FromStadium;

	void RefreshClubButton()
	{
		if (Node.Find("ClubButton") is { } button)
			(button.Parent is { Name: "ClubGroup" } group ? group : button).Active = ClubsAreOpen;
		OnClick("ClubButton", OnClubButtonClick);
		ShowClubNews();
	}

	void ShowClubNews()
	{
		var news = DataCenter.Instance.HasClubNews;
		Show("ClubNotificationTip", news);
		Show("ClubFirstTipImage", !news && Archive.GetFirstOpenClub());
	}

	public void OnClubButtonClick()
	{
		Archive.SetFirstOpenClub();
		Show("ClubFirstTipImage", false);
		if (DataCenter.Instance.myClubDataMsg == null)
			Log.Error("There is no myClubDataMsg ");
		else if (DataCenter.Instance.IsInClub)
			Go(ViewID.ClubView);
		else
		{
			isOnclickCLub = true;
			ClubHelper.FindClubs();
		}
	}

	void HearClubs(IMessage message)
	{
		switch (message.OpCode())
		{
			case OPCODE_GAME.OpNextCanJoinClubs when isOnclickCLub:
				ClubHelper.ShowClubs();
				break;
			case OPCODE_GAME.MsgHavaNewMember:
				Show("ClubNotificationTip", true);
				break;
			case OPCODE_GAME.MsgShowRedTip or OPCODE_GAME.MsgMyClub or OPCODE_GAME.OpJoinClubRequest or OPCODE_GAME.OpChangeClubName or OPCODE_GAME.OpChangeClubBaseSet:
				ShowClubNews();
				break;
			// He has left it himself; the hub was quicker than the server.
			case OPCODE_GAME.MsgMemberExit when !DataCenter.Instance.IsInClub:
				ShowClubNews();
				ShowChatLine();
				break;
			case OPCODE_GAME.MsgExitClubView or OPCODE_GAME.MsgDissolveClub when IsCurrent:
				ShowClubNews();
				ShowChatLine();
				Tell(TellClubFarewell);
				break;
			case OPCODE_GAME.OpClubMatchSettled:
				Tell(TellClubResult);
				break;
		}
	}

	static void TellClubResult()
	{
		if (DataCenter.Instance.TakeClubResult() is { } result)
			ViewManager.Instance.OpenWindow(WindowID.Win_ClubResultView, false, result);
	}

	/// <summary>The player has lost his club, perhaps while he was in a match.</summary>
	static void TellClubFarewell()
	{
		if (DataCenter.Instance.TakeClubFarewell() is { } reason)
			ClubHelper.Hint(reason);
	}
}
