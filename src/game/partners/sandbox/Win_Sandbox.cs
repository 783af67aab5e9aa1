namespace ZT4.Client;

/// <summary>Simulates the dialogs of external services, such as a payment service, for tests.</summary>
public sealed class Win_Sandbox : UIWindowBase
{
	const int MaxButtons = 3;

	Action<int>? chosen;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		chosen = paras.Get<Action<int>>(3);
		this.SetText("QuestionText", paras.GetText(0));
		this.SetText("LineText", paras.GetText(1));
		var keys = paras.Get<string[]>(2) ?? [];
		for (var i = 0; i < MaxButtons; i++)
		{
			var key = i;
			this.SetButton($"Key{i + 1}", keys.ElementAtOrDefault(i), () => Choose(key))!.Node.Active = i < keys.Length;
		}
		this.SetButton("CancelButton", null, CloseWindow);
	}

	void Choose(int key)
	{
		var answer = chosen;
		chosen = null;
		CloseWindow();
		answer?.Invoke(key);
	}

	public override void OnClose()
	{
		base.OnClose();
		var answer = chosen;
		chosen = null;
		answer?.Invoke(-1);
	}

	/// <summary>Asks the player a question with up to three possible answers.</summary>
	/// <param name="chosen">Receives the index of the clicked button, or -1 if the player cancels</param>
	public static void Ask(string question, string line, string[] keys, Action<int> chosen) =>
		ViewManager.Instance.OpenWindow(WindowID.Win_Sandbox, [question, line, keys, chosen]);
}
