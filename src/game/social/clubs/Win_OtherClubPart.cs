/*
 * Shows the header and members of the club passed to Open, with a join button if joining is
 * possible. OnOpen records whether the player already had a club, and this snapshot decides both
 * whether the button can appear and whether news of their own club opens its page. Answers to join
 * requests arrive in ReciveMessage, which evaluates the button again.
 */
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The page of a club to which the player doesn't belong.</summary>
public sealed class Win_OtherClubPart : UIWindowBase
{
	OtherClubDataMsg? club;
	bool hadClub;

	static DataCenter Data => DataCenter.Instance;

	public static void Open(OtherClubDataMsg club) => ViewManager.Instance.OpenWindow(WindowID.Win_OtherClubPart, [club]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		hadClub = Data.Login.IsInClub;
		club = paras.Get<OtherClubDataMsg>(0);
		this.SetButton("CloseButton", null, CloseWindow);
		ShowJoinButton();
		if (club?.Club is not { } record)
			return;
		Node.GetBelow<VC_ClubInfoHeader>()!.SetClubInfo(record, club.Members);
		MemberList.Fill(Node.GetBelow<ScrollRectEx1>()!, club, club.Members.Count, showsAdvertButton: false);
	}

	void ShowJoinButton()
	{
		var joinButtons = Node.GetBelow<JoinClubButtons>()!;
		// With a limit of 50, the button shows at 49 members but not at 50. If no limit has been
		// configured, the club's size never hides it.
		joinButtons.Node.Active = club?.Club is { JoinSwitch: not JoinSwitch.JoinOff } && !hadClub
			&& ViewManager.Instance.CurrentViewID != ViewID.ClubView
			&& club.Members.Count < (Data.Login.clubConfigMsg?.MaxClubMemberCount ?? int.MaxValue);
		if (joinButtons.Node.Active)
			joinButtons.Show(club!.Club, onClick: () =>
			{
				if ((Data.MyPlayerMsg?.BasicData?.Fans ?? 0) < club.Club.JoinCondition)
					MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgJoinClubFiled));
			});
	}

	public override void ReciveMessage(IMessage message)
	{
		switch (message)
		{
			case JoinClubMsg answer when JoinClubButtons.IsOwnResponse(answer):
				JoinClubButtons.HandleAnswer(answer);
				ShowJoinButton();
				break;
			case ClientInnerMsg { Opcode: OPCODE_GAME.MsgMyClub } when !hadClub:
				ClubHelper.OpenOwnClub();
				break;
			// Ignore player details while another window is on top, so that they don't open over
			// it from here.
			case PlayerDetailedInfoMsg player when ViewManager.Instance.GetTopWindow() == this:
				Win_ClubMemberInfo.Open(player, true);
				break;
		}
	}

	public override void OnClose()
	{
		base.OnClose();
		HeadSculpture.Instance?.ClearCache();
	}
}
