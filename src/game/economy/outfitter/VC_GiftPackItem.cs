/*
 * Shows a pack's chests, then its equipment, in the slots of the cell, and offers the pack until
 * its purchase limit is reached. A chest's look is found by id and level combined: id 3 at level 2
 * gives 302.
 */
using Engine;
using Zt4Proto;
using static Zt4Proto.ECSIndexes.Types;

namespace ZT4.Client;

/// <summary>A pack with several items.</summary>
public sealed class VC_GiftPackItem : GoodsCell
{
	public void SetParams(GiftBag bag)
	{
		this.SetText("NameText", TextManager.Instance["TXT_Pack_Week"]);
		// Some servers don't send the number of chests.
		var gifts = bag.GiftChests.Select(static c => GiftLook.Of(IndexType.ChestDrop, c.Id * 100 + (uint)c.Lv, Math.Max(1, c.Count)))
			.Concat(bag.GiftEquips.Select(static e => GiftLook.Of(IndexType.Equipment, e.Id, e.Count)));
		// Zip stops at the shorter list: with four slots and three gifts, the fourth slot isn't
		// touched.
		foreach (var (slot, look) in Node.FindChildRecursive("Content")!.Children.Zip(gifts))
		{
			GiftHelper.Show(slot, "ItemIcon", look.LargeImagePath);
			slot.ReplaceText("ItemName", look.Name);
			slot.ReplaceText("ItemCount", "x" + look.Count);
			slot.Get<Image>()!.Sprite = ResourceManager.Instance.Load<Sprite>("UI/kit/card-" + look.Colour);
		}
		if (bag.ShopedCount < bag.MaxCount)
			ShowPrice(bag.Price, () => Game.Instance.SendExternalMsg(new ASShopGiftBagMsg { GiftBagId = bag.Id, Count = 1 }));
		else
			ShowUnavailable(TextManager.Instance[Texts.PackSoldOut]);
	}
}
