using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>A section of a scrolling list, in which all cells have the same template and size.</summary>
public sealed class LayoutDesc
{
	public Node Prefab { get; init; } = null!;

	public List<uint> Ids { get; init; } = [];

	/// <summary>Parameters that are passed to each cell.</summary>
	public object?[] paras { get; init; } = [];

	/// <summary>The number of columns, or 0 to place all cells in a single row.</summary>
	public int ConstraintCount { get; init; }

	public Vector2 CellSize { get; init; }
	public Vector2 Spacing { get; init; }

	/// <summary>The scroll position at which this section of the list starts, where 1 is the top of the list.</summary>
	public float pos { get; private set; }

	public void SetPosition(float position) => pos = position;
}
