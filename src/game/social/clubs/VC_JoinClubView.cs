using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// The list of clubs that the player can join. Request the first page of clubs from the server before you open this list.
/// </summary>
public sealed class VC_JoinClubView : ViewComponetBase
{
	/// <summary>The next page to request from the server's list of clubs, starting at 0.</summary>
	int nextPage;

	VC_ClubItem[] cards = [];

	static DataCenter Data => DataCenter.Instance;

	static IReadOnlyList<ClubRecord> Clubs => Data.Login.nextCanJoinClubsMsg?.Clubs ?? [];

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		TabPageController.Init(Node, ClubHelper.TabsTemplate).SetCaption(TextManager.Instance[Texts.FindClub]);
		cards = [.. Node.AllBelow<VC_ClubItem>()];
		this.SetButton("RefreshButton", null, Refresh);
		this.SetButton("CreateClubButton", null, static () => ViewManager.Instance.OpenWindow(WindowID.Win_CreatClubView));
		this.SetText("DiamondNeededText", (Data.Login.clubConfigMsg?.CreateClubCost ?? 0).ToString(CultureInfo.InvariantCulture));
		this.SetShown("FirstJoin", Data.Login.myClubDataMsg?.State == ClubState.NeverBefore);
		this.SetText("FirstJoinValue", GetValueHelper.Instance.GetValue(Data.Login.clubConfigMsg?.FirstJoinClubCoinAward ?? 0));
		Show();
		if (Archive.GetGuidLevel() != GuidLevel.ClubGuid)
			return;
		Archive.SetGuidLevel(GuidLevel.Over);
		Tutorial.Say(Texts.JoinOrFoundClub, null);
	}

	void Refresh()
	{
		Game.Instance.SendExternalMsg(
			new NextCanJoinClubsMsg { OffsetIndex = nextPage * ClubHelper.PageSize, Count = ClubHelper.PageSize });
		nextPage++;
	}

	void Show()
	{
		// If this page of clubs isn't full, it's the last one, so continue with the first page.
		nextPage = Clubs.Count < ClubHelper.PageSize ? 0 : Math.Max(1, nextPage);
		var firstOpenClub = Clubs.FirstOrDefault(static c => c.JoinSwitch == JoinSwitch.JoinOn && !Data.Login.clubId.Contains(c.ClubId));
		for (var i = 0; i < cards.Length; i++)
		{
			cards[i].Node.Active = i < Clubs.Count;
			if (i < Clubs.Count)
				cards[i].SetClubInfo(Clubs[i], highlighted: Clubs[i] == firstOpenClub);
		}
		this.SetShown("NoClubs", Clubs.Count == 0);
	}

	public override void ReciveMessage(IMessage message)
	{
		switch (message)
		{
			case NextCanJoinClubsMsg { Clubs.Count: 0 } when nextPage > 1:
				nextPage = 0;
				Refresh();
				break;
			case NextCanJoinClubsMsg:
				Show();
				break;
			case ClubSimpleMsg simple:
				cards.FirstOrDefault(c => c.ClubId == simple.ClubId)?.ShowFans();
				break;
			case JoinClubMsg answer when JoinClubButtons.IsOwnResponse(answer):
				JoinClubButtons.HandleAnswer(answer);
				Show();
				break;
			case ClientInnerMsg { Opcode: OPCODE_GAME.MsgMyClub }:
				ClubHelper.OpenOwnClub();
				break;
		}
	}
}
