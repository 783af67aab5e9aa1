using Engine;
using Google.Protobuf;

namespace ZT4.Client;

/// <summary>Base class for the cells of the wardrobe's lists, such as items and headings.</summary>
public abstract class EquipmentCell : Component, IScrollRectExCallBack1
{
	public abstract void ScrollCellIndex(int idx, object?[] paras);

	public virtual int GetCellIndex() => 0;

	public virtual void OnPoolDispose()
	{
	}

	public Node transform => Node;

	[NoCopy]
	public Node? prefab { get; set; }

	public virtual void ReceiveMsg(IMessage message)
	{
	}
}
