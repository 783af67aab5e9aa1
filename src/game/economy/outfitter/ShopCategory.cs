using Engine;

namespace ZT4.Client;

/// <summary>Base class for a category of the equipment shop.</summary>
public abstract class ShopCategory(StorePart part, string icon, string nameId) : Component, IStoreView
{
	public StorePart Page => part;

	public string Icon => "UI/kit/icon-" + icon;

	public string Name => TextManager.Instance[nameId];

	/// <summary>Whether the category has any items for sale. Otherwise, its button is hidden.</summary>
	public abstract bool HasGoods { get; }

	/// <summary>Shows the items that the category sells.</summary>
	/// <param name="highlightedItemId">The id of the item to highlight, or 0 for none</param>
	public abstract void Fill(uint highlightedItemId);

	public void OnOtherShow(StorePart selected) => Node.Active = selected == part;

	protected void Fill<TCell, TGoods>(string template, IEnumerable<TGoods> goods, Action<TCell, TGoods> showItem) where TCell : Component
	{
		if (Node.GetBelow<ScrollRect>()?.Content is { } list)
			CellList.Fill(list, "UIPrefab/ViewComponet/Store/" + template, goods, showItem);
	}
}
