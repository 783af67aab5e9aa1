using System.Numerics;

namespace Engine;

/// <summary>Base class for images, texts and other visible components of the canvas.</summary>
public abstract class Graphic : Component, INeedRect
{
	public Colour Colour { get; set; } = Colour.White;

	public float Alpha
	{
		get => Colour.A;
		set => Colour = Colour.WithAlpha(value);
	}

	/// <summary>Whether this graphic receives pointer events. If false, the widgets behind it do.</summary>
	public bool RaycastTarget { get; set; }

	/// <summary>How much the graphic is desaturated, from 0 (normal) to 1 (gray).</summary>
	public float Gray { get; set; }

	/// <summary>The text colour for the current state of the widget, such as disabled, or null to use <see cref="Colour"/>.</summary>
	public Colour? StateColour { get; internal set; }

	Vector2 corner, screen;
	float zoom, sharpZoom;

	internal void Paint(CanvasPainter painter)
	{
		var before = painter.Gray;
		painter.Gray = MathF.Max(before, Gray);
		// Align graphics to whole pixels to make them look sharp, but not while they are moving, because they would jitter.
		var now = painter.Pixel(Node.Rect!.Min);
		painter.SnapsToPixels = now == corner || screen != Screen.Size;
		(corner, screen) = (now, Screen.Size);
		painter.Scale = painter.CanvasScale * SettledZoom(painter.Zoom);
		Draw(painter);
		painter.Gray = before;
	}

	// Returns the scale at which to render texts and images. It stays the same during an animation, so that they don't have to be rendered
	// again in each frame.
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

	/// <summary>Resizes the graphic to fit its content.</summary>
	public virtual void SetNativeSize() { }
}
