/*
 * Makes club chat the main channel when its tab is shown, and announces MsgCloseChat on closing if
 * the tab is still active.
 */
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The tab with the club chat.</summary>
public sealed class Win_ClubChat : ViewComponetBase
{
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
