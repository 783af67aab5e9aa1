using System.Numerics;
using Desktop;
using Engine;
using Raylib_cs;
using static Raylib_cs.Raylib;
using Camera = Engine.Camera;

namespace Bench;

/// <summary>
/// One moment of the game as the plainest Raylib loop would draw it: a list of finished meshes with the game's shaders, then a
/// list of quads. It has the same shadows, but looks for nothing, poses no player, and neither smooths nor blurs.
/// </summary>
sealed class BareStadium
{
	readonly record struct Call(MeshPart Part, Shader Shader, Matrix4x4 At, Colour Colour, Texture2D[] Maps, Kind Kind, float Glow, bool Blends);

	readonly Pen pen;
	readonly Stage stage = new();
	readonly Shadows shadows;
	readonly Camera camera;
	readonly Call[] back, figures, nets;
	readonly UIQuad[] quads;
	readonly CanvasView canvas;

	/// <summary>A stadium that is soft in the game has as few pixels here.</summary>
	readonly Surface? small;

	readonly Surface window = new Surface(Surface.Sort.Window).Sized(Screen.Width, Screen.Height);

	public BareStadium(Pen pen, Camera camera)
	{
		(this.pen, this.camera, canvas, shadows) = (pen, camera, new(pen.Card), new(pen, stage));
		stage.Gather();
		stage.Choose(new(camera, window.Whole));
		stage.Stadium!.Crowd!.Move();
		var scenery = stage.Scenery.OrderBy(t => t.Kind == Kind.Flag).ThenBy(t => t.Kind).Select(t => Bake(t, t.Kind == Kind.Lines ? pen.Shaders.Lines : pen.Shaders.Scenery)).ToArray();
		(back, nets) = ([.. scenery.Where(c => (c.Kind & SceneryView.Nets) == 0)], [.. scenery.Where(c => (c.Kind & SceneryView.Nets) != 0)]);
		figures = [.. stage.Figures.Select(t => Bake(t, pen.Shaders.Figure(t.Part.Material == "head", special: false)))];
		quads = [.. Canvas.Main!.Paint()];
		small = camera.BlursStadium ? new Surface(Surface.Sort.Picture).Sized(Screen.Width / 2, Screen.Height / 2) : null;
	}

	/// <summary>Without the spectators' two each.</summary>
	public int Triangles => back.Concat(figures).Concat(nets).Sum(c => c.Part.Indices.Length / 3);

	Call Bake(Thing thing, Shader shader)
	{
		var (part, renderer, card) = (thing.Part, thing.Renderer, pen.Card);
		if (renderer is SkinnedRenderer skinned)
		{
			var bones = new Matrix4x4[skinned.InverseBind.Length];
			skinned.Skin(bones);
			part = new() { Positions = [.. part.Positions], Normals = [.. part.Normals], Uv = part.Uv, Colours = part.Colours, Indices = part.Indices };
			SkinnedRenderer.Pose(thing.Part, bones, part.Positions, part.Normals);
		}
		var skin = renderer.Texture ?? card.White;
		string[] layers = thing.Part.Material == "head" ? ["eye", "mouth", "paint"] : [];
		Texture2D[] maps = [card.Picture(skin), .. layers.Select(n => card.Picture(renderer.Textures.GetValueOrDefault(n, card.Clear)))];
		return new(part, shader, thing.At, thing.Colour, maps, thing.Kind, renderer.Glow, thing.Kind == Kind.Lines || !card.IsSolid(skin));
	}

	public void Draw()
	{
		Eye eye = new(camera, (small ?? window).Whole);
		BeginDrawing();
		shadows.Cast(eye);
		pen.Aim(eye, stage.Light);
		(small ?? window).Begin();
		Surface.Clear(stage.Light.HazeColour);
		var stands = Array.FindIndex(back, static c => c.Kind == Kind.Solid);
		Draw(back.AsSpan(..stands));
		stage.Stadium!.Crowd!.Draw(pen, eye, stage.Light, smooth: false);
		Draw(back.AsSpan(stands..));
		Pen.Use(Mix.Replace, bothSides: true);
		pen.Set(pen.Shaders.Plain, "part", Pen.All);
		pen.Draw(Stadium.Sky, pen.Shaders.Plain, Matrix4x4.Identity, Colour.White, pen.Card.Picture(stage.Stadium.SkyPicture!));
		if (small != null)
		{
			Draw(nets);
			window.Begin();
			Surface.ClearDepth();
			pen.Lay(small);
		}
		shadows.Draw();
		Draw(figures);
		if (small == null)
			Draw(nets);
		Pen.PutDown();
		canvas.Draw(quads, 0);
	}

	void Draw(ReadOnlySpan<Call> calls)
	{
		foreach (var call in calls)
		{
			bool veil = (call.Kind & SceneryView.Nets) != 0, paint = call.Kind is Kind.Track or Kind.Lines;
			Pen.Use(call.Blends ? Mix.Over : Mix.Replace, hidden: !paint, hides: !veil, bothSides: veil || paint || call.Kind == Kind.Flag);
			pen.Set(call.Shader, "glow", call.Glow);
			pen.Set(call.Shader, "veil", veil ? 1 : 0);
			pen.Set(call.Shader, "stands", call.Kind is Kind.Solid or Kind.Flag ? stage.Light.Stands : 1);
			pen.Set(call.Shader, "corner", stage.Light.Corner);
			pen.Draw(call.Part, call.Shader, call.At, call.Colour, call.Maps);
		}
	}
}
