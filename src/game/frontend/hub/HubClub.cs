using Base;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The club button of the hub, which opens the player's club or a list of clubs to join.</summary>
public sealed class HubClub : HubPart
{
	/// <summary>
	/// Whether the player has pressed the club button, so that the hub shows the list of clubs when the server sends it. The hub ignores
	/// lists that other views have requested.
	/// </summary>
	bool isClubClicked;

	internal static bool IsOpen => DataCenter.Instance.UnlockedMaxStaNum >= ClubHelper.RequiredStadium;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		Get<Button>()?.SetClick(OnClubButtonClick);
		RefreshClubButton();
	}

	public override void ReciveMessage(IMessage message)
	{
		switch (message.OpCode())
		{
			case OPCODE_GAME.OpLoadstadiums: RefreshClubButton(); break;
			case OPCODE_GAME.OpNextCanJoinClubs when isClubClicked: ClubHelper.ShowClubs(); break;
			case OPCODE_GAME.MsgHavaNewMember or OPCODE_GAME.MsgShowRedTip or OPCODE_GAME.MsgMyClub or OPCODE_GAME.OpJoinClubRequest
				or OPCODE_GAME.OpChangeClubName or OPCODE_GAME.OpChangeClubBaseSet or OPCODE_GAME.OpChangeClubJobPos:
			case OPCODE_GAME.MsgMemberExit when !DataCenter.Instance.Login.IsInClub:
			case OPCODE_GAME.MsgExitClubView or OPCODE_GAME.MsgDissolveClub when IsCurrent:
				ShowClubNews();
				break;
		}
	}

	void RefreshClubButton()
	{
		Node.Active = IsOpen;
		ShowClubNews();
	}

	void ShowClubNews()
	{
		var hasNews = DataCenter.Instance.Login.HasClubNews;
		this.SetShown("ClubNotificationTip", hasNews);
		this.SetShown("ClubFirstTipImage", !hasNews && Archive.GetFirstOpenClub());
	}

	public void OnClubButtonClick()
	{
		Archive.SetFirstOpenClub();
		this.SetShown("ClubFirstTipImage", false);
		if (DataCenter.Instance.Login.myClubDataMsg == null)
			Log.Error("There is no myClubDataMsg ");
		else if (DataCenter.Instance.Login.IsInClub)
			ViewManager.Instance.SwitchView(ViewID.ClubView);
		else
		{
			isClubClicked = true;
			ClubHelper.FindClubs();
		}
	}
}
