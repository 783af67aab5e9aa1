using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>A block of a list: cells of one template and size.</summary>
public sealed class LayoutDesc
{
	public Node Prefab { get; init; } = null!;

	public List<uint> Ids { get; init; } = [];

	/// <summary>Handed to every cell.</summary>
	public object?[] paras { get; init; } = [];

	/// <summary>Columns; 0 puts all into one row.</summary>
	public int ConstraintCount { get; init; }

	public Vector2 CellSize { get; init; }
	public Vector2 Spacing { get; init; }

	/// <summary>The scroll position (1 is the top) that shows the block's beginning. Set when the list is filled.</summary>
	public float pos { get; private set; }

	public void SetPosition(float position) => pos = position;
}
