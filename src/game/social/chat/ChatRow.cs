using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Base class for the rows of a chat. When the chat scrolls, its rows are reused for other messages.</summary>
public abstract class ChatRow : Component, IScrollRectExCallBack1
{
	public Node transform => Node;

	[NoCopy]
	public Node? prefab { get; set; }

	public int GetCellIndex() => 0;

	public void ScrollCellIndex(int idx, object?[] paras)
	{
		if (paras is [IHaveSendTime message, ..])
			Show(message, paras.GetText(1), paras.Get<Vector2>(2));
	}

	/// <summary>Shows a chat message.</summary>
	/// <param name="size">The size of the text</param>
	protected abstract void Show(IHaveSendTime message, string text, Vector2 size);

	public void OnPoolDispose()
	{
	}

	public void ReceiveMsg(IMessage message)
	{
	}

	/// <summary>Removes the effect of colour tags, so that players can't change the colour of their chat messages.</summary>
	public static string EscapeMarkup(string text) => text.Replace("<color", "< color").Replace("</color", "< /color");
}
