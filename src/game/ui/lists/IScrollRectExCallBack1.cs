using Engine;
using Google.Protobuf;

namespace ZT4.Client;

/// <summary>A cell of a scrolling list, which is reused for another item when it leaves the screen.</summary>
public interface IScrollRectExCallBack1
{
	/// <summary>Shows an item of the list in this cell.</summary>
	void ScrollCellIndex(int idx, object?[] paras);

	int GetCellIndex();

	/// <summary>Called when the cell is no longer visible.</summary>
	void OnPoolDispose();

	Node transform { get; }

	/// <summary>The template that the cell was created from.</summary>
	Node? prefab { get; set; }

	void ReceiveMsg(IMessage message);
}
