using Engine;
using Raylib_cs;
using Camera = Engine.Camera;

namespace Desktop;

/// <summary>
/// Draws what one camera sees: stadium, shadows, figures, net, effects. A graphics card draws and smooths all of it in every
/// frame. That would take a processor twice as long, so it smooths only while the camera stands and the stadium can be kept.
/// </summary>
sealed class SceneView
{
	const float Studs = 0.08f;

	readonly Pen pen;
	readonly Stage stage;
	readonly Shadows shadows;
	readonly SceneryView scenery;
	readonly FigureView figures;
	readonly Backdrop backdrop;
	readonly Surface patchSheet;
	readonly Patches patches = new();
	List<SpaceQuad> effects = [];

	/// <param name="sheet">a smooth one that it may use while it draws onto a surface that is not</param>
	public SceneView(Pen pen, Stage stage, Surface sheet)
	{
		(this.pen, this.stage, patchSheet) = (pen, stage, sheet);
		(shadows, scenery, figures) = (new(pen, stage), new(pen, stage), new(pen, stage));
		backdrop = new(pen, stage, scenery, sheet);
	}

	/// <summary>Fills a surface. Where there is no stadium it stays clear.</summary>
	public void Draw(Camera camera, Surface surface)
	{
		var eye = Begin(camera, surface);
		Fill(eye, surface, eye.SeesStadium && stage.Stadium != null ? stage.Light.HazeColour : Color.Blank);
	}

	/// <summary>In front of all that a surface holds.</summary>
	public void DrawOver(Camera camera, Surface surface)
	{
		var eye = Begin(camera, surface);
		surface.Begin();
		Surface.ClearDepth();
		DrawAll(eye, surface);
	}

	/// <summary>For the camera that the window shows frame after frame, whose stadium is worth keeping.</summary>
	public void DrawMain(Camera camera, Surface surface)
	{
		var eye = Begin(camera, surface);
		if ((camera.BlursStadium || !pen.Card.Strong) && backdrop.Renew(eye))
			DrawOnBackdrop(eye, surface);
		else
			Fill(eye, surface, stage.Light.HazeColour);
	}

	Eye Begin(Camera camera, Surface surface)
	{
		Eye eye = new(camera, surface.Whole);
		stage.Choose(eye);
		effects = SpaceEffect.PaintAll(camera);
		shadows.Cast(eye);
		pen.Aim(eye, stage.Light);
		return eye;
	}

	void Fill(in Eye eye, Surface surface, Color behind)
	{
		surface.Begin();
		Surface.Clear(behind);
		DrawAll(eye, surface);
	}

	void DrawAll(in Eye eye, Surface surface)
	{
		if (eye.SeesStadium)
			stage.Stadium?.Crowd?.Move();
		scenery.DrawBack(eye, surface.Smooth, eye.Whole);
		shadows.Draw();
		figures.Draw(eye, eye.Whole);
		scenery.DrawNets(eye, eye.Whole);
		EffectView.Draw(pen.Card, effects);
	}

	// The rectangles round the figures lie on one sheet, as many as it holds: a processor's threads rest at each change of surface.
	void DrawOnBackdrop(in Eye eye, Surface surface)
	{
		var patched = Engine.Screen.HighQuality && !surface.Smooth && patches.Find(eye, stage.Figures, (patchSheet.Picture.Width, patchSheet.Picture.Height));
		surface.Begin();
		DrawOnBackdrop(eye, eye.Whole, withFigures: !patched);
		if (!patched)
			return;
		var (areas, places) = (patches.Areas, patches.Places);
		patchSheet.SizedAs(surface).Reserve(patches.Width, patches.Height);
		for (int first = 0, i = 0; first < areas.Count; first = i)
		{
			for (; i < areas.Count && places[i].Round == places[first].Round; i++)
			{
				patchSheet.Begin(areas[i], places[i].At);
				DrawOnBackdrop(eye, areas[i], withFigures: true);
			}
			for (var done = first; done < i; done++)
				patchSheet.CopyTo(surface, areas[done], places[done].At);
		}
	}

	// A soft picture has goal and net in it, and all of it is far away.
	void DrawOnBackdrop(in Eye eye, Area area, bool withFigures)
	{
		Surface.ClearDepth();
		backdrop.Lay();
		if (!eye.Camera.BlursStadium)
			scenery.DrawDepth(eye, area, AnythingSunk);
		shadows.Draw();
		if (withFigures)
			figures.Draw(eye, area);
		if (!eye.Camera.BlursStadium)
			scenery.DrawNets(eye, area);
		EffectView.Draw(pen.Card, effects);
	}

	/// <summary>Something reaches deeper into the ground than a boot's studs do.</summary>
	bool AnythingSunk => stage.Figures.Exists(static f => f.Bounds.Min.Y < -Studs) || effects.Exists(static q => Math.Min(q.LowerLeft.Y, q.UpperRight.Y) < -Studs);
}
