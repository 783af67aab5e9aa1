namespace ZT4.Client;

/// <summary>Keeps the first numbers away from the list's upper edge.</summary>
public sealed class VC_NumberEmpty : EquipmentCell
{
	public override void ScrollCellIndex(int idx, object?[] paras)
	{
	}
}
