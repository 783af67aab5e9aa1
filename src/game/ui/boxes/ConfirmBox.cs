using Engine;

namespace ZT4.Client;

/// <summary>Asks the player a question with one or two possible answers.</summary>
public sealed class ConfirmBox : UIWindowBase
{
	/// <summary>Asks the player for confirmation before running an action.</summary>
	/// <param name="firstButtonText">The text of the confirm button</param>
	public static void Ask(string question, string firstButtonText, Action onConfirmed, string title = "") =>
		Ask(question, firstButtonText, TextManager.Instance[Texts.Cancel], isConfirmed =>
		{
			if (isConfirmed)
				onConfirmed();
		}, title);

	/// <summary>
	/// Asks the player a question with two possible answers. If the player closes the window with the Back key, the callback isn't called.
	/// </summary>
	/// <param name="firstButtonText">The text of the first button</param>
	/// <param name="secondButtonText">The text of the second button, or an empty string to hide it</param>
	/// <param name="onAnswered">Receives whether the player clicked on the first button</param>
	public static void Ask(string question, string firstButtonText, string secondButtonText, Action<bool> onAnswered, string title = "",
		bool closeOther = false) =>
		ViewManager.Instance.OpenWindow(WindowID.Win_ConfirmBox, [question, title, firstButtonText, secondButtonText, onAnswered],
			closeOther);

	/// <summary>Whether the Back key closes this window without an answer. On the loading screen, the player must click on a button.</summary>
	public override bool EscKeyBack => ViewManager.Instance.CurrentViewID != ViewID.LoadView;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		var onFinished = paras.Get<Action<bool>>(4);
		this.SetText("confirmTitle", paras.GetText(1), show: paras.GetText(1).Length > 0);
		this.SetText("conmessage", paras.GetText(0));

		var cancelText = paras.GetText(3);
		var confirm = this.SetButton("confirmBtn", paras.GetText(2), () => Answer(true));
		var cancel = this.SetButton("cancelBtn", cancelText, () => Answer(false));
		if (cancel != null)
			cancel.Node.Active = cancelText.Length > 0;
		if (confirm != null && Node.FindChildRecursive(cancelText.Length > 0 ? "confirmDummy1" : "confirmDummy2") is { } anchor)
			confirm.Node.Position = anchor.Position;

		void Answer(bool confirmed)
		{
			onFinished?.Invoke(confirmed);
			CloseWindow();
		}
	}
}
