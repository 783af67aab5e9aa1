using System.Numerics;
using Engine;
using Raylib_cs;
using Camera = Engine.Camera;

namespace Desktop;

/// <summary>
/// Draws what one camera sees: stadium, shadows, figures, net, effects. A graphics card draws and smooths all of it in every
/// frame. That would take a processor twice as long, so it smooths the figures alone, and the stadium once the camera stands.
/// </summary>
sealed class SceneView
{
	/// <summary>Pixels from bottom to top of the soft stadium behind a figure, in any window.</summary>
	const int SoftHeight = 360;

	readonly Pen pen;
	readonly Stage stage;
	readonly Shadows shadows;
	readonly SceneryView scenery;
	readonly FigureView figures;
	readonly Backdrop kept, soft;
	readonly Surface patchSheet = new(Surface.Sort.Smooth);
	readonly Patches patches = new();
	List<SpaceQuad> effects = [];

	public SceneView(Pen pen, Stage stage)
	{
		(this.pen, this.stage) = (pen, stage);
		(shadows, scenery, figures) = (new(pen, stage), new(pen, stage), new(pen, stage));
		(kept, soft) = (new(pen, stage, scenery, soft: false), new(pen, stage, scenery, soft: true));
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
		var backdrop = Renew(eye);
		surface.Begin();
		if (backdrop == null)
		{
			Surface.Clear(stage.Light.HazeColour);
			DrawStadium(eye, surface);
		}
		else
			LayStadium(backdrop, eye);

		var withStadium = backdrop != soft;
		if (Engine.Screen.Fine && !surface.Smooth && patches.Find(eye, stage.Figures))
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
		Aim(pen, eye, stage.Light);
		return eye;
	}

	Backdrop? Renew(in Eye eye)
	{
		if (!eye.Camera.SoftFar)
			return !pen.Card.Strong && kept.Renew(eye) ? kept : null;
		Eye small = new(eye.Camera, new(0, 0, SoftHeight * eye.Whole.Width / eye.Whole.Height, SoftHeight));
		Aim(pen, small, stage.Light);
		soft.Renew(small);
		return soft;
	}

	/// <summary>Tells the shaders where the camera is and how the stadium is lit.</summary>
	public static void Aim(Pen pen, in Eye eye, Light light)
	{
		Rlgl.SetMatrixProjection(Matrix4x4.Transpose(eye.Projection));
		Rlgl.SetMatrixModelView(Matrix4x4.Transpose(eye.View));
		foreach (var shader in pen.Shaders.Lit)
		{
			pen.Set(shader, "eye", eye.Position);
			pen.Set(shader, "pixel", 2 / (eye.Projection.M22 * eye.Whole.Height));
			pen.Set(shader, "keyDir", Vector3.Normalize(light.KeyDir));
			pen.Set(shader, "keyColour", light.Key);
			pen.Set(shader, "skyColour", light.Sky);
			pen.Set(shader, "groundColour", light.Ground);
			pen.Set(shader, "rimColour", light.Rim);
			pen.Set(shader, "hazeColour", light.Haze);
			pen.Set(shader, "haze", light.HazeRange);
		}
	}

	void DrawStadium(in Eye eye, Surface surface)
	{
		if (eye.SeesStadium)
			stage.Stadium?.Crowd?.Move();
		scenery.DrawBack(eye, surface.Smooth, eye.Whole);
		shadows.Draw();
	}

	void LayStadium(Backdrop backdrop, in Eye eye)
	{
		Surface.ClearDepth();
		pen.Lay(backdrop.Picture);
		if (backdrop == kept)
			scenery.DrawDepth(eye, eye.Whole);
		shadows.Draw();
	}

	/// <summary>One rectangle of the surface goes to the smooth sheet, is finished there, and comes back.</summary>
	void DrawPatch(in Eye eye, Surface surface, Area patch, bool withStadium)
	{
		patchSheet.SizedAs(surface).Begin(patch);
		surface.CopyTo(patchSheet, patch);
		patchSheet.Begin(patch);
		Surface.ClearDepth();
		if (withStadium)
			scenery.DrawDepth(eye, patch);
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
