using Engine;
using Google.Protobuf;
using ZT4.Client;

namespace Tests;

public sealed class ProbeRow : Component, IScrollRectExCallBack, IScrollRectExCallBack1
{
	public static int Made;

	int shown;

	public ProbeRow() => Made++;

	public Node transform => Node;

	[NoCopy]
	public Node? prefab { get; set; }

	public int GetCellIndex() => shown;

	public void ScrollCellIndex(int idx)
	{
		shown = idx;
		if (Node.GetBelow<Text>() is { } place)
			place.Value = $"{idx + 1}";
	}

	public void ScrollCellIndex(int idx, object?[] paras) => shown = idx;

	public void OnPoolDispose() => shown = -1;

	public void ReceiveMsg(IMessage message) { }
}
