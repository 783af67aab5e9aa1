using System.Numerics;

namespace Engine;

/// <summary>Base class for everything that is visible on the canvas.</summary>
public abstract class Graphic : Component, INeedRect
{
	public Colour Colour { get; set; } = Colour.White;

	public float Alpha
	{
		get => Colour.A;
		set => Colour = Colour.Fade(value);
	}

	/// <summary>Whether the graphic receives pointer events. Texts and decoration usually don't.</summary>
	public bool RaycastTarget { get; set; }

	/// <summary>How much colour is removed, from 0 (normal) to 1 (gray).</summary>
	public float Gray { get; set; }

	/// <summary>The colour for the widget's current state, or null to use <see cref="Colour"/>.</summary>
	public Colour? StateColour { get; internal set; }

	Vector2 corner, screen;
	float zoom, sharpZoom;

	internal void Paint(CanvasPainter painter)
	{
		var before = painter.Gray;
		painter.Gray = MathF.Max(before, Gray);
		// Align graphics to whole pixels while they are still, so that they look sharp. Moving graphics would jitter.
		var now = painter.Pixel(Node.Rect!.Min);
		painter.SnapsToPixels = now == corner || screen != Screen.Size;
		(corner, screen) = (now, Screen.Size);
		painter.Scale = painter.CanvasScale * SettledZoom(painter.Zoom);
		Draw(painter);
		painter.Gray = before;
	}

	// Render text and images at the scale where an animation ends. During the animation, stretch the existing texture.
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
