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
	const float StudLength = 0.08f;

	readonly MeshPainter painter;
	readonly RenderQueue queue;
	readonly Shadows shadows;
	readonly SceneryRenderer scenery;
	readonly FigureRenderer figures;
	readonly Backdrop backdrop;
	readonly Surface sharedBuffer;

	/// <summary>A copy of the antialiased players and objects, which is then drawn on the scene.</summary>
	readonly Surface antialiasedFigures = new(Surface.Format.ColourOnly);

	readonly FigureRects figureRects = new();
	List<SceneQuad> effects = [];

	/// <param name="sharedBuffer">
	/// A multisampled surface that several classes share as a temporary buffer. Software rendering uses it for antialiasing
	/// </param>
	public SceneRenderer(MeshPainter painter, RenderQueue queue, Surface sharedBuffer)
	{
		(this.painter, this.queue, this.sharedBuffer) = (painter, queue, sharedBuffer);
		(shadows, scenery, figures) = (new(painter, queue), new(painter, queue), new(painter, queue));
		backdrop = new(painter, queue, scenery, sharedBuffer);
	}

	/// <summary>Draws the scene on a surface. If there is no stadium, the background stays transparent.</summary>
	public void Draw(Camera camera, Surface surface)
	{
		var eye = PrepareCamera(camera, surface);
		ClearAndDraw(eye, surface, eye.SeesStadium && queue.Stadium != null ? queue.Light.HazeColour : Color.Blank);
	}

	/// <summary>Draws the scene on a surface, in front of its existing content.</summary>
	public void DrawOver(Camera camera, Surface surface)
	{
		var eye = PrepareCamera(camera, surface);
		surface.Begin();
		Surface.ClearDepth();
		DrawAll(eye, surface);
	}

	/// <summary>Draws the scene from the main camera of the window, and uses the cached image of the stadium if possible.</summary>
	public void DrawMain(Camera camera, Surface surface)
	{
		var eye = PrepareCamera(camera, surface);
		if ((camera.BlursStadium || !painter.Gpu.IsHardware) && backdrop.Update(eye))
			DrawOnBackdrop(eye, surface);
		else
			ClearAndDraw(eye, surface, queue.Light.HazeColour);
	}

	CameraView PrepareCamera(Camera camera, Surface surface)
	{
		CameraView eye = new(camera, surface.FullArea);
		// Small triangles are slow with software rendering, but not on a graphics card.
		queue.Cull(eye, simplify: !painter.Gpu.IsHardware);
		effects = SceneEffect.PaintAll(camera);
		shadows.Cast(eye);
		painter.SetCamera(eye, queue.Light);
		return eye;
	}

	void ClearAndDraw(in CameraView eye, Surface surface, Color background)
	{
		surface.Begin();
		Surface.Clear(background);
		DrawAll(eye, surface);
	}

	void DrawAll(in CameraView eye, Surface surface)
	{
		if (eye.SeesStadium)
			queue.Stadium?.Crowd?.UpdateAnimations();
		scenery.DrawWithoutNets(eye, surface.IsMultisampled, eye.FullArea);
		shadows.Draw();
		figures.Draw(eye, eye.FullArea);
		scenery.DrawNets(eye, eye.FullArea);
		EffectRenderer.Draw(painter.Gpu, effects);
	}

	// Draws the players and objects in front of the cached stadium. For antialiasing, they are first drawn on a multisampled surface. They are
	// all drawn and copied together, because switching between surfaces is slow with software rendering.
	void DrawOnBackdrop(in CameraView eye, Surface surface)
	{
		var antialiasesParts = Engine.Screen.HighQuality && !surface.IsMultisampled
			&& figureRects.Find(eye, queue.Figures, (sharedBuffer.Texture.Width, sharedBuffer.Texture.Height));
		if (!antialiasesParts)
		{
			surface.Begin();
			DrawOnBackdrop(eye, eye.FullArea, withFigures: true);
			return;
		}
		var (areas, placements) = (figureRects.Areas, figureRects.Placements);
		sharedBuffer.ResizeLike(surface).Reserve(figureRects.Width, figureRects.Height);
		for (int first = 0, i = 0; first < areas.Count; first = i)
		{
			PixelRect usedArea = default;
			for (; i < areas.Count && placements[i].Pass == placements[first].Pass; i++)
			{
				sharedBuffer.Begin(areas[i], placements[i].At);
				DrawOnBackdrop(eye, areas[i], withFigures: true);
				usedArea = usedArea.Union(areas[i].MoveTo(placements[i].At));
			}
			sharedBuffer.CopyTo(antialiasedFigures.Resize(sharedBuffer.Texture.Width, sharedBuffer.Texture.Height), usedArea);
			Raylib.SetTextureFilter(antialiasedFigures.Texture, TextureFilter.Point);
			surface.Begin();
			if (first == 0)
				DrawOnBackdrop(eye, eye.FullArea, withFigures: false);
			for (var part = first; part < i; part++)
				painter.Blit(antialiasedFigures, painter.Shaders.Blit,
					areas[part].MoveTo(placements[part].At).RelativeTo(antialiasedFigures.FullArea), areas[part].RelativeTo(eye.FullArea));
		}
	}

	void DrawOnBackdrop(in CameraView eye, PixelRect area, bool withFigures)
	{
		Surface.ClearDepth();
		backdrop.Blit();
		// A blurred stadium is always behind the players and objects, so its depth isn't needed.
		if (!eye.Camera.BlursStadium)
			scenery.DrawDepth(eye, area, IsAnythingBelowGround);
		shadows.Draw();
		if (withFigures)
			figures.Draw(eye, area);
		// The cached image of a blurred stadium already includes the goal net, so don't draw the net again.
		if (!eye.Camera.BlursStadium)
			scenery.DrawNets(eye, area);
		EffectRenderer.Draw(painter.Gpu, effects);
	}

	/// <summary>Whether a player, an object or an effect is partly below the ground. The studs of boots are ignored.</summary>
	bool IsAnythingBelowGround =>
		queue.Figures.Exists(static f => f.Bounds.Min.Y < -StudLength)
		|| effects.Exists(static q => Math.Min(q.LowerLeft.Y, q.UpperRight.Y) < -StudLength);
}
