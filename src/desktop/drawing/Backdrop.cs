using System.Numerics;
using Engine;
using Raylib_cs;

namespace Desktop;

/// <summary>
/// Draws the stadium as a background image, which can be blurred. Software rendering caches the image while the camera isn't moving, and
/// only redraws the area with the animated spectators, one strip per frame.
/// </summary>
/// <param name="sharedBuffer">
/// A multisampled surface that several classes share as a temporary buffer. Software rendering uses it for antialiasing
/// </param>
sealed class Backdrop(MeshPainter painter, RenderQueue queue, SceneryRenderer scenery, Surface sharedBuffer)
{
	const int Strips = 6;

	/// <summary>The vertical resolution at which a blurred stadium is drawn, in pixels.</summary>
	const int BlurredHeight = 360;

	/// <summary>How many pixels are antialiased at a time with software rendering. This limits the size of the multisampled buffer.</summary>
	const int MaxBufferPixels = 1280 * 128;

	/// <summary>
	/// A low-resolution image of the stadium, from which the blurred background is made. Sharp images need other surfaces, because changing
	/// the resolution of a surface would cause a stutter.
	/// </summary>
	readonly Surface lowResolution = new(Surface.Format.Texture);

	/// <summary>The blurred image of the stadium.</summary>
	readonly Surface blurred = new(Surface.Format.ColourOnly);

	/// <summary>The cached image of the stadium, scaled to the resolution of the scene.</summary>
	readonly Surface cachedImage = new(Surface.Format.ColourOnly);

	/// <summary>
	/// The image of the stadium at high graphics quality, with antialiasing. It's a copy of the multisampled buffer, so it needs no depth
	/// buffer of its own.
	/// </summary>
	readonly Surface antialiasedImage = new(Surface.Format.ColourOnly);

	/// <summary>The image of the stadium at low graphics quality, without antialiasing.</summary>
	readonly Surface aliasedImage = new(Surface.Format.Texture);

	/// <summary>
	/// The multisampled buffer for antialiasing the stadium on a graphics card. Software rendering uses a buffer that is shared with other
	/// classes instead.
	/// </summary>
	readonly Surface ownBuffer = new(Surface.Format.Multisampled);

	readonly Blur blur = new(painter);
	(Matrix4x4 ViewProjection, PixelRect FullArea, Stadium? Stadium, bool ShowsCrowd, bool IsHighQuality, bool IsBlurred) view;
	int sceneryHash, nextStrip;
	PixelRect crowdArea;
	bool isCached;

	Surface StadiumImage => IsBlurred ? lowResolution : view.IsHighQuality ? antialiasedImage : aliasedImage;

	Surface Buffer => painter.Gpu.IsHardware ? ownBuffer : sharedBuffer;

	/// <summary>
	/// Whether the image of the stadium is blurred. In this case, it includes the goal net, so that the net is blurred as well.
	/// </summary>
	bool IsBlurred => view.IsBlurred;

	/// <summary>
	/// Updates the background image of the stadium. Returns false if the camera is moving and the stadium isn't blurred. The caller then has
	/// to draw the stadium itself.
	/// </summary>
	public bool Update(CameraView eye)
	{
		var hasViewChanged = UpdateView(eye);
		if (IsBlurred)
			eye = new(eye.Camera, new(0, 0, BlurredHeight * eye.FullArea.Width / eye.FullArea.Height, BlurredHeight));
		painter.SetCamera(eye, queue.Light);

		var wasCached = isCached;
		isCached = !painter.Gpu.IsHardware && !hasViewChanged && !UpdateSceneryHash(eye);
		if (isCached && wasCached)
			DrawStrip(eye);
		else if (isCached || IsBlurred)
			DrawAll(eye);
		return isCached || IsBlurred;
	}

	/// <summary>Stores what the camera sees. Returns whether it has changed since the last frame.</summary>
	bool UpdateView(in CameraView eye)
	{
		var last = view;
		view = (IsNearlyEqual(eye.ViewProjection, last.ViewProjection) ? last.ViewProjection : eye.ViewProjection, eye.FullArea,
			eye.SeesStadium ? queue.Stadium : null, Crowd.Visible, Screen.HighQuality, eye.Camera.BlursStadium);
		return view != last;
	}

	/// <summary>
	/// Calculates a hash of all stadium parts outside the spectators' area. Returns whether it has changed, so that the cached image is
	/// outdated.
	/// </summary>
	bool UpdateSceneryHash(in CameraView eye)
	{
		if (!isCached)
			crowdArea = Crowd.Visible && view.Stadium?.Crowd is { } crowd ? crowd.GetScreenArea(eye) : default;
		HashCode hash = new();
		foreach (var item in queue.Scenery)
			if (eye.AreaOf(item.Bounds) is var area && area.Intersect(crowdArea) != area
				&& (IsBlurred || (item.Kind & SceneryRenderer.Nets) == 0))
				hash.Add((item.Part, item.WorldMatrix, item.Colour, item.Renderer.Texture, item.Renderer.Texture?.Version,
					(item.Kind & SceneryRenderer.Nets) == 0 ? item.Part.Version : 0));
		var last = sceneryHash;
		sceneryHash = hash.ToHashCode();
		return sceneryHash != last;
	}

	/// <summary>
	/// Whether two camera matrices differ by less than a tenth of a pixel. The camera then counts as not moving, because a camera that slows
	/// down gradually never reaches its target exactly.
	/// </summary>
	static bool IsNearlyEqual(in Matrix4x4 one, in Matrix4x4 other) =>
		(one - other) is var gap && gap.X.Length() + gap.Y.Length() + gap.Z.Length() + gap.W.Length() / 10 < 0.0002f;

	/// <summary>Draws the cached image of the stadium on the current surface.</summary>
	public void Blit() => painter.Blit(isCached ? cachedImage : blurred);

	void DrawAll(in CameraView eye)
	{
		view.Stadium?.Crowd?.UpdateAnimations();
		Draw(eye, eye.FullArea, Screen.HighQuality && (isCached || painter.Gpu.IsHardware));
		UpdateCachedImage(eye.FullArea);
		nextStrip = 0;
	}

	void DrawStrip(in CameraView eye)
	{
		if (crowdArea.Empty)
			return;
		if (nextStrip == 0)
			view.Stadium?.Crowd?.UpdateAnimations();
		var (left, width) = (crowdArea.Left, crowdArea.Width);
		var strip = crowdArea with { Left = left + width * nextStrip / Strips, Right = left + width * (nextStrip + 1) / Strips };
		Draw(eye, strip, Screen.HighQuality && !IsBlurred);
		nextStrip = (nextStrip + 1) % Strips;
		if (nextStrip == 0)
			UpdateCachedImage(crowdArea);
	}

	void Draw(in CameraView eye, PixelRect area, bool antialias)
	{
		// The spectators are redrawn in several strips. If their area is very narrow, some strips are empty, so there is nothing to draw.
		if (area.Empty)
			return;
		StadiumImage.Resize(eye.FullArea.Width, eye.FullArea.Height);
		var surface = antialias ? Buffer.ResizeLike(StadiumImage) : StadiumImage;
		var inParts = antialias && !painter.Gpu.IsHardware;
		var columns = inParts ? Math.Min(area.Width, Surface.BufferWidthStep) : area.Width;
		var rows = inParts ? MaxBufferPixels / columns : area.Height;
		for (var bottom = area.Bottom; bottom < area.Top; bottom += rows)
			for (var left = area.Left; left < area.Right; left += columns)
			{
				var part = new PixelRect(left, bottom, left + columns, bottom + rows).Intersect(area);
				surface.Begin(part);
				Surface.Clear(queue.Light.HazeColour);
				scenery.DrawWithoutNets(eye, antialias, part);
				if (IsBlurred)
					scenery.DrawNets(eye, part);
				if (antialias)
					Buffer.CopyTo(StadiumImage, part);
			}
	}

	void UpdateCachedImage(PixelRect area)
	{
		if (IsBlurred)
			blur.Apply(StadiumImage, blurred, Blur.MaxFastRadius, area);
		if (!isCached)
			return;
		// Scale the cached image to the resolution of the scene once, instead of each time it's drawn.
		cachedImage.Resize(view.FullArea.Width, view.FullArea.Height).Begin();
		Raylib.SetTextureFilter(cachedImage.Texture, TextureFilter.Point);
		if (IsBlurred)
			painter.Blit(blurred, painter.Shaders.Blit, area.RelativeTo(StadiumImage.FullArea));
		else
			StadiumImage.CopyTo(cachedImage, area);
	}
}
