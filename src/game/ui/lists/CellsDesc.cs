using System.Numerics;

namespace ZT4.Client;

/// <summary>One row of a list that is made of blocks.</summary>
public sealed class CellsDesc
{
	public readonly List<uint> Ids = [];

	/// <summary>Each cell's middle from the content's upper left corner, x turned round and y down.</summary>
	public readonly List<Vector2> ArchoredPoss = [];

	/// <summary>What shows the row while it is in sight.</summary>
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
