using Engine;

namespace Helper;

/// <summary>Arranges the children of a UI element from top to bottom.</summary>
public static class EasyLayoutHelper
{
	public static void EasyLayout(Node parent) => StackChildren(parent, GetHeightWithChildHaveGrid);

	static void StackChildren(Node parent, Func<Node, float> getHeight)
	{
		float totalHeight = 0;
		foreach (var child in parent.Children)
		{
			if (!child.Active || child.Rect is not { } rect)
				continue;
			(rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (new(0, 1), new(1, 1), new(0, 1));
			rect.AnchoredPosition = rect.AnchoredPosition with { Y = -totalHeight };
			totalHeight += getHeight(child);
		}
		parent.Rect!.Height = totalHeight;
	}

	/// <summary>
	/// Returns the height of a group of items, which consists of a heading and a grid. Also resizes the grid to fit its items. Returns 0 if
	/// there is no grid.
	/// </summary>
	public static float GetHeightWithChildHaveGrid(Node t)
	{
		float totalHeight = 0;
		foreach (var child in t.Children)
		{
			if (child.Get<GridLayout>() is not { } grid)
			{
				totalHeight += child.Rect!.Height;
				continue;
			}
			if (child.Children.Count == 0)
				return t.Rect!.Height;
			var rows = MathF.Ceiling((float)child.Children.Count / Math.Max(1, grid.Columns));
			child.Rect!.Height = grid.CellSize.Y * rows + grid.Padding.Z + grid.Padding.W + grid.Spacing.Y * (rows - 1);
			return totalHeight + child.Rect.Height;
		}
		return 0;
	}
}
