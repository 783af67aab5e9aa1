using Engine;

namespace ZT4.Client;

/// <summary>A row of a <see cref="ScrollRectEx"/> list. While the player scrolls, rows are reused for different items.</summary>
public interface IScrollRectExCallBack
{
	/// <summary>Shows the item at an index of the list.</summary>
	void ScrollCellIndex(int idx);

	int GetCellIndex();

	/// <summary>Called when the row is no longer visible.</summary>
	void OnPoolDispose();

	Node transform { get; }
}
