using Zt4Proto;

namespace ZT4.Client;

/// <summary>Base class for categories of the equipment shop that sell one type of equipment, for example balls.</summary>
public abstract class EquipmentCategory(StorePart part, Part equipmentPart, string icon, string nameId) : ShopCategory(part, icon, nameId)
{
	IEnumerable<ISItemData> Goods => StoreManager.Instance.itemStoreData.ItemsData
		.Select(static data => (Data: data, Item: EquipManager.Instance.GetEquipment(data.ItemId)))
		.Where(entry => entry.Item?.part == equipmentPart)
		.OrderBy(static entry => entry.Item!.sortValue).Select(static entry => entry.Data);

	public override bool HasGoods => Goods.Any();

	public override void Fill(uint highlightedItemId) =>
		Fill<VC_Ball, ISItemData>("VC_Ball", Goods, (cell, item) => cell.SetParams(item, item.ItemId == highlightedItemId));
}
