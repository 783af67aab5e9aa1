using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Tells how a competition has ended. Its golden key takes the prize out of the letter that has brought it.</summary>
public abstract class PrizeWindow : UIWindowBase
{
	/// <summary>Seconds that the prize may take.</summary>
	const float ResponseTimeout = 5;

	Email? letter;

	/// <param name="prize">null where there is nothing to take</param>
	protected void SetPrize(Email? prize)
	{
		letter = prize;
		this.SetButton("EnsureBtn", TextManager.Instance[letter == null ? Texts.ConfirmWithOk : Texts.Claim], letter == null ? CloseWindow : Claim);
	}

	void Claim()
	{
		Node.Get<Button>("EnsureBtn")!.Interactable = false;
		EmailManager.Instance.GetAttachment(letter!.Id);
		// Without an answer it still waits in the mailbox.
		RegisterTimer(ResponseTimeout, CloseWindow);
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (message is not ClientInnerMsg { Opcode: OPCODE_GAME.MsgEmailAttachment } notice || notice.Get<List<uint>>("EmailId")?.Contains(letter?.Id ?? 0) != true)
			return;
		CloseWindow();
		MailGifts.Show(notice.Get<GetAttachmentMsg>("Attachments")!);
	}
}
