using Engine;

namespace ZT4.Client;

/// <summary>The button of a shop category.</summary>
public sealed class ShoppingItemButton : Component
{
	public StorePart part { get; private set; }

	public void SetParams(Shelf shelf, Action<StorePart> action)
	{
		part = shelf.Page;
		GiftHelper.Show(Node, "Icon", shelf.Icon);
		this.SetText("Text", shelf.Name);
		var toggle = Get<Toggle>()!;
		toggle.Join(Node.Parent!.GetOrAdd<ToggleGroup>());
		toggle.RemoveAllListeners();
		toggle.Changed += on =>
		{
			if (on)
				action(shelf.Page);
		};
	}
}
