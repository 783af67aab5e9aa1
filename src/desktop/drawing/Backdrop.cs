using System.Numerics;
using Engine;
using Raylib_cs;

namespace Desktop;

/// <summary>
/// The stadium as a picture, for a camera that stands still. Only the band in which the spectators move is drawn again,
/// a strip in each frame, and it is shown when it is whole.
/// </summary>
/// <param name="spare">a smooth sheet that nobody needs while the picture is made</param>
sealed class Backdrop(Pen pen, Stage stage, SceneryView scenery, Surface spare)
{
	const int Strips = 6;

	/// <summary>Pixels from bottom to top that a soft stadium is drawn with, in any window.</summary>
	const int SoftHeight = 360;

	/// <summary>So many pixels of a processor's picture are smoothed at once: each takes 32 bytes meanwhile.</summary>
	const int SheetPixels = 1280 * 128;

	/// <summary>A soft one has a surface of its own: to make it again at each change between hub and match would hold a frame up.</summary>
	readonly Surface sharp = new(Surface.Sort.Picture), soft = new(Surface.Sort.Picture), blurred = new(Surface.Sort.Flat), shown = new(Surface.Sort.Flat);

	/// <summary>A graphics card has begun the whole scene on the spare one by then.</summary>
	readonly Surface own = new(Surface.Sort.Smooth);

	readonly Blur blur = new(pen);
	(Matrix4x4 ToCube, Area Whole, Stadium? Stadium, bool Crowd, bool Fine, bool Soft) view;
	int still, strip;
	Area band;
	bool kept;

	Surface Drawn => Soft ? soft : sharp;

	Surface Sheet => pen.Card.Strong ? own : spare;

	/// <summary>It is the blurred stadium behind a figure, with the goal's net in it.</summary>
	bool Soft => view.Soft;

	/// <summary>Goes on with the picture. False when there is none: a sharp one is not made for a view that differs from the last frame's.</summary>
	public bool Renew(Eye eye)
	{
		var now = (AlmostAlike(eye.ToCube, view.ToCube) ? view.ToCube : eye.ToCube, eye.Whole, eye.SeesStadium ? stage.Stadium : null, Crowd.Visible, Screen.HighQuality, eye.Camera.BlursStadium);
		var stands = now == view;
		view = now;
		if (Soft)
			eye = new(eye.Camera, new(0, 0, SoftHeight * eye.Whole.Width / eye.Whole.Height, SoftHeight));
		pen.Aim(eye, stage.Light);
		if (stands && !kept)
			band = Crowd.Visible && view.Stadium?.Crowd is { } crowd ? crowd.Band(eye) : default;
		if (stands && Outside(eye) is var outside && outside != still)
			(still, stands) = (outside, false);

		var begins = !(stands && kept);
		kept = stands && !pen.Card.Strong;
		if (!begins)
			DrawStrip(eye);
		else if (kept || Soft)
			DrawAll(eye);
		return kept || Soft;
	}

	/// <summary>No more than a tenth of a pixel apart: a camera that glides to its place never quite arrives.</summary>
	static bool AlmostAlike(in Matrix4x4 one, in Matrix4x4 other) => (one - other) is var gap && gap.X.Length() + gap.Y.Length() + gap.Z.Length() + gap.W.Length() / 10 < 0.0002f;

	/// <summary>Fills what was begun.</summary>
	public void Lay() => pen.Lay(kept ? shown : blurred);

	/// <summary>A number that changes with anything that is not in the band.</summary>
	int Outside(in Eye eye)
	{
		HashCode all = new();
		foreach (var thing in stage.Scenery)
			if (eye.AreaOf(thing.Bounds) is var area && area.Within(band) != area && (Soft || (thing.Kind & SceneryView.Nets) == 0))
				all.Add((thing.Part, thing.At, thing.Colour, thing.Renderer.Texture, thing.Renderer.Texture?.Version, (thing.Kind & SceneryView.Nets) == 0 ? thing.Part.Version : 0));
		return all.ToHashCode();
	}

	void DrawAll(in Eye eye)
	{
		view.Stadium?.Crowd?.Move();
		Draw(eye, eye.Whole, Screen.HighQuality && (kept || pen.Card.Strong));
		Show(eye.Whole);
		strip = 0;
	}

	void DrawStrip(in Eye eye)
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

	void Draw(in Eye eye, Area area, bool fine)
	{
		// Of a very narrow band some strips are.
		if (area.Empty)
			return;
		Drawn.Sized(eye.Whole.Width, eye.Whole.Height);
		var surface = fine ? Sheet.SizedAs(Drawn) : Drawn;
		var inParts = fine && !pen.Card.Strong;
		var columns = inParts ? Math.Min(area.Width, Surface.SheetWidth) : area.Width;
		var rows = inParts ? SheetPixels / columns : area.Height;
		for (var bottom = area.Bottom; bottom < area.Top; bottom += rows)
			for (var left = area.Left; left < area.Right; left += columns)
			{
				var part = new Area(left, bottom, left + columns, bottom + rows).Within(area);
				surface.Begin(part);
				Surface.Clear(stage.Light.HazeColour);
				scenery.DrawBack(eye, fine, part);
				if (Soft)
					scenery.DrawNets(eye, part);
				if (fine)
					Sheet.CopyTo(Drawn, part);
			}
	}

	void Show(Area area)
	{
		if (Soft)
			blur.Soften(Drawn, blurred, Blur.Narrow, area);
		if (!kept)
			return;
		// Stretched here, once: that costs twice as much as a plain copy.
		shown.Sized(view.Whole.Width, view.Whole.Height).Begin();
		Raylib.SetTextureFilter(shown.Picture, TextureFilter.Point);
		if (Soft)
			pen.Lay(blurred, pen.Shaders.Lay, area.ShareOf(Drawn.Whole));
		else
			Drawn.CopyTo(shown, area);
	}
}
