using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Lays a label, and all below it, over the top of a circle whose middle is the label's own.</summary>
public sealed class CurvedText : Component, ICanvasEffect
{
	/// <summary>Above 0 the text is bent less: a line further out.</summary>
	public int step { get; set; }

	/// <summary>Canvas units.</summary>
	public float curvedRadius { get; set; } = 100;

	/// <summary>Above 1 the signs stand wider apart.</summary>
	public float curvedFontSpaceScale { get; set; } = 1;

	public void Begin(CanvasPainter painter) => painter.Bend = Bend;

	Vector2 Bend(Vector2 flat)
	{
		var (sin, cos) = MathF.SinCos(flat.X / curvedRadius * curvedFontSpaceScale / (step * 0.3f + 1));
		return new Vector2(sin, cos) * (curvedRadius + flat.Y);
	}
}
