using Engine;

namespace ZT4.Client;

/// <summary>Takes the code of another machine's account. A code that means nothing leaves the own key as it is.</summary>
public sealed class SetDeviceTokenWindow : UIWindowBase
{
	const string PasteLabel = "colar", LinkLabel = "ligação";
	const int ShortestCode = 5;
	const float CancelDelay = 5;

	Button confirm = null!;
	InputField input = null!;
	Action<bool>? callback;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		callback = paras.Get<Action<bool>>(0);
		confirm = Node.Find("ConfirmButton")!.GetBelow<Button>()!;
		input = Node.Get<InputField>("InputField")!;
		var cancel = Node.Find("CancelButton")!.GetBelow<Button>()!;
		cancel.Interactable = false;
		RegisterTimer(CancelDelay, () => cancel.Interactable = true);
		cancel.SetClick(() => callback?.Invoke(false));

		Offer(PasteLabel, Paste);
		input.Ended += text =>
		{
			if (text.Length > 0)
				Offer(LinkLabel, Apply);
		};
	}

	void Offer(string label, Action click)
	{
		confirm.Label!.Value = label;
		confirm.SetClick(click);
	}

	void Paste()
	{
		input.Value = Tool.GetClipboard();
		if (input.Value.Length >= ShortestCode)
			Offer(LinkLabel, Apply);
	}

	void Apply()
	{
		var token = Tool.Decrypt(input.Value);
		if (token == input.Value || token.Length == 0)
			return;
		Archive.SetRegisteredFlag(token);
		callback?.Invoke(true);
		CloseWindow();
	}
}
