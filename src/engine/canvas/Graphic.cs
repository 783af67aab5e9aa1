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

	Vector2 lastCorner, lastScreenSize;
	float lastZoom, renderZoom;

	internal void Paint(CanvasPainter painter)
	{
		var parentGray = painter.Gray;
		painter.Gray = MathF.Max(parentGray, Gray);
		// Align graphics to whole pixels to make them look sharp, but not while they are moving, because they would jitter.
		var currentCorner = painter.Pixel(Node.Rect!.Min);
		painter.SnapsToPixels = currentCorner == lastCorner || lastScreenSize != Screen.Size;
		(lastCorner, lastScreenSize) = (currentCorner, Screen.Size);
		painter.Scale = painter.CanvasScale * SettledZoom(painter.Zoom);
		Draw(painter);
		painter.Gray = parentGray;
	}

	// Returns the scale at which to render texts and images. It stays the same during an animation, so that they don't have to be rendered
	// again in each frame.
	float SettledZoom(float currentZoom)
	{
		const float MinZoom = 0.25f, MaxZoom = 4;
		if (renderZoom == 0)
			renderZoom = 1;
		else if (currentZoom == lastZoom && currentZoom is >= MinZoom and <= MaxZoom)
			renderZoom = currentZoom;
		lastZoom = currentZoom;
		return renderZoom;
	}

	protected abstract void Draw(CanvasPainter painter);

	/// <summary>Resizes the graphic to fit its content.</summary>
	public virtual void SetNativeSize() { }
}
