using Engine;
using Raylib_cs;

namespace Desktop;

/// <summary>Draws players, ball and things, lit pixel by pixel.</summary>
sealed class FigureView(Pen pen, Stage stage)
{
	/// <summary>Those that are in an area of the picture.</summary>
	public void Draw(in Eye eye, Area area)
	{
		foreach (var thing in stage.Figures)
			if (!thing.SeeThrough && eye.AreaOf(thing.Bounds).Meets(area))
				Draw(thing, pen.Card.IsSolid(thing.Renderer.Texture ?? pen.Card.White) ? Mix.Replace : Mix.Over);

		// Depth first: of a figure that is seen through, only the nearest skin shows, not the neck in the head.
		foreach (var thing in stage.Figures)
			if (thing is { SeeThrough: true, Ghost: false } && eye.AreaOf(thing.Bounds).Meets(area))
				Draw(thing, Mix.Keep);
		foreach (var thing in stage.Figures)
			if (thing.SeeThrough && eye.AreaOf(thing.Bounds).Meets(area))
				Draw(thing, Mix.Over);
	}

	void Draw(in Thing thing, Mix mix)
	{
		var (renderer, card) = (thing.Renderer, pen.Card);
		bool face = thing.Part.Material == "head" && !thing.Ghost, special = renderer.Colours.Count > 0 || renderer.Floats.Count > 0 || renderer.Glow > 0;
		var shader = pen.Shaders.Figure(face, special);
		if (special)
			SetSpecial(shader, renderer);
		stage.Shape(thing, card);
		Pen.Use(mix, hides: !thing.Ghost);
		var skin = card.Picture(renderer.Texture ?? card.White);
		pen.Draw(thing.Part, shader, thing.At, thing.Colour, face ? [skin, Layer("eye"), Layer("mouth"), Layer("paint")] : [skin]);

		Texture2D Layer(string name) => card.Picture(renderer.Textures.GetValueOrDefault(name, card.Clear));
	}

	/// <summary>What shows off a thing: its own shine, a coloured edge, light that flows over it or sweeps across once.</summary>
	void SetSpecial(Shader shader, MeshRenderer renderer)
	{
		pen.Set(shader, "glow", renderer.Glow);
		pen.Set(shader, "halo", renderer.Colours.GetValueOrDefault("halo").Vector);
		pen.Set(shader, "flow", renderer.Colours.GetValueOrDefault("flow").Vector);
		pen.Set(shader, "now", Clock.Now % 1000);
		pen.Set(shader, "sweep", renderer.Floats.GetValueOrDefault("sweep", -9));
	}
}
