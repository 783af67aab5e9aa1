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
		backdrop = new(pen, stage, scenery);
	}

	/// <summary>Fills a surface. Where there is no stadium it stays clear.</summary>
	public void Draw(Camera camera, Surface surface)
	{
		var eye = Begin(camera, surface);
		surface.Begin();
		Surface.Clear(eye.SeesStadium && stage.Stadium != null ? stage.Light.HazeColour : Color.Blank);
		DrawStadium(eye, surface);
		DrawFront(eye, eye.Whole, withStadium: true);
	}

	/// <summary>In front of all that a surface holds.</summary>
	public void DrawOver(Camera camera, Surface surface)
	{
		var eye = Begin(camera, surface);
		surface.Begin();
		Surface.ClearDepth();
		DrawStadium(eye, surface);
		DrawFront(eye, eye.Whole, withStadium: true);
	}

	/// <summary>For the camera that the window shows frame after frame, whose stadium is worth keeping.</summary>
	public void DrawMain(Camera camera, Surface surface)
	{
		var eye = Begin(camera, surface);
		var laid = (camera.SoftFar || !pen.Card.Strong) && backdrop.Renew(eye);
		surface.Begin();
		if (laid)
			LayStadium(eye, surface);
		else
		{
			Surface.Clear(stage.Light.HazeColour);
			DrawStadium(eye, surface);
		}

		var withStadium = !camera.SoftFar;
		if (laid && Engine.Screen.Fine && !surface.Smooth && patches.Find(eye, stage.Figures))
		{
			foreach (var patch in patches.Areas)
				DrawPatch(eye, surface, patch, withStadium);
			surface.Begin();
			DrawVeils(eye, eye.Whole, withStadium);
		}
		else
			DrawFront(eye, eye.Whole, withStadium);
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

	void DrawStadium(in Eye eye, Surface surface)
	{
		if (eye.SeesStadium)
			stage.Stadium?.Crowd?.Move();
		scenery.DrawBack(eye, surface.Smooth, eye.Whole);
		shadows.Draw();
	}

	void LayStadium(in Eye eye, Surface surface)
	{
		backdrop.LayOn(surface);
		Surface.ClearDepth();
		if (!eye.Camera.SoftFar)
			scenery.DrawDepth(eye, eye.Whole, AnythingSunk);
		shadows.Draw();
	}

	/// <summary>Something reaches deeper into the ground than a boot's studs do.</summary>
	bool AnythingSunk => stage.Figures.Exists(static f => f.Bounds.Min.Y < -Studs) || effects.Exists(static q => Math.Min(q.LowerLeft.Y, q.UpperRight.Y) < -Studs);

	/// <summary>One rectangle of the surface goes to the smooth sheet, is finished there, and comes back.</summary>
	void DrawPatch(in Eye eye, Surface surface, Area patch, bool withStadium)
	{
		patchSheet.SizedAs(surface).Begin(patch);
		surface.CopyTo(patchSheet, patch);
		patchSheet.Begin(patch);
		Surface.ClearDepth();
		if (withStadium)
			scenery.DrawDepth(eye, patch, AnythingSunk);
		DrawFront(eye, patch, withStadium);
		patchSheet.CopyTo(surface, patch);
		surface.Begin(patch);
		Surface.Seal();
	}

	/// <param name="withStadium">false when all of that is in the soft picture behind</param>
	void DrawFront(in Eye eye, Area area, bool withStadium)
	{
		figures.Draw(eye, area);
		DrawVeils(eye, area, withStadium);
	}

	void DrawVeils(in Eye eye, Area area, bool withStadium)
	{
		if (withStadium)
			scenery.DrawNets(eye, area);
		EffectView.Draw(pen.Card, effects);
	}
}
