using System.Numerics;
using Engine;

namespace ZT4.UI;

/// <summary>Dims the screen round a hole: the borders of its sprite lie round the target, and their outer rim reaches to the edges.</summary>
public sealed class GuideBlockImage : Image
{
	/// <summary>Pixels of the sprite's rim that stay unused: they blend with what lies beside the picture.</summary>
	const float Rim = 1;

	UIRect? blockRectTransform;

	/// <summary>How much larger than its target the hole is.</summary>
	public float MaskScale { get; set; } = 1;

	/// <summary>Canvas units from the target's edge to the outer edge of the sprite.</summary>
	public float Margin { get; set; }

	/// <summary>Without a target nothing is dimmed.</summary>
	public void SetBlockRectTransform(UIRect? rectTransform) => blockRectTransform = rectTransform;

	protected override void Draw(CanvasPainter painter)
	{
		if (blockRectTransform is not { } target || Sprite is not { } sprite)
			return;
		var centre = Node.ToLocal(target.Node.Position).AsVector2() + (target.Min + target.Max) / 2;
		var half = Vector2.Max(target.Size / 2 * MaskScale + new Vector2(Margin), new(sprite.Border.X));
		var pixels = sprite.Size * painter.Scale;
		var texture = sprite.GetTexture((int)pixels.X, (int)pixels.Y);

		var (border, share, rim) = (sprite.Border.X, sprite.Border.X / sprite.Size.X, Rim / texture.Width);
		Span<float> x = stackalloc float[6], y = stackalloc float[6];
		Cut(x, Node.Rect!.Min.X, Node.Rect.Max.X, centre.X, half.X, border);
		Cut(y, Node.Rect.Min.Y, Node.Rect.Max.Y, centre.Y, half.Y, border);
		ReadOnlySpan<float> u = [rim, rim, share, 1 - share, 1 - rim, 1 - rim];
		for (var i = 0; i < 5; i++)
			for (var j = 0; j < 5; j++)
				if ((i, j) != (2, 2) && x[i + 1] > x[i] && y[j + 1] > y[j])
					painter.Quad(texture, new(x[i], y[j]), new(x[i + 1], y[j + 1]), new(u[i], 1 - u[j + 1]), new(u[i + 1], 1 - u[j]), Colour);
	}

	/// <summary>The six lines along one axis: edge of the screen, sprite, hole, and back again.</summary>
	static void Cut(Span<float> lines, float min, float max, float centre, float half, float border) =>
		((ReadOnlySpan<float>)[min, centre - half, centre - half + border, centre + half - border, centre + half, max]).CopyTo(lines);
}
