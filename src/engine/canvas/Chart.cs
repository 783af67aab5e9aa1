using System.Numerics;

namespace Engine;

/// <summary>A filled polygon around the middle of its rectangle. Each corner has its own distance, as a share of the rectangle's half width.</summary>
public sealed class Chart : Graphic
{
	/// <summary>One for each corner, clockwise from the top.</summary>
	public float[] Corners { get; set; } = [1, 1, 1, 1, 1];

	/// <summary>Width of the line round it, in canvas units; 0 for none.</summary>
	public float Line { get; set; }

	public Colour LineColour { get; set; } = Colour.White;

	protected override void Draw(CanvasPainter painter)
	{
		var (middle, half) = ((Node.Rect!.Min + Node.Rect.Max) / 2, Node.Rect.Width / 2);
		for (var i = 0; i < Corners.Length; i++)
		{
			Vector2 a = At(i), b = At((i + 1) % Corners.Length);
			painter.Shape(Image.White, middle, a, b, middle, Vector2.Zero, Vector2.One, Colour);
			if (Line <= 0)
				continue;
			var across = Vector2.Normalize(new(b.Y - a.Y, a.X - b.X)) * Line / 2;
			painter.Shape(Image.White, a - across, a + across, b + across, b - across, Vector2.Zero, Vector2.One, LineColour);
		}

		Vector2 At(int i) => middle + half * Corners[i] * new Vector2(MathF.Sin(i * MathF.Tau / Corners.Length), MathF.Cos(i * MathF.Tau / Corners.Length));
	}
}
