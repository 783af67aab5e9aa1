using System.Numerics;

namespace Engine;

/// <summary>Draws a texture on the canvas, such as a portrait or the view of a camera.</summary>
public sealed class RawImage : Graphic
{
	public Texture? Texture { get; set; }

	/// <summary>The visible part of the texture as left, top, width and height, from 0 to 1.</summary>
	public Vector4 UvRect { get; set; } = new(0, 0, 1, 1);

	public override void SetNativeSize()
	{
		if (Texture != null)
			Node.Rect!.Size = Texture.Size * Bitmaps.UnitsPerPixel;
	}

	protected override void Draw(CanvasPainter painter)
	{
		if (Texture != null)
			painter.DrawRectangle(Texture, Node.Rect!.Min, Node.Rect.Max,
				new(UvRect.X, UvRect.Y), new(UvRect.X + UvRect.Z, UvRect.Y + UvRect.W), Colour);
	}
}
