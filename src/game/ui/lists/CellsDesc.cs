using System.Numerics;

namespace ZT4.Client;

/// <summary>A row of cells in a scrolling list.</summary>
public sealed class CellsDesc
{
	public readonly List<uint> Ids = [];

	public readonly List<Vector2> ArchoredPoss = [];

	/// <summary>The UI elements that currently show the cells of this row. Empty while the row is scrolled out of view.</summary>
	public readonly List<IScrollRectExCallBack1> CallBack1s = [];

	public LayoutDesc? LayoutDesc { get; private set; }

	public void SetBlock(LayoutDesc block) => LayoutDesc = block;

	public float Y => ArchoredPoss[0].Y;

	public float Pitch => LayoutDesc!.CellSize.Y + LayoutDesc.Spacing.Y;

	public void Clear()
	{
		Ids.Clear();
		ArchoredPoss.Clear();
		CallBack1s.Clear();
		LayoutDesc = null;
	}
}
