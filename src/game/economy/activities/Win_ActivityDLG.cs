using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows a pack that the hub offers to the player.</summary>
public sealed class Win_ActivityDLG : UIWindowBase
{
	Action? onClosed;

	/// <summary>Opens the window that offers the given pack, if the pack has its own window.</summary>
	public static bool Open(string pack, Action? onClosed = null)
	{
		var window = pack switch
		{
			"hat pack" => WindowID.Win_ActivityDLG,
			"knight pack" => WindowID.Win_KnightPack,
			_ => null,
		};
		if (window != null)
			ViewManager.Instance.OpenWindow(window, [pack, onClosed]);
		return window != null;
	}

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		onClosed = paras.Get<Action>(1);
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
		onClosed?.Invoke();
	}
}
