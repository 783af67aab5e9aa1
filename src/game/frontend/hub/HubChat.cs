/*
 * Fills the hub's single chat line from ChatManager, which holds the last message of each channel,
 * the open challenge and the selected channel. Messages, focus changes and button clicks all end
 * in ShowLine, which stores the channel in MainChatType, so later refreshes through ShowChatLine
 * stay on it. An open challenge takes precedence over chat messages. DescribeChallenge turns a
 * challenge in any phase into text and uses no state of this part.
 */
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows the last chat message in the hub, or another player's challenge to a match.</summary>
public sealed class HubChat : HubPart
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		OnClick("ChatButton", OpenChat);
		// Each of these two buttons stands for the channel on display, so a click leads to the
		// other one: WorldButton is visible during world chat and opens the club chat.
		OnClick("WorldButton", ShowClubChatText);
		OnClick("ChatClubButton", ShowWorldChatText);
		ShowChatLine();
	}

	protected override void OnFocus(bool focused)
	{
		// The focused argument isn't checked, so the line is refreshed both when focus is gained
		// and when it is lost.
		if (initial)
			ShowChatLine();
	}

	public override void ReciveMessage(IMessage message)
	{
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgCloseChat or OPCODE_GAME.OpInviteFight or OPCODE_GAME.OpChatMsg or OPCODE_GAME.OpInitChatMsg
				or OPCODE_GAME.OpClubChatMsg or OPCODE_GAME.OpClubChatSysMsg or OPCODE_GAME.OpClubChatInitMsg or OPCODE_GAME.MsgReturnMain:
			case OPCODE_GAME.MsgMemberExit when !DataCenter.Instance.Login.IsInClub:
			// The condition applies to both opcodes, not only to the second.
			case OPCODE_GAME.MsgExitClubView or OPCODE_GAME.MsgDissolveClub when IsCurrent:
				ShowChatLine();
				break;
		}
	}

	static void OpenChat() => ViewManager.Instance.OpenWindow(WindowID.Win_Chat);

	void ShowChatLine()
	{
		if (ChatManager.Instance.MainChatType == ChatType.Club)
			ShowClubChatText();
		else
			ShowWorldChatText();
	}

	void ShowWorldChatText() => ShowLine(ChatType.World, ChatManager.Instance.LastWorldMsg);

	void ShowClubChatText() => ShowLine(ChatType.Club, ChatManager.Instance.LastClubMsg);

	void ShowLine(ChatType type, IMessage? lastMessage)
	{
		ChatManager.Instance.MainChatType = type;
		var hasChallenge = ShowChallenge();
		// Players without a club can't switch to the club chat.
		this.SetShown("WorldButton", !hasChallenge && type == ChatType.World && DataCenter.Instance.Login.IsInClub);
		this.SetShown("ChatClubButton", !hasChallenge && type == ChatType.Club);
		// Reset both text fields first. The code below fills only the one that suits the message,
		// and neither if lastMessage is null, so old text would otherwise remain.
		this.SetShown("NewMessageText 2", false);
		this.SetShown("NoMessageText", !hasChallenge && lastMessage == null);
		this.ReplaceText("NewMessageText", "");
		// A club member without messages still sees NoMessageText on the normal background. Only a
		// player without a club, message or challenge gets the quiet state, which also turns off
		// this node's own image.
		var isEmpty = !hasChallenge && lastMessage == null && !DataCenter.Instance.Login.IsInClub;
		this.SetShown("Quiet", isEmpty);
		Get<Image>()!.Enabled = !isEmpty;
		if (hasChallenge)
			return;
		switch (lastMessage)
		{
			case ChatMsg chat: ShowMessage(chat.Name, chat.MessageContent, chat.ContentType); break;
			case ClubChatMsg chat: ShowMessage(chat.Name, chat.MessageContent, chat.ContentType); break;
			case ClubChatSysMsg system: ShowText(ChatManager.Instance.getClubSysMessage(system)); break;
			case InviteFightMsg fight: ShowText(DescribeChallenge(fight)); break;
		}
	}

	/// <summary>Shows the latest challenge to a match that the player can still accept.</summary>
	bool ShowChallenge()
	{
		var challenge = ChatManager.Instance.OpenChallenge;
		var hasChallenge = challenge != null;
		this.SetShown("CallText", hasChallenge);
		// The handler keeps the challenge found by this refresh, so a newer one needs another
		// refresh to become the button's target. The button is inactive while the challenge is
		// null, which is what the ! in the handler relies on.
		this.SetButton("CallButton", null, () => ChatManager.AcceptChallenge(challenge!))?.Node.Active = hasChallenge;
		if (hasChallenge)
			this.ReplaceText("CallText", ChatRow.EscapeMarkup(DescribeChallenge(challenge!)));
		return hasChallenge;
	}

	void ShowMessage(string name, string content, ChatContentType type)
	{
		if (type == ChatContentType.Text)
		{
			ShowText($"{name} : {content}");
			return;
		}
		// For other content types, the content is the name of a sprite, so the name goes into the
		// second text field and the image below it shows the emoji.
		this.SetShown("NewMessageText 2", true);
		this.ReplaceText("NewMessageText 2", name + " : ");
		if (Node.FindChildRecursive("NewMessageText 2")?.GetBelow<Image>() is { } emoji)
			emoji.Sprite = SpritePool.Instance.GetSprite("UI/Emoji/" + content);
	}

	void ShowText(string text) => this.ReplaceText("NewMessageText", ChatRow.EscapeMarkup(text));

	internal static string DescribeChallenge(InviteFightMsg fight)
	{
		string declaration = fight.Declaration.Length > 0 ? fight.Declaration : TextManager.Instance[Texts.DefaultChallenge];
		var text = $"{fight.InviterName} : {declaration}";
		// This also covers a missing game state. Past this point, gameState is set and its phase
		// is InviterGiveUp or later.
		if (fight.InviteFightGameState is not { FightPhase: >= InviteFightPhase.InviterGiveUp } gameState)
			return text;
		// If no one has accepted the challenge, show why it ended, for example because of a timeout.
		if (fight.ResponerName.Length == 0 || fight.Error == InviteFightError.TimeOut && fight.ResponseUserId != DataCenter.Instance.MyId)
			return $"{text} ({ChatManager.FailureText(fight)})";
		if (gameState.FightPhase == InviteFightPhase.Fighting)
			return $"{fight.InviterName} – {fight.ResponerName}";
		// A match that ended abnormally shows the reason, plus the score if anyone has scored: 1
		// and 0 add " (1 : 0)", while 0 and 0 add nothing.
		if (gameState.FightPhase != InviteFightPhase.NormalExit)
			return ChatManager.FailureText(fight)
				+ (gameState.InviterScore + gameState.ResponserScore > 0
					? $" ({gameState.InviterScore} : {gameState.ResponserScore})"
					: "");
		var (inviterScore, responderScore) = (gameState.InviterScore, gameState.ResponserScore);
		// The winner comes first, with their own score first: inviter 2 and responder 3 give
		// responder, inviter, 3, 2. In a draw, the responder comes first.
		return responderScore < inviterScore
			? TextManager.Instance.Fill(Texts.FriendlyResult, fight.InviterName, fight.ResponerName, inviterScore, responderScore)
			: TextManager.Instance.Fill(Texts.FriendlyResult, fight.ResponerName, fight.InviterName, responderScore, inviterScore);
	}
}
