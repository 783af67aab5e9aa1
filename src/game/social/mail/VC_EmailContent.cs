/*
 * Shows one message and lets the player collect its rewards or delete it. The window keeps only
 * the message's id after opening and looks the message up in EmailManager when it needs it again,
 * so it can notice that the message has gone. However the window is closed, OnClose dispatches
 * MsgEmailReaded, by which the mailbox list clears its selection.
 */
using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows a message from the player's mailbox, and its rewards.</summary>
public sealed class VC_EmailContent : UIWindowBase
{
	const string GiftCardTemplate = "UIPrefab/ViewComponet/attachmentImageBox";

	uint emailId;

	static EmailManager Mails => EmailManager.Instance;

	/// <summary>Don't block clicks outside the window, so that the player can select another mailbox message.</summary>
	public override bool EnabledBlock => false;

	public static void Open(Email mail) => ViewManager.Instance.OpenWindow(WindowID.Win_VC_ContentemailBg, [mail]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetButton("EmailCloseBtn", null, CloseWindow);
		this.SetButton("deleteCountentBtn", null, OnDeleteClick);
		this.SetButton("attachmentGiftBtn", null, OnGetAttachmentClick);
		if (Node.Get<LinkImageText>("Contentext") is { } body)
			body.onHrefClick += Device.OpenUrl;
		if (paras.Get<Email>(0) is { } mail)
			Show(mail);
	}

	void Show(Email mail)
	{
		emailId = mail.Id;
		SdkLogManager.LogMailClickEvent(emailId);
		// ReadEmail is only called for a message that is still unread. Setting the flag afterwards
		// keeps a second opening of the same object from calling it again.
		if (!mail.Readed)
			Mails.ReadEmail(emailId);
		mail.Readed = true;

		this.SetText("email_titleText", Mails.GetEmailTitle(mail));
		this.SetText("Contentext", Mails.GetEmailContent(mail));
		this.SetText("currentTimeText", TimeHelper.GetTimeSpanStr(mail.RecTime));
		// DelTime and utcNow are both in seconds here, so a DelTime that is 7200 ahead of the
		// clock gives two hours.
		var timeLeft = TimeSpan.FromSeconds(mail.DelTime - TimeHelper.utcNow);
		this.SetText("surplusTimeText", TextManager.Instance.Fill(Texts.TimeLeft, TimeHelper.FormatWait(timeLeft)));

		// The button depends on unclaimed rewards, but the reward area below only on whether the
		// message has any. A message whose rewards were collected therefore still shows them,
		// greyed out and without the button.
		Node.FindChildRecursive("attachmentGiftBtn")!.Active = EmailManager.HasUnclaimedRewards(mail);
		var gifts = Node.FindChildRecursive("attachmentGift")!;
		gifts.Parent!.Active = mail.Attachment is { Attach.Count: > 0 };
		foreach (var reward in mail.Attachment?.Attach ?? [])
			if (Assets.Spawn(GiftCardTemplate, gifts) is { } card)
				Show(card, reward, mail.Geted);
	}

	static void Show(Node card, Attachment reward, bool isCollected)
	{
		card.Get<CartasGift>()?.Show(GiftLook.Of(reward));
		card.FindChildRecursive("getedText")!.Active = isCollected;
		card.Get<Image>("GiftIcon")!.Gray = card.Get<Image>("Reward_bg")!.Gray = isCollected ? 1 : 0;
	}

	void OnGetAttachmentClick()
	{
		Mails.GetAttachment(emailId);
		SdkLogManager.LogMailRewardEvent(emailId, 1);
		CloseWindow();
	}

	void OnDeleteClick()
	{
		if (Mails.GetEmail(emailId) is not { } mail)
			return;
		if (EmailManager.HasUnclaimedRewards(mail))
		{
			// The question window carries out the chosen action itself, with the id passed here.
			// This window must not delete anything as well, and only learns through OnTipFinish
			// whether an answer was given.
			VC_ToolTipAttachment.Open(emailId, OnTipFinish);
			return;
		}
		CloseWindow();
		Mails.DeleteEmail(emailId);
	}

	void OnTipFinish(int chosen)
	{
		// The value 0 means that the question was dismissed without an answer, so the message
		// stays open.
		if (chosen != 0)
			CloseWindow();
	}

	/// <summary>Closes the window if the mailbox message was deleted, for example because it has expired.</summary>
	public override void ReciveMessage(IMessage message)
	{
		if (message.OpCode() == OPCODE_GAME.MsgEmailDeleted && Mails.GetEmail(emailId) == null)
			CloseWindow();
	}

	public override void OnClose()
	{
		base.OnClose();
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgEmailReaded));
	}
}
