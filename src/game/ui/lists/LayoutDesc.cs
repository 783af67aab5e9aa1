using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>A block of a list. All of its cells have the same template and size.</summary>
public sealed class LayoutDesc
{
	public Node Prefab { get; init; } = null!;

	public List<uint> Ids { get; init; } = [];

	/// <summary>Parameters that are passed to each cell.</summary>
	public object?[] paras { get; init; } = [];

	/// <summary>The number of columns. If it's 0, all cells are in a single row.</summary>
	public int ConstraintCount { get; init; }

	public Vector2 CellSize { get; init; }
	public Vector2 Spacing { get; init; }

	/// <summary>The scroll position at which the block starts, where 1 is the top of the list. Set when the list is filled.</summary>
	public float pos { get; private set; }

	public void SetPosition(float position) => pos = position;
}
