using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Base class for windows that show the result of a competition and let the player collect their reward.</summary>
public abstract class PrizeWindow : UIWindowBase
{
	/// <summary>How long to wait for the server's response after the player has clicked Claim, in seconds.</summary>
	const float ResponseTimeout = 5;

	Email? mail;

	/// <summary>
	/// Whether the player has confirmed the result. If not, something else has closed the window, for example a lost connection, and the
	/// hub shows the result again.
	/// </summary>
	protected bool IsConfirmed { get; private set; }

	public override void OnBackKey() => Confirm();

	void Confirm()
	{
		IsConfirmed = true;
		CloseWindow();
	}

	/// <summary>Sets the reward that the player can collect in this window.</summary>
	/// <param name="prize">The mailbox message that contains the reward, or null if there is none</param>
	protected void SetPrize(Email? prize)
	{
		mail = prize;
		this.SetButton("EnsureBtn", TextManager.Instance[mail == null ? Texts.ConfirmWithOk : Texts.Claim], mail == null ? Confirm : Claim);
	}

	void Claim()
	{
		IsConfirmed = true;
		Node.Get<Button>("EnsureBtn")!.Interactable = false;
		EmailManager.Instance.GetAttachment(mail!.Id);
		// Close the window if the server doesn't respond, because the player can still collect the reward from their mailbox.
		RegisterTimer(ResponseTimeout, CloseWindow);
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (message is not ClientInnerMsg { Opcode: OPCODE_GAME.MsgEmailAttachment } notice
			|| notice.Get<List<uint>>("EmailId")?.Contains(mail?.Id ?? 0) != true)
			return;
		CloseWindow();
		MailGifts.Show(notice.Get<GetAttachmentMsg>("Attachments")!);
	}
}
