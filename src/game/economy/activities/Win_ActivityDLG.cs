using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A pack that the hub offers. Takes its name, and what happens when the player closes it.</summary>
public sealed class Win_ActivityDLG : UIWindowBase
{
	Action? closed;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		closed = paras.Get<Action>(1);
		this.SetButton("CloseButton", null, CloseWindow);
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (message is NewGiftPackageMsg)
			CloseWindow();
	}

	public override void OnClose()
	{
		base.OnClose();
		closed?.Invoke();
	}
}
