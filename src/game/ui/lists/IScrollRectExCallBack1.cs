using Engine;
using Google.Protobuf;

namespace ZT4.Client;

/// <summary>A cell of a list that is made of blocks.</summary>
public interface IScrollRectExCallBack1
{
	/// <summary>Shows the item with this id.</summary>
	/// <param name="paras">what the block gives to all its cells</param>
	void ScrollCellIndex(int idx, object?[] paras);

	int GetCellIndex();

	/// <summary>Its item went out of sight.</summary>
	void OnPoolDispose();

	Node transform { get; }

	/// <summary>The template it was made from.</summary>
	Node? prefab { get; set; }

	void ReceiveMsg(IMessage message);
}
