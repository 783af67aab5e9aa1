using System.Numerics;
using Engine;

namespace ZT4.UI;

/// <summary>
/// Darkens the screen except for a bright area around a target. The sprite is drawn as a frame around the target, and its outermost pixels
/// are stretched to the edges of the screen.
/// </summary>
public sealed class GuideBlockImage : Image
{
	/// <summary>How many pixels at the edge of the sprite aren't used, because antialiasing may have made them lighter.</summary>
	const float EdgePixels = 1;

	UIRect? blockRectTransform;

	/// <summary>The size of the bright area, relative to the button or other target that it highlights.</summary>
	public float MaskScale { get; set; } = 1;

	/// <summary>The distance from the target's edge to the outer edge of the sprite, in canvas units.</summary>
	public float Margin { get; set; }

	/// <summary>Sets the target that stays bright while the rest of the screen is dark.</summary>
	public void SetBlockRectTransform(UIRect? rectTransform) => blockRectTransform = rectTransform;

	protected override void Draw(CanvasPainter painter)
	{
		if (blockRectTransform is not { } target || Sprite is not { } sprite)
			return;
		var centre = Node.ToLocal(target.Node.Position).AsVector2() + (target.Min + target.Max) / 2;
		var halfSize = Vector2.Max(target.Size / 2 * MaskScale + new Vector2(Margin), new(sprite.Border.X));
		var textureSize = sprite.Size * painter.Scale;
		var texture = sprite.GetTexture((int)textureSize.X, (int)textureSize.Y);

		var (border, borderShare, edgeShare) = (sprite.Border.X, sprite.Border.X / sprite.Size.X, EdgePixels / texture.Width);
		Span<float> x = stackalloc float[6], y = stackalloc float[6];
		SetGridLines(x, Node.Rect!.Min.X, Node.Rect.Max.X, centre.X, halfSize.X, border);
		SetGridLines(y, Node.Rect.Min.Y, Node.Rect.Max.Y, centre.Y, halfSize.Y, border);
		ReadOnlySpan<float> u = [edgeShare, edgeShare, borderShare, 1 - borderShare, 1 - edgeShare, 1 - edgeShare];
		for (var i = 0; i < 5; i++)
			for (var j = 0; j < 5; j++)
				if ((i, j) != (2, 2) && x[i + 1] > x[i] && y[j + 1] > y[j])
					painter.DrawRectangle(texture, new(x[i], y[j]), new(x[i + 1], y[j + 1]),
						new(u[i], 1 - u[j + 1]), new(u[i + 1], 1 - u[j]), Colour);
	}

	// The dark overlay is drawn as a grid of five by five pieces, with the bright area in the middle. Calculates the positions of the grid
	// lines along one axis.
	static void SetGridLines(Span<float> lines, float min, float max, float centre, float halfSize, float border) =>
		((ReadOnlySpan<float>)[min, centre - halfSize, centre - halfSize + border, centre + halfSize - border, centre + halfSize, max])
			.CopyTo(lines);
}
