namespace ZT4.Client;

/// <summary>An empty cell that adds space at the top of the list of jersey numbers.</summary>
public sealed class VC_NumberEmpty : EquipmentCell
{
	public override void ScrollCellIndex(int idx, object?[] paras)
	{
	}
}
