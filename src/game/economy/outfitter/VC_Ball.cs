using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Cards for a ball or a pair of gloves.</summary>
public sealed class VC_Ball : GoodsCell
{
	const float HighlightSpeed = 20;

	public uint ItemId { get; private set; }

	/// <param name="highlighted">Whether to highlight the item, because the player has opened the shop to buy it</param>
	public void SetParams(ISItemData data, bool highlighted)
	{
		ItemId = data.ItemId;
		var item = EquipManager.Instance.GetEquipment(ItemId)!;
		Action? buy = null;
		if (item.stadiumLv > DataCenter.Instance.UnlockedMaxStaNum)
			ShowUnavailable(StadiumManager.Instance.getStadiumNameByLevel(item.stadiumLv), locked: true);
		else if (item.CardsMissing <= 0)
			ShowUnavailable(TextManager.Instance[Texts.MaxRank]);
		else
		{
			buy = () => Pay(data.Price, RequestPurchase);
			ShowPrice(data.Price, RequestPurchase);
		}
		// Some servers don't send the number of cards.
		var cards = Math.Max(1, data.Bundle);
		Show(GiftLook.Of(ECSIndexes.Types.IndexType.Equipment, ItemId, cards),
			() => StoreSingleEquipAttributeShow.Open(item, cards, data.Price, buy));
		var light = Node.FindChildRecursive("AttributeBtn")!.GetOrAdd<UIFlowLight>();
		light.speed = HighlightSpeed;
		if (highlighted)
			light.Enable();
		else
			light.Disable();

		void RequestPurchase() => Game.Instance.SendExternalMsg(new ISShopItemMsg { ItemId = data.ItemId });
	}
}
