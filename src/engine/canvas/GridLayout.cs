using System.Numerics;

namespace Engine;

/// <summary>Children of one size in rows and columns.</summary>
public sealed class GridLayout : Component, INeedRect, ILayout
{
	public Vector2 CellSize { get; set; } = new(100);

	public Vector2 Spacing { get; set; }

	/// <summary>Left, right, top, bottom.</summary>
	public Vector4 Padding { get; set; }

	/// <summary>0 takes as many as the width holds.</summary>
	public int Columns { get; set; }

	int ColumnsIn(UIRect own) => Columns > 0 ? Columns : Math.Max(1, (int)((own.SizeDelta.X + (own.AnchorMax.X - own.AnchorMin.X) * (own.Parent?.Size.X ?? 0) - Padding.X - Padding.Y + Spacing.X + 0.01f) / (CellSize.X + Spacing.X)));

	static int Count(UIRect own) => own.Node.Children.Count(c => c.Active && c.Rect != null);

	public Vector2 Preferred(UIRect own)
	{
		var columns = ColumnsIn(own);
		var rows = (Count(own) + columns - 1) / columns;
		return new(Padding.X + Padding.Y + columns * (CellSize.X + Spacing.X) - Spacing.X, Padding.Z + Padding.W + MathF.Max(0, rows * (CellSize.Y + Spacing.Y) - Spacing.Y));
	}

	public void Arrange(UIRect own)
	{
		var columns = ColumnsIn(own);
		var i = 0;
		foreach (var child in own.Node.Children)
		{
			if (!child.Active || child.Rect is not { } rect)
				continue;
			(rect.AnchorMin, rect.AnchorMax, rect.SizeDelta) = (new(0, 1), new(0, 1), CellSize);
			var corner = new Vector2(Padding.X + i % columns * (CellSize.X + Spacing.X), -Padding.Z - i / columns * (CellSize.Y + Spacing.Y));
			rect.AnchoredPosition = corner + new Vector2(CellSize.X * rect.Pivot.X, -CellSize.Y * (1 - rect.Pivot.Y));
			i++;
		}
	}
}
