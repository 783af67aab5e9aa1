using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>A block of a list: cells of one template and size.</summary>
public sealed class LayoutDesc
{
	public Node Prefab = null!;

	public List<uint> Ids = [];

	/// <summary>Handed to every cell.</summary>
	public object?[] paras = [];

	/// <summary>Columns; 0 puts all into one row.</summary>
	public int ConstraintCount;

	public Vector2 CellSize, Spacing;

	/// <summary>The scroll position (1 is the top) that shows the block's beginning. Set when the list is filled.</summary>
	public float pos;
}
