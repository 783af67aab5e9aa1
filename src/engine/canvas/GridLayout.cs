using System.Numerics;

namespace Engine;

/// <summary>Arranges children of equal size in rows and columns.</summary>
public sealed class GridLayout : Layout
{
	public Vector2 CellSize { get; set => Set(ref field, value); } = new(100);

	public Vector2 Spacing { get; set => Set(ref field, value); }

	/// <summary>The padding: left, right, top, bottom.</summary>
	public Vector4 Padding { get; set => Set(ref field, value); }

	/// <summary>The number of columns, or 0 to fit as many as possible into the width.</summary>
	public int Columns { get; set => Set(ref field, value); }

	/// <summary>
	/// The number of rows, or 0 to add as many rows as needed. If the number of rows is fixed, the grid adds columns as needed and ignores
	/// <see cref="Columns"/>.
	/// </summary>
	public int Rows { get; set => Set(ref field, value); }

	/// <summary>Whether children fill the grid column by column instead of row by row.</summary>
	public bool Downwards { get; set => Set(ref field, value); }

	/// <summary>Whether the children of an incomplete last row are centred.</summary>
	public bool CentersLastRow { get; set => Set(ref field, value); }

	(int Columns, int Rows) CountCells(UIRect container)
	{
		var count = container.Node.Children.Count(static c => c.Active && c.Rect != null);
		if (Rows > 0)
			return (Math.Max(1, (count + Rows - 1) / Rows), Rows);
		var columns = Columns > 0
			? Columns
			: Math.Max(1, (int)((container.Width - Padding.X - Padding.Y + Spacing.X + 0.01f) / (CellSize.X + Spacing.X)));
		return (columns, (count + columns - 1) / columns);
	}

	public override Vector2 Preferred(UIRect container)
	{
		var (columns, rows) = CountCells(container);
		return new(Padding.X + Padding.Y + columns * (CellSize.X + Spacing.X) - Spacing.X,
			Padding.Z + Padding.W + MathF.Max(0, rows * (CellSize.Y + Spacing.Y) - Spacing.Y));
	}

	public override void Arrange(UIRect container)
	{
		var (columns, rows) = CountCells(container);
		var count = container.Node.Children.Count(static c => c.Active && c.Rect != null);
		var i = 0;
		foreach (var child in container.Node.Children)
		{
			if (!child.Active || child.Rect is not { } rect)
				continue;
			(rect.AnchorMin, rect.AnchorMax, rect.SizeDelta) = (new(0, 1), new(0, 1), CellSize);
			var (column, row) = Downwards ? (i / rows, i % rows) : (i % columns, i / columns);
			var emptyCells = CentersLastRow && !Downwards && row == rows - 1 ? columns * rows - count : 0;
			var corner = new Vector2(Padding.X + (column + emptyCells / 2f) * (CellSize.X + Spacing.X),
				-Padding.Z - row * (CellSize.Y + Spacing.Y));
			rect.AnchoredPosition = corner + new Vector2(CellSize.X * rect.Pivot.X, -CellSize.Y * (1 - rect.Pivot.Y));
			i++;
		}
	}
}
