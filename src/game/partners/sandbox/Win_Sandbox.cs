namespace ZT4.Client;

/// <summary>Simulates the dialogs of external services, such as a payment service, for tests.</summary>
public sealed class Win_Sandbox : UIWindowBase
{
	const int MaxButtons = 3;

	Action<int>? onAnswer;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		onAnswer = paras.Get<Action<int>>(3);
		this.SetText("QuestionText", paras.GetText(0));
		this.SetText("LineText", paras.GetText(1));
		var answers = paras.Get<string[]>(2) ?? [];
		for (var i = 0; i < MaxButtons; i++)
		{
			var index = i;
			this.SetButton($"Key{i + 1}", answers.ElementAtOrDefault(i), () => Choose(index))!.Node.Active = i < answers.Length;
		}
		this.SetButton("CancelButton", null, CloseWindow);
	}

	void Choose(int index)
	{
		var callback = onAnswer;
		onAnswer = null;
		CloseWindow();
		callback?.Invoke(index);
	}

	public override void OnClose()
	{
		base.OnClose();
		var callback = onAnswer;
		onAnswer = null;
		callback?.Invoke(-1);
	}

	/// <summary>Asks the player a question with up to three possible answers.</summary>
	/// <param name="onAnswer">Receives the index of the clicked button, or -1 if the player cancels</param>
	public static void Ask(string question, string line, string[] answers, Action<int> onAnswer) =>
		ViewManager.Instance.OpenWindow(WindowID.Win_Sandbox, [question, line, answers, onAnswer]);
}
