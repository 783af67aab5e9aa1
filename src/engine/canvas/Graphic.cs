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

	/// <summary>What its control shows in place of <see cref="Colour"/>; null for that.</summary>
	public Colour? StateColour { get; internal set; }

	Vector2 corner, screen;
	float zoom, sharpZoom;

	internal void Paint(CanvasPainter painter)
	{
		var before = painter.Gray;
		painter.Gray = MathF.Max(before, Gray);
		// What rests is drawn on whole pixels, sharp; what moves glides between them.
		var now = painter.Pixel(Node.Rect!.Min);
		painter.SnapsToPixels = now == corner || screen != Screen.Size;
		(corner, screen) = (now, Screen.Size);
		painter.Scale = painter.CanvasScale * SettledZoom(painter.Zoom);
		Draw(painter);
		painter.Gray = before;
	}

	// It is painted for the size at which it has come to rest, and pulled while it grows or shrinks.
	float SettledZoom(float now)
	{
		const float Least = 0.25f, Most = 4;
		if (sharpZoom == 0)
			sharpZoom = 1;
		else if (now == zoom && now is >= Least and <= Most)
			sharpZoom = now;
		zoom = now;
		return sharpZoom;
	}

	protected abstract void Draw(CanvasPainter painter);

	/// <summary>Takes the size of its content.</summary>
	public virtual void SetNativeSize() { }
}
