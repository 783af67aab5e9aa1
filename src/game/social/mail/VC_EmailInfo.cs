/*
 * Fills one row of the mailbox list from a message. VC_EmailContainer reuses rows, so Show may be
 * called repeatedly on the same row with different messages, and it replaces the click handler
 * along with the texts and pictures.
 */
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A message in the list of the player's mailbox.</summary>
public sealed class VC_EmailInfo : Component
{
	static readonly Colour unreadColour = Colour.Parse("#FFF7E8"), readColour = Colour.Parse("#A9C0D4");

	public void Show(Email mail, bool selected, Action click)
	{
		Get<Button>()?.SetClick(click);
		// Selection takes precedence over the read state for the background only. The icon, title
		// colour and unread mark still follow Readed.
		Get<Image>()!.Sprite = LoadSprite(
			selected ? "UI/kit/row-on" : mail.Readed ? "UI/Mail/mail_block_GetCharged" : "UI/Mail/mail_block_NotCharged");
		var (icon, title, content) = (Node.Get<Image>("emailImage")!, Node.Get<Text>("emailTitle")!, Node.Get<Text>("emailContent")!);
		icon.Sprite = LoadSprite(mail.Readed ? "UI/Mail/icon_read" : "UI/Mail/icon_unread");
		icon.Colour = title.Colour = mail.Readed ? readColour : unreadColour;
		title.Value = EmailManager.Instance.GetEmailTitle(mail);
		content.Value = EmailManager.Instance.GetEmailContent(mail);
		Node.FindChildRecursive("UnreadMark")!.Active = !mail.Readed;

		var gift = Node.FindChildRecursive("giftImage")!;
		gift.Active = mail.Attachment is { Attach.Count: > 0 };
		if (!gift.Active)
			return;
		// Only the first reward represents the message in the list. The check above guarantees
		// that index 0 exists.
		GiftHelper.Update(gift, mail.Attachment.Attach[0]);
		gift.Get<Image>("IconImage")!.Gray = gift.Get<Image>("IconBg")!.Gray = mail.Geted ? 1 : 0;
		Node.FindChildRecursive("TakenMark")!.Active = mail.Geted;
	}

	static Sprite? LoadSprite(string path) => ResourceManager.Instance.Load<Sprite>(path);
}
