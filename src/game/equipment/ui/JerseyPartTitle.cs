using Zt4Proto;

namespace ZT4.Client;

/// <summary>The heading above the jerseys or the shorts.</summary>
public sealed class JerseyPartTitle : EquipmentCell
{
	public override void ScrollCellIndex(int idx, object?[] paras) => SetParams((Part)idx);

	public void SetParams(Part part)
	{
		this.SetSprite("JerseyPartImage", EquipPartHelper.GetTexPath(part));
		this.SetText("JerseyPartText", EquipPartHelper.GetString(part));
	}
}
