using Engine;

namespace ZT4.Client;

/// <summary>A button that opens the store and scrolls to the chest with appearance items, such as hairstyles.</summary>
public sealed class VC_GetMoreAppearance : Component
{
	const int WardrobeChest = 30801;

	protected override void OnCreated() =>
		Get<Button>()?.SetClick(static () => WardrobeNavigation.ToStore(StorePart.ChestStore, true, WardrobeChest));
}
