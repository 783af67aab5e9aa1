using Engine;

namespace ZT4.Client;

/// <summary>Leads to the chests that hold more looks.</summary>
public sealed class VC_GetMoreAppearance : Component
{
	const int WardrobeChest = 30801;

	protected override void OnCreated() => Get<Button>()?.SetClick(static () => WardrobeNavigation.ToStore(StorePart.ChestStore, true, WardrobeChest));
}
