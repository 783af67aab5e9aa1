using System.Collections;
using System.Globalization;
using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows a chat channel, in which the player can write, send emojis and challenge other players.</summary>
public sealed class ChatBoard : ViewComponetBase
{
	const int EmojiCount = 10, MaxLength = 100;
	const float ChallengeCooldown = 10, ConfirmationTimeout = 1.5f;

	/// <summary>
	/// How much free space the chat needs above its messages to show the hint about challenging friends, in canvas units.
	/// </summary>
	const float InvitationHeight = 500;

	const string RowFolder = "UIPrefab/Window/Chat/";

	float emptyHeight;

	/// <summary>Whether the player must wait before they can challenge others in the world chat again.</summary>
	bool isOnCooldown;

	/// <summary>
	/// The chat message that the player has just sent, kept until the server confirms it. If the server doesn't, the message returns to the
	/// input field.
	/// </summary>
	string unconfirmed = "";

	/// <summary>Whether the button that plays a video for more challenges is visible.</summary>
	bool isVideoOffered;

	static ChatManager Chat => ChatManager.Instance;

	public ChatType Channel { get; private set; } = ChatType.World;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetButton("SendButton", null, Send);
		var field = Node.Get<InputField>("Massege_InputField")!;
		field.Submitted += () =>
		{
			Send();
			field.Focus();
		};
		this.SetButton("EmojiToggle", null, () => Node.FindChildRecursive("EmojiBox")!.Active ^= true);
		this.SetButton("Vs", null, Challenge);
		this.SetButton("AdsToGetInvite", null, WatchVideo);
		FillEmojis();
		RegisterTimer(1, ShowInvites, isLooped: true);
	}

	/// <summary>Whether this is the world chat of a local server, where the player is the only person.</summary>
	bool IsAlone => Channel == ChatType.World && GameProgram.Options.HasLocalServer;

	/// <summary>Shows the messages of a chat channel.</summary>
	public void Show(ChatType channel, bool canWrite = true)
	{
		(Channel, unconfirmed) = (channel, "");
		this.SetText("InvitationText", TextManager.Instance[IsAlone ? "TXT_Chat_Alone" : Texts.ChallengeFriendsTip]);
		Node.FindChildRecursive("Bottom")!.Active = canWrite;
		Fill();
		ShowInvites();
	}

	void FillEmojis()
	{
		var box = Node.FindChildRecursive("EmojiBox")!;
		box.Active = false;
		var template = box.Children[0];
		for (var i = 1; i <= EmojiCount; i++)
		{
			var (button, name) = (template.Copy(box), "Emoji" + i);
			button.Name = name;
			button.Active = true;
			button.Get<Image>()!.Sprite = SpritePool.Instance.GetSprite("UI/Emoji/" + name);
			button.Get<Button>()!.SetClick(() =>
			{
				Chat.SendEmoji(Channel, name);
				box.Active = false;
			});
		}
		template.Active = false;
	}

	// The list of messages

	void Fill()
	{
		var list = Node.GetBelow<ScrollRectEx1>()!;
		LayoutDesc[] rows = [.. Chat.GetAllMsg(Channel).Select(Row).OfType<LayoutDesc>()];
		list.FillCells(rows);
		var freeHeight = AlignToBottom(list);
		Node.FindChildRecursive("Empty")!.Active = rows.Length == 0 && !IsAlone && Node.FindChildRecursive("Bottom")!.Active;
		Node.FindChildRecursive("Invitation")!.Active = freeHeight >= InvitationHeight;
		ViewStartCourtine(ScrollToEnd(list.Get<ScrollRect>()!));
	}

	/// <summary>
	/// Aligns the chat messages with the bottom of the chat if they don't fill it. Returns the height of the free space above them.
	/// </summary>
	float AlignToBottom(ScrollRectEx1 list)
	{
		var (rect, contentHeight) = (list.Node.Rect!, list.Get<ScrollRect>()!.Content!.Rect!.Height);
		var freeHeight = Math.Max(0, rect.Height + emptyHeight - contentHeight);
		rect.SizeDelta -= new Vector2(0, freeHeight - emptyHeight);
		rect.AnchoredPosition -= new Vector2(0, (freeHeight - emptyHeight) / 2);
		return emptyHeight = freeHeight;
	}

	static IEnumerator ScrollToEnd(ScrollRect scroll)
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
			ClubChatSysMsg news when Chat.getClubSysMessage(news) is { Length: > 0 } text => Make("BoastCastItem", 66, ChatRow.EscapeMarkup(text)),
			InviteFightMsg => Make("InviteFight", 204),
			_ => null,
		};

		LayoutDesc Line(bool isOwn, string content, ChatContentType type)
		{
			var template = isOwn ? "MyChatItem" : "OtherChatItem";
			if (type == ChatContentType.Emoji)
				return Make(template, ChatLine.EmojiHeight, content);
			var measure = Node.Get<Text>("Measure")!;
			measure.Value = ChatRow.EscapeMarkup(content.Length > MaxLength ? content[..MaxLength] : content);
			var size = measure.NaturalSize;
			return Make(template, ChatLine.Padding + size.Y, measure.Value, size);
		}

		LayoutDesc Make(string template, float height, string text = "", Vector2 size = default) => new()
		{
			Prefab = Template(template),
			Ids = [0],
			ConstraintCount = 1,
			CellSize = new(Node.FindChildRecursive("ChatList")!.Rect!.Width, height),
			paras = [message, text, size],
		};

		static Node Template(string name) => ResourceManager.Instance.Load<Node>(RowFolder + name)!;
	}

	void Send()
	{
		var field = Node.Get<InputField>("Massege_InputField")!;
		if (field.Value.Length == 0)
			return;
		var text = unconfirmed = field.Value;
		Chat.Send(Channel, text);
		field.Value = "";
		RegisterTimer(ConfirmationTimeout, () =>
		{
			if (unconfirmed == text && field.Value.Length == 0)
				field.Value = text;
		});
	}

	/// <summary>
	/// Called when the server confirms the player's chat message. If the confirmation arrives so late that the message has already returned
	/// to the input field, clears the field.
	/// </summary>
	void ConfirmSent()
	{
		var field = Node.Get<InputField>("Massege_InputField")!;
		if (field.Value == unconfirmed)
			field.Value = "";
		unconfirmed = "";
	}

	// Challenges

	void Challenge() => Win_InviteFightSetting.Open(Channel, () =>
	{
		if (Chat.inviteFightInfo is not { RemainTimes: > 1 } || Node.Gone)
			return;
		isOnCooldown = true;
		RegisterTimer(ChallengeCooldown, () => isOnCooldown = false);
		ShowInvites();
	});

	/// <summary>Updates the challenge button, and shows how many challenges the player can still post in the world chat.</summary>
	void ShowInvites()
	{
		var info = Chat.inviteFightInfo;
		var hasChallengesLeft = Channel == ChatType.Club || info is not { RemainTimes: <= 0 };
		var challengeButton = Node.Get<Button>("Vs")!;
		(challengeButton.Node.Active, challengeButton.Interactable) = (hasChallengesLeft, Channel == ChatType.Club || !isOnCooldown);
		var (videoButton, offersVideo) = (Node.FindChildRecursive("AdsToGetInvite")!, !hasChallengesLeft && info!.AdsRemainTime > 0);
		if (offersVideo && !isVideoOffered)
			Events.VideoOffered(VideoPlacement.Invitations);
		videoButton.Active = isVideoOffered = offersVideo;
		this.SetText("AdsTimesText", string.Create(CultureInfo.InvariantCulture, $"{info?.AdsRemainTime}/{info?.AdsInviteFightTotalTimes}"));
		Node.FindChildRecursive("FightRemainTimes")!.Active = hasChallengesLeft && Channel == ChatType.World && info != null;
		this.SetText("RemainTime", (info?.RemainTimes ?? 0).ToString(CultureInfo.InvariantCulture));
		this.SetText("InviteFightResetTimerText", TimeHelper.GetRemainTime((long)Chat.timeToRefresh), !hasChallengesLeft);
	}

	static void WatchVideo()
	{
		AdsManager.Instance.WatchVideo(VideoPlacement.Invitations, static () =>
		{
			Game.Instance.SendExternalMsg(new AdsAddInviteFightTime { AddTimes = 1 });
			ViewManager.Instance.OpenCircleLoadingWindow();
		});
	}

	public override void ReciveMessage(IMessage message)
	{
		if (message is ChatMsg { ContentType: ChatContentType.Text, UserId: var speaker } && speaker == DataCenter.Instance.MyId
			|| message is ClubChatMsg { ContentType: ChatContentType.Text, UserId: var member } && member == DataCenter.Instance.MyId)
			ConfirmSent();
		switch (message)
		{
			case ChatMsg or InitChatMsg when Channel == ChatType.World:
			case ClubChatMsg or ClubChatSysMsg or ClubChatInitMsg when Channel == ChatType.Club:
				Fill();
				break;
			case InviteFightMsg invite when invite.IsClubFight == (Channel == ChatType.Club):
				Fill();
				break;
			case PlayerInviteFightInfo or ResetPlayerInviteFightInfo:
				ShowInvites();
				break;
			case AdsAddInviteFightTime:
				ViewManager.Instance.CloseCircleLoadingWindow();
				ShowInvites();
				break;
		}
	}
}
