/*
 * Runs the page of the player's own club: a header, a row of tabs and the time left in the club
 * competition. OnOpen picks the tabs by the player's role, shows the data already held and asks
 * the server for newer data. SwitchTab shows one part at a time and records it in currShowPart,
 * which the message handling consults. ReciveMessage redraws the page, reloads it after a change
 * of role, or leads the player to the list of other clubs once they have no club.
 */
using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The page of the player's own club.</summary>
public sealed class Win_ClubContainer : ViewComponetBase
{
	/// <summary>How long a player can read why they were removed from the club before the list of other clubs opens, in seconds.</summary>
	const float ClubListDelay = 2;

	/// <summary>
	/// The parts that have a tab. SwitchTab hides only the parts in this list.
	/// </summary>
	readonly List<Node> tagContent = [];
	TabPageController tabs = null!;
	Node? currShowPart, applicantsDot;
	/// <summary>
	/// The role that the tabs were built for. When the current role differs from it, ReciveMessage
	/// reloads the view, because the tabs are not changed in place.
	/// </summary>
	ClubJobPos initialRole;

	/// <summary>The message that explains why the player is no longer in the club.</summary>
	string? leaveReason;

	static DataCenter Data => DataCenter.Instance;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		initialRole = Data.Login.myPlayerProperty;
		tabs = TabPageController.Init(Node, ClubHelper.TabsTemplate);
		tabs.SetCaption(TextManager.Instance[Texts.Club]);
		ReadOnlySpan<string> parts = ["Win_MyClubPart", "Win_ClubChat", "Win_PresidentSetPart", "Win_OtherMemberSetPart", "Win_ApplyPart"];
		// Hides all five parts, including the settings part that gets no tab for this role.
		// SwitchTab would never hide that one.
		foreach (var part in parts)
			Node.FindChildRecursive(part)!.Active = false;
		AddTab("Win_MyClubPart", "UI/Club/tab_block_member", Texts.ClubMembers);
		AddTab("Win_ClubChat", "UI/Club/tab_block_chat", Texts.ClubChatTab);
		if (initialRole == ClubJobPos.Cdr)
		{
			AddTab("Win_PresidentSetPart", "UI/Club/tab_block_Administration", Texts.ManageClub);
			applicantsDot = AddTab("Win_ApplyPart", "UI/Club/tab_block_Apply", Texts.ClubRequestsTab);
			Game.Instance.SendExternalMsg(new AllJoinClubRequestsMsg());
		}
		else
			AddTab("Win_OtherMemberSetPart", "UI/Club/tab_block_Administration", Texts.ManageClub);
		this.SetButton("ClubMatchButton", null, static () => ViewManager.Instance.OpenWindow(WindowID.Win_ClubRank));
		tabs.TaptabButton(0);
		ShowClub();
		RegisterTimer(1, ShowTime, isLooped: true);
		Data.Login.MarkClubSeen();
		Game.Instance.SendExternalMsg(new MyClubDataMsg { Version = Data.Login.myClubDataMsg?.Version ?? 0 });
		if (Data.Login.TakeClubGreeting())
			Win_CreatClubSuccess.Open(initialRole == ClubJobPos.Cdr);
	}

	/// <summary>Adds a tab.</summary>
	/// <returns>The tab's notification dot</returns>
	Node AddTab(string part, string picture, string captionId)
	{
		var content = Node.FindChildRecursive(part)!;
		tagContent.Add(content);
		return tabs.AddTabButton(picture, TextManager.Instance[captionId], () => SwitchTab(content)).redDot!;
	}

	void SwitchTab(Node content)
	{
		foreach (var part in tagContent)
			part.Active = part == content;
		// Applies the president's settings on leaving their tab. This has to run before
		// currShowPart is overwritten below.
		if (currShowPart?.Get<Win_PresidentSetPart>() is { } settings)
			settings.ApplyChange();
		content.Get<Win_ClubChat>()?.Show();
		currShowPart = content;
		// Opening the applications counts as seeing them, so they are marked before ShowDot reads
		// the flag.
		if (content.Name == "Win_ApplyPart")
			Data.Login.MarkApplicantsSeen();
		ShowDot();
	}

	void ShowDot()
	{
		// Only the president's page has this dot; for other roles it stays null.
		if (applicantsDot != null)
			applicantsDot.Active = Data.Login.isShowApplyRedTip;
	}

	void ShowClub()
	{
		if (Data.Login.myClubDataMsg is not { Club: { } club } mine)
			return;
		Node.GetBelow<VC_ClubInfoHeader>()!.SetClubInfo(club, mine.Members);
		currShowPart?.Get<Win_PresidentSetPart>()?.ShowCard();
		// Place 0 means that the club has no group, so a text replaces the number.
		var place = ClubMatch.Place;
		this.SetText("GroupPlace", place == 0 ? TextManager.Instance[Texts.NoClubMatchGroup] : place.ToString(CultureInfo.InvariantCulture));
		ShowTime();
	}

	void ShowTime() => this.SetText("RemainTimeText", ClubMatch.TimeLeftText);

	public override void ReciveMessage(IMessage message)
	{
		switch (message)
		{
			// Must stand before the general MsgMyClub case, which would only redraw the page and
			// keep the tabs of the old role.
			case ClientInnerMsg { Opcode: OPCODE_GAME.MsgMyClub } when Data.Login.IsInClub && Data.Login.myPlayerProperty != initialRole:
				ViewManager.Instance.SwitchView(ViewID.ClubView);
				break;
			case ClientInnerMsg { Opcode: OPCODE_GAME.MsgMyClub } or ClubMatchGroupMsg or ClubChangeNameMsg
				or ClubChangeBaseSetMsg or GainClubMatchFansMsg:
				ShowClub();
				break;
			// While the player is still in the club, the change concerns another member, so the
			// club's data is requested again. If the player is no longer in it, MsgMemberExit goes
			// on to a later case.
			case ClientInnerMsg { Opcode: OPCODE_GAME.MsgHavaNewMember or OPCODE_GAME.MsgMemberExit } when Data.Login.IsInClub:
				Game.Instance.SendExternalMsg(new MyClubDataMsg());
				break;
			// With a reason, the player gets 2 seconds to read it before the list of clubs is
			// requested. Without one, MsgDissolveClub falls through to the next case, which
			// requests the list at once if the player has no club.
			case ClientInnerMsg { Opcode: OPCODE_GAME.MsgExitClubView or OPCODE_GAME.MsgDissolveClub }
				when Data.Login.TakeClubLeaveReason() is { } reason:
				ClubHelper.Hint(leaveReason = reason);
				RegisterTimer(ClubListDelay, ClubHelper.FindClubs);
				break;
			// Show the list of clubs that the player can join, because the player has just left their club.
			case ClientInnerMsg { Opcode: OPCODE_GAME.MsgMemberExit or OPCODE_GAME.MsgDissolveClub } when !Data.Login.IsInClub:
				ClubHelper.FindClubs();
				break;
			case ClubChangeJobPos answer when Data.Login.IsRefusal(answer):
				ClubHelper.Hint("TXT_Club_NoLeader");
				break;
			case NextCanJoinClubsMsg when !Data.Login.IsInClub:
				// Has to be read before ShowClubs, which closes the hint.
				var wasHintOpen = leaveReason != null && ViewManager.Instance.IsWindowOpen(WindowID.Win_Hint);
				ClubHelper.ShowClubs();
				// Show the message about the player's removal from the club again, because opening the list of clubs has closed it.
				if (wasHintOpen)
					ClubHelper.Hint(leaveReason!);
				break;
			case AllJoinClubRequestsMsg or JoinClubRequestMsg:
				// Applications that arrive while their tab is open count as seen at once.
				if (currShowPart?.Name == "Win_ApplyPart")
					Data.Login.MarkApplicantsSeen();
				ShowDot();
				break;
			// An open window handles this message itself.
			case PlayerDetailedInfoMsg player when ViewManager.Instance.windowsCount == 0:
				Win_ClubMemberInfo.Open(player, currShowPart?.Name != "Win_MyClubPart");
				break;
		}
	}

	public override void OnClose()
	{
		base.OnClose();
		Data.Login.MarkClubSeen();
		HeadSculpture.Instance?.CheckUnloadTexture();
		AdsManager.Instance.CheckShowInterstitialAdsInView("closeClub", InterstitialAdsViewType.Club);
	}
}
