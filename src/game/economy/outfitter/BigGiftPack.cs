using Zt4Proto;

namespace ZT4.Client;

/// <summary>The equipment shop's category with the packs of the week.</summary>
public sealed class BigGiftPack() : ShopCategory(StorePart.ActiveStore, "gift", "TXT_Pack_Week")
{
	public override bool HasGoods => StoreManager.Instance.activityStoreData.GiftBags.Count > 0;

	public override void Fill(uint highlightedItemId) => Fill<VC_GiftPackItem, GiftBag>("VC_GiftPackItem",
		StoreManager.Instance.activityStoreData.GiftBags, static (cell, bag) => cell.SetParams(bag));
}
