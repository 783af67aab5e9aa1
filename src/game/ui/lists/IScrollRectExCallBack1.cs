using Engine;
using Google.Protobuf;

namespace ZT4.Client;

/// <summary>A cell of a <see cref="ScrollRectEx1"/> list. While the player scrolls, cells are reused for different items.</summary>
public interface IScrollRectExCallBack1
{
	/// <summary>Shows an item.</summary>
	/// <param name="idx">The item's id</param>
	/// <param name="paras">The parameters of the block that contains the cell</param>
	void ScrollCellIndex(int idx, object?[] paras);

	int GetCellIndex();

	/// <summary>Called when the cell is no longer visible.</summary>
	void OnPoolDispose();

	Node transform { get; }

	/// <summary>The template that the cell was created from.</summary>
	Node? prefab { get; set; }

	void ReceiveMsg(IMessage message);
}
