using System.Numerics;

namespace Engine;

/// <summary>Something to see on the canvas.</summary>
public abstract class Graphic : Component, INeedRect
{
	public Colour Colour { get; set; } = Colour.White;

	public float Alpha
	{
		get => Colour.A;
		set => Colour = Colour.Fade(value);
	}

	/// <summary>Whether the pointer meets it. Texts and ornaments let it through.</summary>
	public bool RaycastTarget { get; set; }

	/// <summary>1 shows it without its colours.</summary>
	public float Gray { get; set; }

	Vector2 corner = new(float.NaN);

	internal void Paint(CanvasPainter painter)
	{
		var before = painter.Gray;
		painter.Gray = MathF.Max(before, Gray);
		// What rests is drawn on whole pixels, sharp; what moves glides between them.
		var now = painter.Pixel(Node.Rect!.Min);
		painter.AtRest = float.IsNaN(corner.X) || now == corner;
		corner = now;
		Draw(painter);
		painter.Gray = before;
	}

	protected abstract void Draw(CanvasPainter painter);

	/// <summary>Takes the size of its content.</summary>
	public virtual void SetNativeSize() { }
}
