using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A row of a chat. It shows whichever message is in sight, so it sets everything anew each time.</summary>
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

	/// <param name="size">of the words</param>
	protected abstract void Show(IHaveSendTime message, string text, Vector2 size);

	public void OnPoolDispose()
	{
	}

	public void ReceiveMsg(IMessage message)
	{
	}

	/// <summary>What players write is shown as they wrote it: their own marks colour nothing.</summary>
	public static string EscapeMarkup(string written) => written.Replace("<color", "< color").Replace("</color", "< /color");
}
