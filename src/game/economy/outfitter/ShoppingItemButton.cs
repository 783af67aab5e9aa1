/*
 * Fills a menu button from a category and reports the category's page when the player selects it.
 */
using Engine;

namespace ZT4.Client;

/// <summary>The button of a shop category.</summary>
public sealed class ShoppingItemButton : Component
{
	public StorePart part { get; private set; }

	public void SetParams(ShopCategory category, Action<StorePart> onSelected)
	{
		part = category.Page;
		GiftHelper.Show(Node, "Icon", category.Icon);
		this.SetText("Text", category.Name);
		var toggle = Get<Toggle>()!;
		toggle.Join(Node.Parent!.GetOrAdd<ToggleGroup>());
		// Drops handlers from an earlier SetParams, which would otherwise report one selection
		// several times.
		toggle.RemoveAllListeners();
		toggle.Changed += on =>
		{
			if (on)
				onSelected(category.Page);
		};
	}
}
