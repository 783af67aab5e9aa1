/*
 * A minimal list row that remembers its index and counts how many rows were constructed, which
 * lets list tests detect reuse.
 */
using Engine;
using Google.Protobuf;
using ZT4.Client;

namespace Tests;

public sealed class ProbeRow : Component, IScrollRectExCallBack, IScrollRectExCallBack1
{
	/// <summary>
	/// Only ever goes up, so tests set it to 0 before measuring.
	/// </summary>
	public static int InstanceCount;

	int index;

	public ProbeRow() => InstanceCount++;

	public Node transform => Node;

	[NoCopy]
	public Node? prefab { get; set; }

	public int GetCellIndex() => index;

	public void ScrollCellIndex(int idx)
	{
		// The label is optional and counts from 1: index 0 shows "1".
		index = idx;
		if (Node.GetBelow<Text>() is { } label)
			label.Value = $"{idx + 1}";
	}

	public void ScrollCellIndex(int idx, object?[] paras) => index = idx;

	/// <summary>
	/// Marks a pooled row, so a stale index can't pass for a valid one.
	/// </summary>
	public void OnPoolDispose() => index = -1;

	public void ReceiveMsg(IMessage message) { }
}
