/*
 * Shows one of today's offers with either its price or the text that explains why it can't be
 * bought.
 */
using Zt4Proto;

namespace ZT4.Client;

/// <summary>One of today's offers in the equipment shop.</summary>
public sealed class ShoppingItem : GoodsCell
{
	public void SetParams(TodayOffer offer)
	{
		var (item, price) = (EquipManager.Instance.GetEquipment((uint)ECSIndexHelper.Instance.GetSecondIndex(offer.GlobalId))!, offer.Price ?? 0);
		var obstacleTextId = offer.ObstacleTextId;
		if (obstacleTextId != null)
			ShowUnavailable(TextManager.Instance[obstacleTextId]);
		else
			ShowPrice(price, RequestPurchase);
		// The details window buys through the same Pay call as the cell, so both check the
		// diamonds. Null makes the window hide its buy button.
		Action? buy = obstacleTextId == null ? () => Pay(price, RequestPurchase) : null;
		Show(GiftLook.Of(offer.GlobalId, offer.Count),
			() => StoreSingleEquipAttributeShow.Open(item, offer.Count, price, buy, offer.PurchasesLeft));

		void RequestPurchase() => Game.Instance.SendExternalMsg(new BuyEquip { Id = item.id });
	}
}
