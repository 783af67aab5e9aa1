/*
 * Fills a heading with the part's icon and name, taking the scroll list's index as the Part value,
 * and shows the store button only for balls and gloves.
 */
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The heading above the balls, gloves or boots.</summary>
public sealed class EquipPartTitle : EquipmentCell
{
	public override void ScrollCellIndex(int idx, object?[] paras) => SetParams((Part)idx);

	public void SetParams(Part part)
	{
		this.SetSprite("EquipTypeImage", EquipPartHelper.GetTexPath(part));
		this.SetText("EquipTypeText", EquipPartHelper.GetString(part));
		this.SetButton("StoreButton", null, () => WardrobeNavigation.ToEquipmentStore(part));
		this.SetShown("StoreButton", part is Part.Ball or Part.Gloves);
	}
}
