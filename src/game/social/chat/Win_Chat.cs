using System.Collections;
using System.Globalization;
using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// The world's chat and the club's: words, emoji, challenges. May take the channel to begin with; with a club's name, id and
/// emblem behind it, it posts that the club looks for members.
/// </summary>
public sealed class Win_Chat : UIWindowBase
{
	const int Emojis = 10, LongestLine = 100, ClubsFromStadium = 3, InviteFilm = 6;
	const float SlideIn = 0.25f, Lock = 10;

	const string Rows = "UIPrefab/Window/Chat/";

	static ChatManager Chat => ChatManager.Instance;

	static bool HasClub => DataCenter.Instance.myClubDataMsg is { Club: not null, State: ClubState.FirstJoin or ClubState.HaveClub or ClubState.ToAward };

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetButton("EixtButton", null, CloseWindow);
		this.SetButton("GlobalChat", null, () => Choose(ChatType.World));
		this.SetButton("ClubChat", null, ChooseClub);
		this.SetButton("SendButton", null, Send);
		var field = Node.Get<InputField>("Massege_InputField")!;
		field.Submitted += () =>
		{
			Send();
			field.Focus();
		};
		this.SetButton("EmojiToggle", null, () => Node.Find("EmojiBox")!.Active ^= true);
		this.SetButton("Vs", null, Challenge);
		this.SetButton("AdsToGetInvite", null, WatchFilm);
		this.SetButton("GotoClub", null, FindClub);
		FillEmojis();
		if (Node.Find("Panel") is { } panel)
		{
			var rest = panel.LocalPosition;
			panel.LocalPosition = rest with { X = rest.X - panel.Rect!.Width };
			Tween.Move(panel, rest, SlideIn);
		}
		Choose(paras.Length > 0 ? paras.Get<ChatType>(0) : Chat.MainChatType);
		if (paras.Length > 1)
			Recruit(paras);
		RegisterTimer(1, ShowInvites, isLooped: true);
	}

	void FillEmojis()
	{
		var box = Node.Find("EmojiBox")!;
		box.Active = false;
		var pattern = box.Children[0];
		for (var i = 1; i <= Emojis; i++)
		{
			var (key, name) = (pattern.Copy(box), "Emoji" + i);
			key.Name = name;
			key.Active = true;
			key.Get<Image>()!.Sprite = SpritePool.Instance.GetSprite("UI/Emoji/" + name);
			key.Get<Button>()!.SetClick(() =>
			{
				Chat.SendEmoji(Chat.MainChatType, name);
				box.Active = false;
			});
		}
		pattern.Active = false;
	}

	void ChooseClub()
	{
		if (DataCenter.Instance.UnlockedMaxStaNum < ClubsFromStadium)
			TellOfClubs();
		else
			Choose(ChatType.Club);
	}

	static void TellOfClubs() => ViewManager.Instance.OpenWindow(WindowID.Win_TipBox, false, string.Format(CultureInfo.InvariantCulture, TextManager.Instance["TXT_00612"], ClubsFromStadium));

	void Choose(ChatType channel)
	{
		Chat.MainChatType = channel;
		Tab("GlobalChat", channel == ChatType.World);
		Tab("ClubChat", channel == ChatType.Club);
		var outside = channel == ChatType.Club && !HasClub;
		Node.Find("NoClubTipWindow")!.Active = outside;
		Node.Find("Bottom")!.Active = !outside;
		Fill();
		ShowInvites();
	}

	void Tab(string name, bool chosen)
	{
		Node.Get<Image>(name)!.Sprite = ResourceManager.Instance.Load<Sprite>(chosen ? "UI/kit/tab-on" : "UI/kit/tab");
		Node.Get<Button>(name)!.Label!.Colour = Styles.Colour(chosen ? "night" : "white");
	}

	// The list

	void Fill()
	{
		var list = Node.GetBelow<ScrollRectEx1>()!;
		list.FillCells([.. Chat.Messages(Chat.MainChatType).Select(Row).OfType<LayoutDesc>()]);
		WindowStartCourtine(ToEnd(list.Get<ScrollRect>()!));
	}

	static IEnumerator ToEnd(ScrollRect scroll)
	{
		scroll.NormalizedPosition = Vector2.Zero;
		yield return null;
		if (!scroll.Gone)
			scroll.NormalizedPosition = Vector2.Zero;
	}

	LayoutDesc? Row(IHaveSendTime message)
	{
		var me = DataCenter.Instance.MyId;
		return message switch
		{
			ChatMsg { ClubId: > 0 } => Make("ClubInvitation", 138),
			ChatMsg m => Line(m.UserId == me, m.MessageContent, m.ContentType),
			ClubChatMsg m => Line(m.UserId == me, m.MessageContent, m.ContentType),
			ClubChatSysMsg news when Chat.getClubSysMessage(news) is { Length: > 0 } text => Make("BoastCastItem", 66, ChatRow.Plain(text)),
			InviteFightMsg => Make("InviteFight", 204),
			_ => null,
		};

		LayoutDesc Line(bool mine, string content, ChatContentType type)
		{
			var template = mine ? "MyChatItem" : "OtherChatItem";
			if (type == ChatContentType.Emoji)
				return Make(template, ChatLine.EmojiHeight, content);
			var measure = Node.Get<Text>("Measure")!;
			measure.Value = ChatRow.Plain(content.Length > LongestLine ? content[..LongestLine] : content);
			var size = measure.NaturalSize;
			return Make(template, ChatLine.Frame + size.Y, measure.Value, size);
		}

		LayoutDesc Make(string template, float height, string text = "", Vector2 size = default) => new()
		{
			Prefab = Template(template),
			Ids = [0],
			ConstraintCount = 1,
			CellSize = new(Node.Find("ChatList")!.Rect!.Width, height),
			paras = [message, text, size],
		};

		static Node Template(string name) => ResourceManager.Instance.Load<Node>(Rows + name)!;
	}

	// What the player says

	void Send()
	{
		var field = Node.Get<InputField>("Massege_InputField")!;
		if (field.Value.Length == 0)
			return;
		Chat.Send(Chat.MainChatType, field.Value);
		field.Value = "";
	}

	void Recruit(object?[] paras)
	{
		var me = DataCenter.Instance.MyPlayerMsg?.BasicData ?? new();
		Game.Instance.SendExternalMsg(new ChatMsg
		{
			MessageContent = string.Format(CultureInfo.InvariantCulture, TextManager.Instance["TXT_00429"], paras.GetText(1)),
			Name = me.Nickname,
			HeadIcon = me.HeadIcon,
			UserId = me.Id,
			Nation = me.Nation,
			SendTime = TimeHelper.utcNow,
			ClubName = paras.GetText(1),
			ClubId = paras.Get<uint>(2),
			ClubIcon = paras.GetText(3),
			ClubIconBg = paras.GetText(4),
			NationIcon = paras.GetText(5),
			ClubIconColor = paras.GetText(6),
			ClubIconBgColor = paras.GetText(7),
			Appearances = HeadSculpture.Instance?.GetMyAppearanceData(),
		});
	}

	// Challenges

	void Challenge() => ViewManager.Instance.OpenWindow(WindowID.Win_InviteFightSetting, false, Chat.MainChatType, (Action)(() =>
	{
		if (Chat.inviteFightInfo is not { RemainTimes: > 1 } || Node.Gone)
			return;
		var key = Node.Get<Button>("Vs")!;
		key.Interactable = false;
		RegisterTimer(Lock, () => key.Interactable = true);
	}));

	/// <summary>In the world they are counted: without one left, a film brings another, or time does.</summary>
	void ShowInvites()
	{
		var info = Chat.inviteFightInfo;
		var free = Chat.MainChatType == ChatType.Club || info is not { RemainTimes: <= 0 };
		Node.Find("Vs")!.Active = free;
		Node.Find("AdsToGetInvite")!.Active = !free && info!.AdsRemainTime > 0;
		Node.Find("FightRemainTimes")!.Active = free && Chat.MainChatType == ChatType.World && info != null;
		this.SetText("RemainTime", (info?.RemainTimes ?? 0).ToString(CultureInfo.InvariantCulture));
		this.SetText("InviteFightResetTimerText", TimeHelper.GetRemainTime((long)Chat.timeToRefresh), !free);
	}

	static void WatchFilm()
	{
		EventLog.LogEvent("rewarded_click", "position", "Chat");
		AdsManager.Instance.WatchVideo(static () =>
		{
			Game.Instance.SendExternalMsg(new AdsAddInviteFightTime { AddTimes = 1 });
			ViewManager.Instance.OpenCircleLoadingWindow();
		}, null, null, AdsManager.Instance.GetAdCodeIdByIndex(InviteFilm), 10000);
	}

	static void FindClub()
	{
		if (DataCenter.Instance.UnlockedMaxStaNum < ClubsFromStadium)
			TellOfClubs();
		else if (!HasClub)
			Game.Instance.SendExternalMsg(new NextCanJoinClubsMsg { OffsetIndex = 0, Count = 3 });
	}

	public override void ReciveMessage(IMessage message)
	{
		switch (message)
		{
			case ChatMsg or InitChatMsg when Chat.MainChatType == ChatType.World:
			case ClubChatMsg or ClubChatSysMsg or ClubChatInitMsg when Chat.MainChatType == ChatType.Club:
				Fill();
				break;
			case InviteFightMsg invite when invite.IsClubFight == (Chat.MainChatType == ChatType.Club):
				Fill();
				break;
			case PlayerInviteFightInfo or ResetPlayerInviteFightInfo:
				ShowInvites();
				break;
			case AdsAddInviteFightTime:
				ViewManager.Instance.CloseCircleLoadingWindow();
				ShowInvites();
				break;
			case PlayerDetailedInfoMsg when !ViewManager.Instance.IsWindowOpen(WindowID.Win_ClubMemberInfo):
				ViewManager.Instance.OpenWindow(WindowID.Win_ClubMemberInfo, false, message, true);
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
