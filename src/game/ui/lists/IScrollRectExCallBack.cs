using Engine;

namespace ZT4.Client;

/// <summary>A row of a scrolling list, which is reused for another item when it leaves the screen.</summary>
public interface IScrollRectExCallBack
{
	/// <summary>Shows the item at an index of the list.</summary>
	void ScrollCellIndex(int idx);

	int GetCellIndex();

	/// <summary>Called when the row is no longer visible.</summary>
	void OnPoolDispose();

	Node transform { get; }
}
