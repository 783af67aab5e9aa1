/*
 * Lists today's offers, built by TodayOffer.All from the daily store's Equip. While Equip is null,
 * the category has no goods and gets no menu button.
 */
namespace ZT4.Client;

/// <summary>The equipment shop's category with today's offers.</summary>
public sealed class TheDailyStore() : ShopCategory(StorePart.DailyStore, "discount", "TXT_Pack_Daily")
{
	public override bool HasGoods => StoreManager.Instance.dailyStoreData.Equip != null;

	public override void Fill(uint highlightedItemId) => Fill<ShoppingItem, TodayOffer>("VC_ShoppingItem",
		TodayOffer.All(StoreManager.Instance.dailyStoreData.Equip, null), static (cell, offer) => cell.SetParams(offer));
}
