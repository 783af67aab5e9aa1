using Zt4Proto;

namespace ZT4.Client;

/// <summary>The club's chat in its home.</summary>
public sealed class Win_ClubChat : ViewComponetBase
{
	/// <summary>The hub's line follows the channel that was looked at last.</summary>
	public void Show()
	{
		ChatManager.Instance.MainChatType = ChatType.Club;
		Node.GetBelow<ChatBoard>()!.Show(ChatType.Club);
	}

	public override void OnClose()
	{
		base.OnClose();
		if (Node.Active)
			MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgCloseChat));
	}
}
