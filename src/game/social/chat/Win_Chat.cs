/*
 * Switches one chat board between the world and club channels. Opening the window, clicking a tab
 * and changes to the player's club all end in Choose, which stores the channel in ChatManager and
 * updates the tabs, the tip for players without a club and the board. Server replies arrive in
 * ReciveMessage, which opens the matching page or window. Closing the window tells the rest of the
 * game through a MsgCloseChat message.
 */
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The window with the world chat and the club chat.</summary>
public sealed class Win_Chat : UIWindowBase
{
	const float SlideInTime = 0.25f;

	static ChatManager Chat => ChatManager.Instance;

	ChatBoard Board => Node.GetBelow<ChatBoard>()!;

	public static void Open(ChatType channel) => ViewManager.Instance.OpenWindow(WindowID.Win_Chat, [channel]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetButton("EixtButton", null, CloseWindow);
		this.SetButton("GlobalChat", null, () => Choose(ChatType.World));
		this.SetButton("ClubChat", null, ChooseClub);
		this.SetButton("GotoClub", null, FindClub);
		if (Node.FindChildRecursive("Panel") is { } panel)
		{
			var endPosition = panel.LocalPosition;
			// Starts one panel width to the left of the final position: with a width of 600 and a
			// final X of 0, the panel slides from -600 to 0.
			panel.LocalPosition = endPosition with { X = endPosition.X - panel.Rect!.Width };
			Tween.Move(panel, endPosition, SlideInTime);
		}
		// Without a parameter, the window returns to the channel that Choose stored last.
		Choose(paras.Length > 0 ? paras.Get<ChatType>(0) : Chat.MainChatType);
	}

	void ChooseClub()
	{
		// Players below the required stadium get a hint and stay on their current channel.
		if (DataCenter.Instance.UnlockedMaxStaNum < ClubHelper.RequiredStadium)
			ClubHelper.ShowUnlockHint();
		else
			Choose(ChatType.Club);
	}

	void Choose(ChatType channel)
	{
		Chat.MainChatType = channel;
		HighlightTab("GlobalChat", channel == ChatType.World);
		HighlightTab("ClubChat", channel == ChatType.Club);
		// Only the club channel needs a membership. Without one, the tip appears and the board
		// doesn't let the player write.
		var hasNoClub = channel == ChatType.Club && !DataCenter.Instance.Login.IsInClub;
		Node.FindChildRecursive("NoClubTipWindow")!.Active = hasNoClub;
		Board.Show(channel, canWrite: !hasNoClub);
	}

	void HighlightTab(string name, bool selected)
	{
		Node.Get<Image>(name)!.Sprite = ResourceManager.Instance.Load<Sprite>(selected ? "UI/kit/tab-on" : "UI/kit/tab");
		Node.Get<Button>(name)!.Label!.Colour = Styles.Colour(selected ? "night" : "white");
	}

	/// <summary>Posts an advert in the world chat to find new members for a club, and opens the chat.</summary>
	public static void ChatViewForClubRecruit(ClubRecord club)
	{
		Open(ChatType.World);
		var me = DataCenter.Instance.MyPlayerMsg?.BasicData ?? new();
		// The content is in the sender's language, but ClubAdvertRow builds its own text from
		// ClubName. The emblem needs Flag1 as the symbol and Flag2 as the background.
		Game.Instance.SendExternalMsg(new ChatMsg
		{
			MessageContent = TextManager.Instance.Fill(Texts.ClubLooksForMembers, club.ClubName),
			Name = me.Nickname,
			HeadIcon = me.HeadIcon,
			UserId = me.Id,
			Nation = me.Nation,
			SendTime = TimeHelper.utcNow,
			ClubName = club.ClubName,
			ClubId = club.ClubId,
			ClubIcon = club.Flag1,
			ClubIconBg = club.Flag2,
			NationIcon = club.Nation,
			ClubIconColor = club.Flag1Color,
			ClubIconBgColor = club.Flag2Color,
			Appearances = HeadSculpture.Instance?.GetMyAppearanceData(),
		});
	}

	static void FindClub()
	{
		if (DataCenter.Instance.UnlockedMaxStaNum < ClubHelper.RequiredStadium)
			ClubHelper.ShowUnlockHint();
		else if (!DataCenter.Instance.Login.IsInClub)
			ClubHelper.FindClubs();
	}

	public override void ReciveMessage(IMessage message)
	{
		switch (message)
		{
			// This is the reply to the request that ClubHelper.FindClubs sends.
			case NextCanJoinClubsMsg when ViewManager.Instance.CurrentViewID != ViewID.JoinClubView:
				ClubHelper.ShowClubs();
				break;
			// Membership may have changed, so Choose must check it again. The world channel can
			// skip this, because switching to the club tab repeats the check.
			case ClientInnerMsg { Opcode: OPCODE_GAME.MsgMyClub or OPCODE_GAME.MsgExitClubView or OPCODE_GAME.MsgDissolveClub }
				when Board.Channel == ChatType.Club:
				Choose(ChatType.Club);
				break;
			// If another window is on top, the reply isn't meant for the chat.
			case PlayerDetailedInfoMsg player when ViewManager.Instance.GetTopWindow() == this:
				Win_ClubMemberInfo.Open(player, true);
				break;
		}
	}

	public override void OnClose()
	{
		base.OnClose();
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgCloseChat));
		HeadSculpture.Instance?.CheckUnloadTexture();
	}
}
