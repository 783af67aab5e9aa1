using System.Numerics;

namespace Engine;

/// <summary>A radar chart: a filled polygon in which the distance of each corner from the centre represents a value.</summary>
public sealed class Chart : Graphic
{
	/// <summary>
	/// The distance of each corner of the chart from the centre, clockwise from the top. 1 is half the width of the chart's rectangle.
	/// </summary>
	public float[] Corners { get; set; } = [1, 1, 1, 1, 1];

	/// <summary>The width of the outline, in canvas units. 0 draws no outline.</summary>
	public float Line { get; set; }

	public Colour LineColour { get; set; } = Colour.White;

	protected override void Draw(CanvasPainter painter)
	{
		var (middle, half) = ((Node.Rect!.Min + Node.Rect.Max) / 2, Node.Rect.Width / 2);
		for (var i = 0; i < Corners.Length; i++)
		{
			Vector2 a = Corner(i), b = Corner((i + 1) % Corners.Length);
			painter.DrawQuad(Image.White, middle, a, b, middle, Vector2.Zero, Vector2.One, Colour);
			if (Line <= 0)
				continue;
			var halfWidth = Vector2.Normalize(new(b.Y - a.Y, a.X - b.X)) * Line / 2;
			painter.DrawQuad(Image.White, a - halfWidth, a + halfWidth, b + halfWidth, b - halfWidth, Vector2.Zero, Vector2.One, LineColour);
		}

		Vector2 Corner(int i) =>
			middle + half * Corners[i] * new Vector2(MathF.Sin(i * MathF.Tau / Corners.Length), MathF.Cos(i * MathF.Tau / Corners.Length));
	}
}
