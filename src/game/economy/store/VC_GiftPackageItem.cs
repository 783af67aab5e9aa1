/*
 * Lists a pack's gifts as reward cards and scales the row so that large packs take less room.
 */
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows the contents of a pack in a row.</summary>
public sealed class VC_GiftPackageItem : Component
{
	const float MaxFullSizeGifts = 5, MaxScale = 1.15f;

	public void RefreshGiftPackage(IReadOnlyCollection<GiftItem> gifts)
	{
		var shownGifts = gifts.Where(static g => g.ItemId != 0);
		CellList.Fill<ChestCard, GiftItem>(Node, "UIPrefab/ViewComponet/OpenChest/ChestRewardCard", shownGifts, static (card, gift) =>
		{
			var look = GiftLook.Of(gift.ItemId, gift.Count);
			card.Show(look, look.Count);
		});
		// Shrinks the row beyond 5 gifts: 10 give a scale of 0.5, while 4 would give 1.25 and are
		// capped at 1.15.
		Node.LocalScale = new(Math.Min(MaxScale, MaxFullSizeGifts / Math.Max(1, gifts.Count)));
	}
}
