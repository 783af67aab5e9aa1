using Engine;
using Google.Protobuf;

namespace ZT4.Client;

/// <summary>A cell of a scrolling list. Cells that leave the screen are reused for other items.</summary>
public interface IScrollRectExCallBack1
{
	/// <summary>Shows an item of the list in this cell.</summary>
	/// <param name="idx">The item's id</param>
	void ScrollCellIndex(int idx, object?[] paras);

	int GetCellIndex();

	/// <summary>Called when the cell is no longer visible.</summary>
	void OnPoolDispose();

	Node transform { get; }

	/// <summary>The template that the cell was created from.</summary>
	Node? prefab { get; set; }

	void ReceiveMsg(IMessage message);
}
