using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The tab with the members of the player's club.</summary>
public sealed class Win_MyClubPart1 : ViewComponetBase
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		LoadMessage();
	}

	void LoadMessage()
	{
		if (DataCenter.Instance.Login.myClubDataMsg is { Club: not null } club)
			MemberList.Fill(Node.GetBelow<ScrollRectEx1>()!, club, club.Members.Count, VC_ClubThirdItem1.IsAllowed);
	}

	public override void ReciveMessage(IMessage message)
	{
		// Update the list of members when the club's settings change. If the president closes the club to new members, the button that
		// advertises the club must disappear from the list.
		if (message is ClientInnerMsg { Opcode: OPCODE_GAME.MsgMyClub } or ClubChangeBaseSetMsg)
			LoadMessage();
	}
}
