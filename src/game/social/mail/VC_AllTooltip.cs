namespace ZT4.Client;

/// <summary>Asks whether to collect all rewards before deleting all messages in the mailbox.</summary>
public sealed class VC_AllTooltip : UIWindowBase
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetButton("CloseButton", null, CloseWindow);
		this.SetButton("deleteAttachmentBtnAll", null, () => Choose(EmailManager.Instance.DelteteAllEmails));
		this.SetButton("getAttachmentBtnAll", null, () => Choose(EmailManager.Instance.GetAllAttachment));
	}

	void Choose(Action action)
	{
		action();
		CloseWindow();
	}
}
