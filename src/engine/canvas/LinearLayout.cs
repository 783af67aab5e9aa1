using System.Numerics;

namespace Engine;

/// <summary>Arranges children in a row or a column.</summary>
public sealed class LinearLayout : Layout
{
	public bool Horizontal { get; set => Set(ref field, value); }

	public float Spacing { get; set => Set(ref field, value); }

	/// <summary>The padding: left, right, top, bottom.</summary>
	public Vector4 Padding { get; set => Set(ref field, value); }

	/// <summary>How the children are aligned if they don't fill the available space.</summary>
	public TextAlign Align { get; set => Set(ref field, value); } = TextAlign.UpperLeft;

	/// <summary>Whether children are stretched to the full width of a vertical layout, or to the full height of a horizontal layout.</summary>
	public bool Fill { get; set => Set(ref field, value); }

	static IEnumerable<UIRect> VisibleChildren(UIRect container) =>
		container.Node.Children.Where(c => c.Active && c.Rect != null).Select(c => c.Rect!);

	public override Vector2 Preferred(UIRect container)
	{
		var size = Vector2.Zero;
		var count = 0;
		foreach (var child in VisibleChildren(container))
		{
			var childSize = AnchorAndMeasure(child, container);
			size = Horizontal
				? new(size.X + childSize.X, MathF.Max(size.Y, childSize.Y))
				: new(MathF.Max(size.X, childSize.X), size.Y + childSize.Y);
			count++;
		}
		var gaps = Spacing * Math.Max(0, count - 1);
		return size + new Vector2(Padding.X + Padding.Y + (Horizontal ? gaps : 0), Padding.Z + Padding.W + (Horizontal ? 0 : gaps));
	}

	public override void Arrange(UIRect container)
	{
		var unusedSpace = container.Size - Preferred(container);
		var x = Padding.X + (Horizontal ? AlignX() * MathF.Max(0, unusedSpace.X) : 0);
		var y = Padding.Z + (Horizontal ? 0 : AlignY() * MathF.Max(0, unusedSpace.Y));
		var inner = InnerSize(container);
		foreach (var child in VisibleChildren(container))
		{
			var size = AnchorAndMeasure(child, container);
			var left = Horizontal ? x : x + AlignX() * (inner.X - size.X);
			var top = Horizontal ? y + AlignY() * (inner.Y - size.Y) : y;
			child.AnchoredPosition = new(left + size.X * child.Pivot.X, -top - size.Y * (1 - child.Pivot.Y));
			if (Horizontal)
				x += size.X + Spacing;
			else
				y += size.Y + Spacing;
		}
	}

	Vector2 InnerSize(UIRect container) => container.Size - new Vector2(Padding.X + Padding.Y, Padding.Z + Padding.W);

	// Set the child's width first, because its height may depend on it.
	Vector2 AnchorAndMeasure(UIRect child, UIRect container)
	{
		(child.AnchorMin, child.AnchorMax) = (new(0, 1), new(0, 1));
		if (Fill)
			child.SizeDelta = Horizontal
				? child.SizeDelta with { Y = InnerSize(container).Y }
				: child.SizeDelta with { X = InnerSize(container).X };
		return child.Size * child.TemplateScale;
	}

	float AlignX() => Align is TextAlign.Center or TextAlign.UpperCenter or TextAlign.LowerCenter ? 0.5f
		: Align is TextAlign.Right or TextAlign.UpperRight or TextAlign.LowerRight ? 1
		: 0;

	float AlignY() => Align is TextAlign.Left or TextAlign.Center or TextAlign.Right ? 0.5f
		: Align is TextAlign.LowerLeft or TextAlign.LowerCenter or TextAlign.LowerRight ? 1
		: 0;
}
