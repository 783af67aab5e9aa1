namespace ZT4.Client;

/// <summary>Asks whether to collect the rewards of a mailbox message before it's deleted.</summary>
public sealed class VC_ToolTipAttachment : UIWindowBase
{
	Action<int>? onFinishAction;
	int result;

	/// <param name="onClosed">Called when the window closes, with 1 if the player has chosen an answer, or 0 if they haven't</param>
	public static void Open(uint emailId, Action<int> onClosed) =>
		ViewManager.Instance.OpenWindow(WindowID.Win_VC_toolTipImage, [emailId, onClosed]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		var emailId = paras.Get<uint>(0);
		onFinishAction = paras.Get<Action<int>>(1);
		this.SetButton("CloseButton", null, CloseWindow);
		this.SetButton("deleteAttachmentBtn", null, () => Choose(() => EmailManager.Instance.DeleteEmail(emailId)));
		this.SetButton("getAttachmentBtn", null, () => Choose(() => EmailManager.Instance.GetAttachment(emailId)));
	}

	void Choose(Action action)
	{
		action();
		result = 1;
		CloseWindow();
	}

	public override void OnClose()
	{
		base.OnClose();
		onFinishAction?.Invoke(result);
	}
}
