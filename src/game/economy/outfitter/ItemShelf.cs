using Zt4Proto;

namespace ZT4.Client;

/// <summary>Base class for categories of the equipment shop that sell one type of equipment, for example balls.</summary>
public abstract class ItemShelf(StorePart part, Part wear, string icon, string nameId) : Shelf(part, icon, nameId)
{
	IEnumerable<ISItemData> Goods => StoreManager.Instance.itemStoreData.ItemsData
		.Select(static data => (Data: data, Item: EquipManager.Instance.GetEquipment(data.ItemId)))
		.Where(goods => goods.Item?.part == wear).OrderBy(static goods => goods.Item!.sortValue).Select(static goods => goods.Data);

	public override bool HasGoods => Goods.Any();

	public override void Fill(uint wished) =>
		Fill<VC_Ball, ISItemData>("VC_Ball", Goods, (cell, goods) => cell.SetParams(goods, goods.ItemId == wished));
}
