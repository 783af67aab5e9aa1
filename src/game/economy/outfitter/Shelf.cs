using Engine;

namespace ZT4.Client;

/// <summary>One kind of goods at the outfitter's.</summary>
/// <param name="icon">on its key</param>
/// <param name="nameId">the word on its key</param>
public abstract class Shelf(StorePart part, string icon, string nameId) : Component, IStoreView
{
	public StorePart Page => part;

	public string Icon => "UI/kit/icon-" + icon;

	public string Name => TextManager.Instance[nameId];

	/// <summary>An empty shelf has no key.</summary>
	public abstract bool HasGoods { get; }

	/// <param name="wished">the item that the player is after; 0 for none</param>
	public abstract void Fill(uint wished);

	public void OnOtherShow(StorePart shown) => Node.Active = shown == part;

	protected void Fill<TCell, TGoods>(string template, IEnumerable<TGoods> goods, Action<TCell, TGoods> set) where TCell : Component
	{
		if (Node.GetBelow<ScrollRect>()?.Content is { } list)
			CellList.Fill(list, "UIPrefab/ViewComponet/Store/" + template, goods, set);
	}
}
