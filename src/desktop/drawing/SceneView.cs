using System.Numerics;
using Engine;
using Raylib_cs;
using Camera = Engine.Camera;

namespace Desktop;

/// <summary>
/// Draws what one camera sees: stadium, shadows, figures, net, effects. A graphics card draws all of it in every frame.
/// A processor keeps the stadium while the camera stands, and spends the time on smooth edges round the figures.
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
	readonly List<Area> patches = [];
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
		DrawAll(eye, surface);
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
		var backdrop = Renew(eye);
		surface.Begin();
		if (backdrop == null)
		{
			Surface.Clear(stage.Light.HazeColour);
			DrawAll(eye, surface);
			return;
		}

		var patched = Engine.Screen.Fine && !surface.Smooth && FindPatches(eye);
		DrawOn(backdrop, eye, eye.Whole, withFigures: !patched);
		if (!patched)
			return;
		foreach (var patch in patches)
		{
			patchSheet.SizedAs(surface).Begin(patch);
			DrawOn(backdrop, eye, patch, withFigures: true);
		}
		foreach (var patch in patches)
			patchSheet.CopyTo(surface, patch);
	}

	Eye Begin(Camera camera, Surface surface)
	{
		Eye eye = new(camera, surface.Whole);
		stage.Choose(eye);
		effects = SpaceEffect.PaintAll(camera);
		shadows.Cast(eye);
		Aim(eye);
		return eye;
	}

	Backdrop? Renew(in Eye eye)
	{
		if (!eye.Camera.SoftFar)
			return !pen.Card.Strong && kept.Renew(eye) ? kept : null;
		Eye small = new(eye.Camera, new(0, 0, SoftHeight * eye.Whole.Width / eye.Whole.Height, SoftHeight));
		Aim(small);
		soft.Renew(small);
		return soft;
	}

	void Aim(in Eye eye)
	{
		Rlgl.SetMatrixProjection(Matrix4x4.Transpose(eye.Projection));
		Rlgl.SetMatrixModelView(Matrix4x4.Transpose(eye.View));
		var light = stage.Light;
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

	void DrawOn(Backdrop backdrop, in Eye eye, Area area, bool withFigures)
	{
		Surface.ClearDepth();
		pen.Lay(backdrop.Picture);
		if (backdrop == kept)
			scenery.DrawDepth(eye, area);
		shadows.Draw();
		if (withFigures)
			figures.Draw(eye, area);
		if (backdrop == kept)
			scenery.DrawNets(eye, area);
		EffectView.Draw(pen.Card, effects);
	}

	/// <summary>The rectangles that hold the figures, none over another. False when they are too much of the picture to be smoothed.</summary>
	bool FindPatches(in Eye eye)
	{
		const int Most = 6;
		patches.Clear();
		if (Environment.GetEnvironmentVariable("NOPATCH") != null)
			return false;
		foreach (var thing in stage.Figures)
		{
			var patch = eye.AreaOf(thing.Bounds);
			for (var i = patches.Count - 1; i >= 0; i--)
				if (patches[i].Meets(patch))
				{
					patch = patch.With(patches[i]);
					patches.RemoveAt(i);
					i = patches.Count;
				}
			patches.Add(patch);
		}
		var pixels = 0;
		foreach (var patch in patches)
			pixels += patch.Width * patch.Height;
		return patches.Count <= Most && pixels < eye.Whole.Width * eye.Whole.Height / 3;
	}
}
