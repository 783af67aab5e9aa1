using System.Numerics;
using Engine;
using Raylib_cs;

namespace Desktop;

/// <summary>
/// The stadium as a picture, for a camera that stands still. Only the band in which the spectators move is drawn again,
/// a strip in each frame, and it is shown when it is whole.
/// </summary>
/// <param name="spare">a smooth sheet that nobody needs while the picture is made</param>
sealed class Backdrop(MeshPainter painter, RenderQueue queue, SceneryView scenery, Surface spare)
{
	const int Strips = 6;

	/// <summary>Pixels from bottom to top that a soft stadium is drawn with, in any window.</summary>
	const int SoftHeight = 360;

	/// <summary>So many pixels of a processor's picture are smoothed at once: each takes 32 bytes meanwhile.</summary>
	const int SheetPixels = 1280 * 128;

	/// <summary>A soft one has a surface of its own: to make it again at each change between hub and match would hold a frame up.</summary>
	readonly Surface sharp = new(Surface.Format.Texture), soft = new(Surface.Format.Texture), blurred = new(Surface.Format.ColourOnly), shown = new(Surface.Format.ColourOnly);

	/// <summary>A graphics card has begun the whole scene on the spare one by then.</summary>
	readonly Surface own = new(Surface.Format.Multisampled);

	readonly Blur blur = new(painter);
	(Matrix4x4 ToCube, PixelRect Whole, Stadium? Stadium, bool Crowd, bool Fine, bool Soft) view;
	int still, strip;
	PixelRect band;
	bool kept;

	Surface Drawn => Soft ? soft : sharp;

	Surface Sheet => painter.Gpu.IsHardware ? own : spare;

	/// <summary>It is the blurred stadium behind a figure, with the goal's net in it.</summary>
	bool Soft => view.Soft;

	/// <summary>Goes on with the picture. False when there is none: a sharp one is not made for a view that differs from the last frame's.</summary>
	public bool Update(CameraView eye)
	{
		var now = (IsNearlyEqual(eye.ViewProjection, view.ToCube) ? view.ToCube : eye.ViewProjection, eye.FullArea, eye.SeesStadium ? queue.Stadium : null, Crowd.Visible, Screen.HighQuality, eye.Camera.BlursStadium);
		var stands = now == view;
		view = now;
		if (Soft)
			eye = new(eye.Camera, new(0, 0, SoftHeight * eye.FullArea.Width / eye.FullArea.Height, SoftHeight));
		painter.SetCamera(eye, queue.Light);
		if (stands && !kept)
			band = Crowd.Visible && view.Stadium?.Crowd is { } crowd ? crowd.Band(eye) : default;
		if (stands && Outside(eye) is var outside && outside != still)
			(still, stands) = (outside, false);

		var begins = !(stands && kept);
		kept = stands && !painter.Gpu.IsHardware;
		if (!begins)
			DrawStrip(eye);
		else if (kept || Soft)
			DrawAll(eye);
		return kept || Soft;
	}

	/// <summary>No more than a tenth of a pixel apart: a camera that glides to its place never quite arrives.</summary>
	static bool IsNearlyEqual(in Matrix4x4 one, in Matrix4x4 other) => (one - other) is var gap && gap.X.Length() + gap.Y.Length() + gap.Z.Length() + gap.W.Length() / 10 < 0.0002f;

	/// <summary>Fills what was begun.</summary>
	public void Blit() => painter.Blit(kept ? shown : blurred);

	/// <summary>A number that changes with anything that is not in the band.</summary>
	int Outside(in CameraView eye)
	{
		HashCode all = new();
		foreach (var item in queue.Scenery)
			if (eye.AreaOf(item.Bounds) is var area && area.Intersect(band) != area && (Soft || (item.Kind & SceneryView.Nets) == 0))
				all.Add((item.Part, item.At, item.Colour, item.Renderer.Texture, item.Renderer.Texture?.Version, (item.Kind & SceneryView.Nets) == 0 ? item.Part.Version : 0));
		return all.ToHashCode();
	}

	void DrawAll(in CameraView eye)
	{
		view.Stadium?.Crowd?.Move();
		Draw(eye, eye.FullArea, Screen.HighQuality && (kept || painter.Gpu.IsHardware));
		Show(eye.FullArea);
		strip = 0;
	}

	void DrawStrip(in CameraView eye)
	{
		if (band.Empty)
			return;
		if (strip == 0)
			view.Stadium?.Crowd?.Move();
		Draw(eye, band with { Left = band.Left + band.Width * strip / Strips, Right = band.Left + band.Width * (strip + 1) / Strips }, Screen.HighQuality && !Soft);
		strip = (strip + 1) % Strips;
		if (strip == 0)
			Show(band);
	}

	void Draw(in CameraView eye, PixelRect area, bool fine)
	{
		// Of a very narrow band some strips are.
		if (area.Empty)
			return;
		Drawn.Resize(eye.FullArea.Width, eye.FullArea.Height);
		var surface = fine ? Sheet.ResizeLike(Drawn) : Drawn;
		var inParts = fine && !painter.Gpu.IsHardware;
		var columns = inParts ? Math.Min(area.Width, Surface.SheetWidth) : area.Width;
		var rows = inParts ? SheetPixels / columns : area.Height;
		for (var bottom = area.Bottom; bottom < area.Top; bottom += rows)
			for (var left = area.Left; left < area.Right; left += columns)
			{
				var part = new PixelRect(left, bottom, left + columns, bottom + rows).Intersect(area);
				surface.Begin(part);
				Surface.Clear(queue.Light.HazeColour);
				scenery.DrawBack(eye, fine, part);
				if (Soft)
					scenery.DrawNets(eye, part);
				if (fine)
					Sheet.CopyTo(Drawn, part);
			}
	}

	void Show(PixelRect area)
	{
		if (Soft)
			blur.Apply(Drawn, blurred, Blur.Narrow, area);
		if (!kept)
			return;
		// Stretched here, once: that costs twice as much as a plain copy.
		shown.Resize(view.Whole.Width, view.Whole.Height).Begin();
		Raylib.SetTextureFilter(shown.Picture, TextureFilter.Point);
		if (Soft)
			painter.Blit(blurred, painter.Shaders.Lay, area.ShareOf(Drawn.FullArea));
		else
			Drawn.CopyTo(shown, area);
	}
}
