using Engine;
using Google.Protobuf;

namespace ZT4.Client;

/// <summary>A cell of the wardrobe's lists: made once, then shown with one item after the other.</summary>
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
