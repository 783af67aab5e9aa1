using Engine;

namespace ZT4.Client;

/// <summary>A row that shows whichever item is in sight.</summary>
public interface IScrollRectExCallBack
{
	/// <summary>Shows the item at this place of the list.</summary>
	void ScrollCellIndex(int idx);

	int GetCellIndex();

	/// <summary>Its item went out of sight.</summary>
	void OnPoolDispose();

	Node transform { get; }
}
