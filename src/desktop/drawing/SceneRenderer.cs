using Engine;
using Raylib_cs;
using Camera = Engine.Camera;

namespace Desktop;

/// <summary>
/// Draws everything that a camera sees: the stadium, shadows, players, objects and effects. With software rendering, the stadium is cached
/// as an image while the camera isn't moving.
/// </summary>
sealed class SceneRenderer
{
	const float Studs = 0.08f;

	readonly MeshPainter painter;
	readonly RenderQueue queue;
	readonly Shadows shadows;
	readonly SceneryRenderer scenery;
	readonly FigureRenderer figures;
	readonly Backdrop backdrop;
	readonly Surface buffer;

	/// <summary>A copy of the antialiased players and objects, which is then drawn on the scene.</summary>
	readonly Surface antialiased = new(Surface.Format.ColourOnly);

	readonly FigureRects figureRects = new();
	List<SpaceQuad> effects = [];

	/// <param name="sheet">
	/// A multisampled surface that several classes share as a temporary buffer. Software rendering uses it for antialiasing
	/// </param>
	public SceneRenderer(MeshPainter painter, RenderQueue queue, Surface sheet)
	{
		(this.painter, this.queue, buffer) = (painter, queue, sheet);
		(shadows, scenery, figures) = (new(painter, queue), new(painter, queue), new(painter, queue));
		backdrop = new(painter, queue, scenery, sheet);
	}

	/// <summary>Draws the scene on a surface. If there is no stadium, the background stays transparent.</summary>
	public void Draw(Camera camera, Surface surface)
	{
		var eye = Begin(camera, surface);
		Fill(eye, surface, eye.SeesStadium && queue.Stadium != null ? queue.Light.HazeColour : Color.Blank);
	}

	/// <summary>Draws the scene on a surface, in front of its existing content.</summary>
	public void DrawOver(Camera camera, Surface surface)
	{
		var eye = Begin(camera, surface);
		surface.Begin();
		Surface.ClearDepth();
		DrawAll(eye, surface);
	}

	/// <summary>Draws the scene from the main camera of the window, and uses the cached image of the stadium if possible.</summary>
	public void DrawMain(Camera camera, Surface surface)
	{
		var eye = Begin(camera, surface);
		if ((camera.BlursStadium || !painter.Gpu.IsHardware) && backdrop.Update(eye))
			DrawOnBackdrop(eye, surface);
		else
			Fill(eye, surface, queue.Light.HazeColour);
	}

	CameraView Begin(Camera camera, Surface surface)
	{
		CameraView eye = new(camera, surface.FullArea);
		// Small triangles are slow with software rendering, but not on a graphics card.
		queue.Cull(eye, simplify: !painter.Gpu.IsHardware);
		effects = SceneEffect.PaintAll(camera);
		shadows.Cast(eye);
		painter.SetCamera(eye, queue.Light);
		return eye;
	}

	void Fill(in CameraView eye, Surface surface, Color behind)
	{
		surface.Begin();
		Surface.Clear(behind);
		DrawAll(eye, surface);
	}

	void DrawAll(in CameraView eye, Surface surface)
	{
		if (eye.SeesStadium)
			queue.Stadium?.Crowd?.Move();
		scenery.DrawBack(eye, surface.IsMultisampled, eye.FullArea);
		shadows.Draw();
		figures.Draw(eye, eye.FullArea);
		scenery.DrawNets(eye, eye.FullArea);
		EffectRenderer.Draw(painter.Gpu, effects);
	}

	// Draws the players and objects in front of the cached stadium. For antialiasing, they are first drawn on a multisampled surface. They are
	// all drawn and copied together, because switching between surfaces is slow with software rendering.
	void DrawOnBackdrop(in CameraView eye, Surface surface)
	{
		var patched = Engine.Screen.HighQuality && !surface.IsMultisampled
			&& figureRects.Find(eye, queue.Figures, (buffer.Picture.Width, buffer.Picture.Height));
		if (!patched)
		{
			surface.Begin();
			DrawOnBackdrop(eye, eye.FullArea, withFigures: true);
			return;
		}
		var (areas, places) = (figureRects.Areas, figureRects.Places);
		buffer.ResizeLike(surface).Reserve(figureRects.Width, figureRects.Height);
		for (int first = 0, i = 0; first < areas.Count; first = i)
		{
			PixelRect used = default;
			for (; i < areas.Count && places[i].Pass == places[first].Pass; i++)
			{
				buffer.Begin(areas[i], places[i].At);
				DrawOnBackdrop(eye, areas[i], withFigures: true);
				used = used.Union(areas[i].MoveTo(places[i].At));
			}
			buffer.CopyTo(antialiased.Resize(buffer.Picture.Width, buffer.Picture.Height), used);
			Raylib.SetTextureFilter(antialiased.Picture, TextureFilter.Point);
			surface.Begin();
			if (first == 0)
				DrawOnBackdrop(eye, eye.FullArea, withFigures: false);
			for (var done = first; done < i; done++)
				painter.Blit(antialiased, painter.Shaders.Blit, areas[done].MoveTo(places[done].At).ShareOf(antialiased.FullArea),
					areas[done].ShareOf(eye.FullArea));
		}
	}

	void DrawOnBackdrop(in CameraView eye, PixelRect area, bool withFigures)
	{
		Surface.ClearDepth();
		backdrop.Blit();
		// A blurred stadium is always behind the players and objects, so its depth isn't needed.
		if (!eye.Camera.BlursStadium)
			scenery.DrawDepth(eye, area, AnythingSunk);
		shadows.Draw();
		if (withFigures)
			figures.Draw(eye, area);
		// The cached image of a blurred stadium already includes the goal net, so don't draw the net again.
		if (!eye.Camera.BlursStadium)
			scenery.DrawNets(eye, area);
		EffectRenderer.Draw(painter.Gpu, effects);
	}

	/// <summary>Whether a player, an object or an effect is partly below the ground. The studs of boots are ignored.</summary>
	bool AnythingSunk =>
		queue.Figures.Exists(static f => f.Bounds.Min.Y < -Studs) || effects.Exists(static q => Math.Min(q.LowerLeft.Y, q.UpperRight.Y) < -Studs);
}
