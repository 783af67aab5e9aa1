using Zt4Proto;

namespace ZT4.Client;

/// <summary>The category of the equipment shop where players buy coins with diamonds.</summary>
public sealed class GoldStore() : ShopCategory(StorePart.GoldStore, "coins", Texts.Coins)
{
	public override bool HasGoods => StoreManager.Instance.coinStoreData.CoinPacksData.Count > 0;

	public override void Fill(uint highlightedItemId) => Fill<GemOrCoinPack, CoSCoinPackData>("NewStore/VC_GemPack",
		StoreManager.Instance.coinStoreData.CoinPacksData, static (cell, pack) => cell.SetParams(pack));
}
