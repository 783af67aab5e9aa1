using Zt4Proto;

namespace ZT4.Client;

/// <summary>The category of the equipment shop where players buy diamonds with real money.</summary>
public sealed class GemStore() : ShopCategory(StorePart.GemStore, "diamonds", Texts.Diamonds)
{
	static IEnumerable<GemContentData> Goods => StoreManager.Instance.gemStoreData.GemPacks.Where(static pack => pack.Id != NewStoreView.NoAdsCard);

	public override bool HasGoods => PayManager.Instance.CanPay && Goods.Any();

	public override void Fill(uint highlightedItemId) =>
		Fill<GemOrCoinPack, GemContentData>("NewStore/VC_GemPack", Goods, static (cell, pack) => cell.SetParams(pack));
}
