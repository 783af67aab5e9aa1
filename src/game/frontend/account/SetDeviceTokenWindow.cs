/*
 * Decrypts a transfer code and asks the server to switch to the account in it. One confirm button
 * serves two steps: it first pastes the clipboard, and once there is text, it submits the code.
 * The answer arrives in ReciveMessage, where isWaitingForReply ties it to this window's request.
 * The callback receives true after a successful switch and false when the player cancels.
 */
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Lets the player enter the account transfer code from another computer.</summary>
public sealed class SetDeviceTokenWindow : UIWindowBase
{
	const string PasteTextId = "TXT_Code_Paste", ConnectTextId = "TXT_Code_Connect";
	const int MinCodeLength = 5;
	const float CancelDelay = 5;

	Button confirmButton = null!;
	InputField input = null!;
	Action<bool>? callback;

	/// <summary>Whether the server is checking the account transfer code.</summary>
	bool isWaitingForReply;

	public static void Open(Action<bool> onAnswered) => ViewManager.Instance.OpenWindow(WindowID.Win_SetDeviceTokenWindow, [onAnswered]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		callback = paras.Get<Action<bool>>(0);
		confirmButton = Node.FindChildRecursive("ConfirmButton")!.GetBelow<Button>()!;
		input = Node.Get<InputField>("InputField")!;
		var cancelButton = Node.FindChildRecursive("CancelButton")!.GetBelow<Button>()!;
		cancelButton.Interactable = false;
		RegisterTimer(CancelDelay, () => cancelButton.Interactable = true);
		// Cancelling only reports false. Closing the window is left to the callback.
		cancelButton.SetClick(() => callback?.Invoke(false));

		SetConfirmButton(PasteTextId, "copy", PasteClipboard);
		input.Ended += text =>
		{
			if (text.Length > 0)
				SetConfirmButton(ConnectTextId, "check", SubmitCode);
		};
	}

	void SetConfirmButton(string textId, string icon, Action onClick)
	{
		this.SetSprite("Sign", "UI/kit/glyph-" + icon);
		confirmButton.Label!.Value = TextManager.Instance[textId];
		confirmButton.SetClick(onClick);
	}

	void PasteClipboard()
	{
		input.Value = Tool.GetClipboard();
		// After a shorter text, the button keeps its paste action, so the player can copy the code
		// again and retry.
		if (input.Value.Length >= MinCodeLength)
			SetConfirmButton(ConnectTextId, "check", SubmitCode);
	}

	void SubmitCode()
	{
		var code = input.Value.Trim();
		var token = Tool.Decrypt(code);
		// If decryption returns the input unchanged or nothing at all, the code counts as wrong
		// and nothing is sent.
		if (token == code || token.Length == 0)
			ShowWrongCode();
		else
		{
			isWaitingForReply = true;
			Game.Instance.SendExternalMsg(new SwitchAccount { AccountType = AccontType.Velmora, AccountId = token });
		}
	}

	static void ShowWrongCode() => Win_SystemTip.Open(TextManager.Instance["TXT_Code_Wrong"]);

	/// <summary>Handles the server's response to an account transfer code.</summary>
	public override void ReciveMessage(IMessage message)
	{
		// Win_AccManager sends the same message type, so an answer is ignored unless this window
		// has submitted a code.
		if (!isWaitingForReply || message is not SwitchAccount answer)
			return;
		isWaitingForReply = false;
		if (!answer.Sucess)
		{
			ShowWrongCode();
			return;
		}
		CloseWindow();
		callback?.Invoke(true);
	}
}
