/*
 * Lists the chest store's ChestsData, one VC_StoreChestPrefab cell per chest. Both HasGoods and
 * Fill read Goods anew, so they follow the store's current data.
 */
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The shop category for chests.</summary>
public sealed class ChestStore() : ShopCategory(StorePart.TreasureBox, "chest-rare", Texts.Chest)
{
	static IEnumerable<ChSChestData> Goods => StoreManager.Instance.chestStoreData.ChestsData;

	public override bool HasGoods => Goods.Any();

	public override void Fill(uint highlightedItemId) =>
		Fill<VC_StoreChestPrefab, ChSChestData>("NewStore/VC_ShoppingChest", Goods, static (cell, chest) => cell.SetParams(chest));
}
