using System.Numerics;
using Engine;
using Raylib_cs;

namespace Desktop;

/// <summary>
/// Draws the stadium as a background image, which can be blurred. Software rendering caches the image while the camera isn't moving, and
/// only redraws the area with the animated spectators, one strip per frame.
/// </summary>
/// <param name="spare">
/// A multisampled surface that several classes share as a temporary buffer. Software rendering uses it for antialiasing
/// </param>
sealed class Backdrop(MeshPainter painter, RenderQueue queue, SceneryRenderer scenery, Surface spare)
{
	const int Strips = 6;

	/// <summary>The vertical resolution at which a blurred stadium is drawn, in pixels.</summary>
	const int SoftHeight = 360;

	/// <summary>How many pixels are antialiased at a time with software rendering. This limits the size of the multisampled buffer.</summary>
	const int SheetPixels = 1280 * 128;

	/// <summary>
	/// A low-resolution image of the stadium, from which the blurred background is made. Sharp images need other surfaces, because changing
	/// the resolution of a surface would cause a stutter.
	/// </summary>
	readonly Surface soft = new(Surface.Format.Texture);

	/// <summary>The blurred image of the stadium.</summary>
	readonly Surface blurred = new(Surface.Format.ColourOnly);

	/// <summary>The cached image of the stadium, scaled to the resolution of the scene.</summary>
	readonly Surface shown = new(Surface.Format.ColourOnly);

	/// <summary>
	/// The image of the stadium at high graphics quality, with antialiasing. It's a copy of the multisampled buffer, so it needs no depth
	/// buffer of its own.
	/// </summary>
	readonly Surface antialiased = new(Surface.Format.ColourOnly);

	/// <summary>The image of the stadium at low graphics quality, without antialiasing.</summary>
	readonly Surface plain = new(Surface.Format.Texture);

	/// <summary>
	/// The multisampled buffer for antialiasing the stadium on a graphics card. Software rendering uses a buffer that is shared with other
	/// classes instead.
	/// </summary>
	readonly Surface ownBuffer = new(Surface.Format.Multisampled);

	readonly Blur blur = new(painter);
	(Matrix4x4 ToCube, PixelRect Whole, Stadium? Stadium, bool Crowd, bool Fine, bool Soft) view;
	int outsideHash, strip;
	PixelRect band;
	bool isCached;

	Surface Drawn => Soft ? soft : view.Fine ? antialiased : plain;

	Surface Buffer => painter.Gpu.IsHardware ? ownBuffer : spare;

	/// <summary>
	/// Whether the image of the stadium is blurred. In this case, it includes the goal net, so that the net is blurred as well.
	/// </summary>
	bool Soft => view.Soft;

	/// <summary>
	/// Updates the background image of the stadium. Returns false if the camera is moving and the stadium isn't blurred. The caller then has
	/// to draw the stadium itself.
	/// </summary>
	public bool Update(CameraView eye)
	{
		var now = (IsNearlyEqual(eye.ViewProjection, view.ToCube) ? view.ToCube : eye.ViewProjection, eye.FullArea,
			eye.SeesStadium ? queue.Stadium : null, Crowd.Visible, Screen.HighQuality, eye.Camera.BlursStadium);
		var isUnchanged = now == view;
		view = now;
		if (Soft)
			eye = new(eye.Camera, new(0, 0, SoftHeight * eye.FullArea.Width / eye.FullArea.Height, SoftHeight));
		painter.SetCamera(eye, queue.Light);
		if (isUnchanged && !isCached)
			band = Crowd.Visible && view.Stadium?.Crowd is { } crowd ? crowd.GetScreenArea(eye) : default;
		if (isUnchanged && Outside(eye) is var outside && outside != outsideHash)
			(outsideHash, isUnchanged) = (outside, false);

		var begins = !(isUnchanged && isCached);
		isCached = isUnchanged && !painter.Gpu.IsHardware;
		if (!begins)
			DrawStrip(eye);
		else if (isCached || Soft)
			DrawAll(eye);
		return isCached || Soft;
	}

	/// <summary>
	/// Whether two camera matrices differ by less than a tenth of a pixel. The camera then counts as not moving, because a camera that slows
	/// down gradually never reaches its target exactly.
	/// </summary>
	static bool IsNearlyEqual(in Matrix4x4 one, in Matrix4x4 other) =>
		(one - other) is var gap && gap.X.Length() + gap.Y.Length() + gap.Z.Length() + gap.W.Length() / 10 < 0.0002f;

	/// <summary>Draws the cached image of the stadium on the current surface.</summary>
	public void Blit() => painter.Blit(isCached ? shown : blurred);

	/// <summary>Returns a hash of all stadium parts outside the spectator area. If the hash changes, the cached image is outdated.</summary>
	int Outside(in CameraView eye)
	{
		HashCode all = new();
		foreach (var item in queue.Scenery)
			if (eye.AreaOf(item.Bounds) is var area && area.Intersect(band) != area && (Soft || (item.Kind & SceneryRenderer.Nets) == 0))
				all.Add((item.Part, item.WorldMatrix, item.Colour, item.Renderer.Texture, item.Renderer.Texture?.Version,
					(item.Kind & SceneryRenderer.Nets) == 0 ? item.Part.Version : 0));
		return all.ToHashCode();
	}

	void DrawAll(in CameraView eye)
	{
		view.Stadium?.Crowd?.UpdateAnimations();
		Draw(eye, eye.FullArea, Screen.HighQuality && (isCached || painter.Gpu.IsHardware));
		Show(eye.FullArea);
		strip = 0;
	}

	void DrawStrip(in CameraView eye)
	{
		if (band.Empty)
			return;
		if (strip == 0)
			view.Stadium?.Crowd?.UpdateAnimations();
		Draw(eye, band with { Left = band.Left + band.Width * strip / Strips, Right = band.Left + band.Width * (strip + 1) / Strips },
			Screen.HighQuality && !Soft);
		strip = (strip + 1) % Strips;
		if (strip == 0)
			Show(band);
	}

	void Draw(in CameraView eye, PixelRect area, bool fine)
	{
		// The spectators are redrawn in several strips. If their area is very narrow, some strips are empty, so there is nothing to draw.
		if (area.Empty)
			return;
		Drawn.Resize(eye.FullArea.Width, eye.FullArea.Height);
		var surface = fine ? Buffer.ResizeLike(Drawn) : Drawn;
		var inParts = fine && !painter.Gpu.IsHardware;
		var columns = inParts ? Math.Min(area.Width, Surface.BufferWidthStep) : area.Width;
		var rows = inParts ? SheetPixels / columns : area.Height;
		for (var bottom = area.Bottom; bottom < area.Top; bottom += rows)
			for (var left = area.Left; left < area.Right; left += columns)
			{
				var part = new PixelRect(left, bottom, left + columns, bottom + rows).Intersect(area);
				surface.Begin(part);
				Surface.Clear(queue.Light.HazeColour);
				scenery.DrawWithoutNets(eye, fine, part);
				if (Soft)
					scenery.DrawNets(eye, part);
				if (fine)
					Buffer.CopyTo(Drawn, part);
			}
	}

	void Show(PixelRect area)
	{
		if (Soft)
			blur.Apply(Drawn, blurred, Blur.MaxFastRadius, area);
		if (!isCached)
			return;
		// Scale the cached image to the resolution of the scene once, instead of each time it's drawn.
		shown.Resize(view.Whole.Width, view.Whole.Height).Begin();
		Raylib.SetTextureFilter(shown.Texture, TextureFilter.Point);
		if (Soft)
			painter.Blit(blurred, painter.Shaders.Blit, area.RelativeTo(Drawn.FullArea));
		else
			Drawn.CopyTo(shown, area);
	}
}
