/*
 * Asks a question and reports one of three results through a callback. The buttons only store
 * their result and close the window; OnClose then makes the call. OnOpen presets Close, so closing
 * without a button reports that.
 */
namespace ZT4.Client;

/// <summary>Asks the player a question. The player can also close the window without answering.</summary>
public sealed class Win_PromptBox : UIWindowBase
{
	public enum ActionType { Confirm = 0, UnConfirm = 1, Close = 2 }

	Action<ActionType>? onFinished;
	ActionType actionType;

	public static void Open(string question, string confirm, string cancel, Action<ActionType> onAnswered) =>
		ViewManager.Instance.OpenWindow(WindowID.Win_PromptTipBox, [question, confirm, cancel, onAnswered]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		ViewManager.Instance.SetWindowBlurBg();
		actionType = ActionType.Close;
		onFinished = paras.Get<Action<ActionType>>(3);
		this.SetText("conTentText", paras.GetText(0));
		this.SetButton("sureButton", paras.GetText(1), () => Answer(ActionType.Confirm));
		this.SetButton("cancelButton", paras.GetText(2), () => Answer(ActionType.UnConfirm));
		this.SetButton("CloseButton", null, () => Answer(ActionType.Close));
	}

	void Answer(ActionType action)
	{
		actionType = action;
		CloseWindow();
	}

	public override void OnClose()
	{
		base.OnClose();
		// Clear the field before the call, so that a repeated OnClose, even one caused by the
		// callback, doesn't report twice.
		var callback = onFinished;
		onFinished = null;
		callback?.Invoke(actionType);
	}
}
