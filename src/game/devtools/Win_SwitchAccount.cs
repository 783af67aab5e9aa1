/*
 * Sends the entered player id to the server as a SwitchAccount message and shows the outcome when
 * the answer arrives in ReciveMessage. The window itself doesn't change the login.
 */
using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Lets developers log in as another player. This only works if a debug server runs on the same computer.</summary>
public sealed class Win_SwitchAccount : UIWindowBase
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetButton("Button", null, OnSwitchButton);
		this.SetButton("CloseButton", null, CloseWindow);
	}

	void OnSwitchButton()
	{
		// NumberStyles.None accepts digits only, so empty text, signs and spaces lead to the
		// alert. Formatting the parsed number again drops leading zeros: "007" is sent as "7".
		if (ulong.TryParse(Node.Get<InputField>("InputField")?.Value, NumberStyles.None, CultureInfo.InvariantCulture, out var id))
			Game.Instance.SendExternalMsg(new SwitchAccount
			{
				AccountId = id.ToString(CultureInfo.InvariantCulture),
				AccountType = AccontType.UserId
			});
		else
			MessageBox.ShowAlertBox("Id invalid");
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (message is SwitchAccount { AccountType: AccontType.UserId } answer)
			MessageBox.ShowAlertBox(answer.Sucess
				? "You'll be logged in as that player after a restart."
				: "The server doesn't know this player or doesn't allow this.");
	}
}
