using System.Numerics;
using Engine;

namespace Desktop;

/// <summary>Draws the stadium: ground, lines, spectators, stands, goal, horizon, lamps, and later the net.</summary>
sealed class SceneryView(Pen pen, Stage stage)
{
	const Kind Pitch = Kind.Ground | Kind.Track | Kind.Lines | Kind.Net | Kind.Frame;

	/// <summary>Veils, drawn after the figures.</summary>
	public const Kind Nets = Kind.Net | Kind.Wire;

	/// <summary>Lines lie in the grass and need no depth; then the crowd, the stands behind it, and the sky where nothing is.</summary>
	/// <param name="smooth">the surface has several samples a pixel</param>
	/// <param name="area">what of it is drawn</param>
	public void DrawBack(in Eye eye, bool smooth, Area area)
	{
		// A camera behind the goal looks through the boards, but not through the grass below itself.
		Gl.KeepNear(true);
		Draw(Kind.Ground, eye, area);
		Draw(Kind.Track, eye, area);
		Draw(Kind.Lines, eye, area);
		Gl.KeepNear(false);
		Draw(Kind.Frame, eye, area);
		var stadium = eye.SeesStadium ? stage.Stadium : null;
		if (Crowd.Visible)
			stadium?.Crowd?.Draw(pen, eye, stage.Light, smooth);
		Draw(Kind.Solid, eye, area);
		Draw(Kind.Flag, eye, area);
		if (stadium == null)
			return;
		Pen.Use(Mix.Replace, bothSides: true);
		pen.Set(pen.Shaders.Plain, "part", Pen.All);
		pen.Draw(Stadium.Sky, pen.Shaders.Plain, Matrix4x4.Identity, Colour.White, pen.Card.Picture(stadium.SkyPicture ?? pen.Card.White));
		DrawLamps(stadium, eye);
	}

	public void DrawNets(in Eye eye, Area area) => Draw(Nets, eye, area);

	/// <summary>A picture of the stadium has no depth. This gives it that of the goal, and of stands and boards that something may be behind.</summary>
	/// <param name="ground">that of the grass too</param>
	public void DrawDepth(in Eye eye, Area area, bool ground)
	{
		Pen.Use(Mix.Keep);
		foreach (var thing in stage.Scenery)
			if ((thing.Kind == Kind.Frame || thing.Kind == Kind.Ground && ground || thing.Kind == Kind.Solid && HidesAnything(thing.Bounds, eye.Position)) && eye.AreaOf(thing.Bounds).Meets(area))
				pen.Draw(thing.Part, pen.Shaders.Plain, thing.At, Colour.White, pen.Card.Picture(pen.Card.White));
	}

	bool HidesAnything(Bounds box, Vector3 eye)
	{
		foreach (var figure in stage.Figures)
		{
			var way = figure.Bounds.Center with { Y = figure.Bounds.Min.Y } - eye;
			Vector3 a = (box.Min - eye) / way, b = (box.Max - eye) / way, enters = Vector3.Min(a, b), leaves = Vector3.Max(a, b);
			if (Math.Max(Math.Max(enters.X, enters.Y), Math.Max(enters.Z, 0)) <= Math.Min(Math.Min(leaves.X, leaves.Y), Math.Min(leaves.Z, 1)))
				return true;
		}
		return false;
	}

	void Draw(Kind kinds, in Eye eye, Area area)
	{
		foreach (var thing in stage.Scenery)
			if ((thing.Kind & kinds) != 0 && (area == eye.Whole || thing.Kind == Kind.Lines || eye.AreaOf(thing.Bounds).Meets(area)))
				Draw(thing);
	}

	void Draw(in Thing thing)
	{
		var (kind, light, picture) = (thing.Kind, stage.Light, thing.Renderer.Texture ?? pen.Card.White);
		var shader = kind == Kind.Lines ? pen.Shaders.Lines : pen.Shaders.Scenery;
		bool veil = (kind & Nets) != 0, paint = kind is Kind.Track or Kind.Lines;
		var solid = !veil && kind != Kind.Lines && !thing.SeeThrough && pen.Card.IsSolid(picture);
		Pen.Use(solid ? Mix.Replace : Mix.Over, hidden: !paint, hides: !veil, bothSides: veil || paint || kind == Kind.Flag);
		pen.Set(shader, "glow", thing.Renderer.Glow);
		pen.Set(shader, "stands", (kind & Pitch) != 0 ? 1 : light.Stands);
		pen.Set(shader, "veil", veil ? 1 : 0);
		pen.Set(shader, "corner", kind is Kind.Lines or Kind.Frame or Kind.Net ? 0 : light.Corner);
		pen.Draw(thing.Part, shader, thing.At, thing.Colour, pen.Card.Picture(picture));
	}

	void DrawLamps(Stadium stadium, in Eye eye)
	{
		if (stadium is not { Light.Lamps: > 0, Flare: { } flare, Beam: { } beam })
			return;
		Pen.Use(Mix.Add, hides: false, bothSides: true);
		pen.Set(pen.Shaders.Plain, "part", new Vector4(0, 1, 1, 0));
		foreach (var at in stadium.Lamps)
		{
			var size = 2.4f + 0.05f * Vector3.Distance(at, eye.Position);
			if (!eye.Sees(new Bounds(at, at).Grown(2 * size)))
				continue;
			Glow(flare, new(2 * size), -size, at, eye.Position);
			Glow(beam, new(10, 11), -10.7f, at, eye.Position with { Y = at.Y });
		}
	}

	/// <param name="foot">height of its lower edge above the lamp</param>
	void Glow(Texture picture, Vector2 size, float foot, Vector3 lamp, Vector3 towards)
	{
		var at = Matrix4x4.CreateScale(size.X, size.Y, 1) * Matrix4x4.CreateTranslation(-size.X / 2, foot, 0) * Matrix4x4.CreateBillboard(lamp, towards, Vector3.UnitY, Vector3.UnitZ);
		pen.Draw(Pen.Square, pen.Shaders.Plain, at, Colour.White.Fade(stage.Light.Lamps), pen.Card.Picture(picture));
	}
}
