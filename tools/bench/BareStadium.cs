/*
 * Captures the scene once and then replays it with direct painter calls. The constructor collects
 * and culls the render queue, moves the crowd, bakes each scenery item and figure into a Call with
 * its mesh, matrix and textures, and keeps the quads of the canvas. Draw goes through these lists
 * in a fixed order without collecting again. A main canvas and a stadium with a crowd have to
 * exist before construction.
 */
using System.Numerics;
using Desktop;
using Engine;
using Raylib_cs;
using static Raylib_cs.Raylib;
using Camera = Engine.Camera;

namespace Bench;

/// <summary>
/// Draws a single moment of the game with as little code as possible, for comparison. The meshes are prepared in advance, and there are no
/// animations, smoothing or blur.
/// </summary>
sealed class BareStadium
{
	readonly record struct Call(MeshPart Part, Shader Shader, Matrix4x4 At, Colour Colour, Texture2D[] Maps, SceneryKind Kind,
		float Glow, bool Blends);

	readonly MeshPainter painter;
	readonly RenderQueue stage = new();
	readonly Shadows shadows;
	readonly Camera camera;
	readonly Call[] back, figures, nets;
	readonly UIQuad[] quads;
	readonly CanvasRenderer canvas;

	/// <summary>The texture for a blurred stadium, with the same low resolution as in the game.</summary>
	readonly Surface? small;

	readonly Surface window = new Surface(Surface.Format.Window).Resize(Screen.Width, Screen.Height);

	public BareStadium(MeshPainter painter, Camera camera)
	{
		(this.painter, this.camera, canvas, shadows) = (painter, camera, new(painter.Gpu), new(painter, stage));
		stage.Collect();
		stage.Cull(new(camera, window.FullArea));
		stage.Stadium!.Crowd!.Move();
		// Flags go last and the rest follows the numeric order of SceneryKind, because Draw splits
		// the list at the first solid item.
		var scenery = stage.Scenery.OrderBy(t => t.Kind == SceneryKind.Flag).ThenBy(t => t.Kind)
			.Select(t => Bake(t, t.Kind == SceneryKind.Lines ? painter.Shaders.Lines : painter.Shaders.Scenery)).ToArray();
		(back, nets) = ([.. scenery.Where(static c => (c.Kind & SceneryRenderer.Nets) == 0)],
			[.. scenery.Where(static c => (c.Kind & SceneryRenderer.Nets) != 0)]);
		figures = [.. stage.Figures.Select(t => Bake(t, painter.Shaders.Figure(t.Part.Material == "head", special: false)))];
		quads = [.. Canvas.Main!.Paint()];
		small = camera.BlursStadium ? new Surface(Surface.Format.Texture).Resize(Screen.Width / 2, Screen.Height / 2) : null;
	}

	/// <summary>The number of triangles without the crowd, which has two per spectator.</summary>
	public int Triangles => back.Concat(figures).Concat(nets).Sum(c => c.Part.Indices.Length / 3);

	/// <summary>
	/// Resolves everything that a draw call needs, so that Draw has no lookups left. A skinned mesh
	/// is posed once, into copies of its positions and normals, with thing.Part as the source.
	/// Texture coordinates, colours and indices are shared with the source.
	/// </summary>
	Call Bake(DrawItem thing, Shader shader)
	{
		var (part, renderer, card) = (thing.Part, thing.Renderer, painter.Gpu);
		if (renderer is SkinnedRenderer skinned)
		{
			var bones = new Matrix4x4[skinned.InverseBind.Length];
			skinned.CalculateBoneMatrices(bones);
			part = new()
			{
				Positions = [.. part.Positions],
				Normals = [.. part.Normals],
				Uv = part.Uv,
				Colours = part.Colours,
				Indices = part.Indices
			};
			SkinnedRenderer.Pose(thing.Part, bones, part.Positions, part.Normals);
		}
		var skin = renderer.Texture ?? card.White;
		string[] layers = thing.Part.Material == "head" ? ["eye", "mouth", "paint"] : [];
		// The skin comes first, then the layers in the order of their names. A missing layer gets
		// the clear texture, so the others keep their places.
		Texture2D[] maps = [card.GetTexture(skin), .. layers.Select(n => card.GetTexture(renderer.Textures.GetValueOrDefault(n, card.Clear)))];
		return new(part, shader, thing.WorldMatrix, thing.Colour, maps, thing.Kind, renderer.Glow,
			thing.Kind == SceneryKind.Lines || !card.IsSolid(skin));
	}

	public void Draw()
	{
		CameraView eye = new(camera, (small ?? window).FullArea);
		BeginDrawing();
		shadows.Cast(eye);
		painter.SetCamera(eye, stage.Light);
		(small ?? window).Begin();
		Surface.Clear(stage.Light.HazeColour);
		// The crowd is drawn between the items before the first solid one and the rest. There has
		// to be a solid item, since its index is the end of a range.
		var stands = Array.FindIndex(back, static c => c.Kind == SceneryKind.Solid);
		Draw(back.AsSpan(..stands));
		stage.Stadium!.Crowd!.Draw(painter, eye, stage.Light, smooth: false);
		Draw(back.AsSpan(stands..));
		MeshPainter.SetState(Blending.Replace, bothSides: true);
		painter.Set(painter.Shaders.Plain, "part", MeshPainter.All);
		painter.Draw(Stadium.Sky, painter.Shaders.Plain, Matrix4x4.Identity, Colour.White,
			painter.Gpu.GetTexture(stage.Stadium.SkyPicture!));
		// With blur, the nets belong to the small picture that is stretched over the window. The
		// stadium's depth stays in the small surface, so the window starts with cleared depth and
		// the figures are drawn over the whole picture.
		if (small != null)
		{
			Draw(nets);
			window.Begin();
			Surface.ClearDepth();
			painter.Blit(small);
		}
		shadows.Draw();
		Draw(figures);
		// Without blur, the nets wait until now, so that figures behind them are already there to
		// show through.
		if (small == null)
			Draw(nets);
		MeshPainter.Reset();
		canvas.Draw(quads, 0);
	}

	void Draw(ReadOnlySpan<Call> calls)
	{
		foreach (var call in calls)
		{
			// Nets write no depth and so don't hide what is drawn later. Tracks and lines skip the
			// depth test, so for them only the drawing order counts.
			bool veil = (call.Kind & SceneryRenderer.Nets) != 0, paint = call.Kind is SceneryKind.Track or SceneryKind.Lines;
			MeshPainter.SetState(call.Blends ? Blending.AlphaBlend : Blending.Replace, depthTest: !paint, depthMask: !veil,
				bothSides: veil || paint || call.Kind == SceneryKind.Flag);
			painter.Set(call.Shader, "glow", call.Glow);
			painter.Set(call.Shader, "veil", veil ? 1 : 0);
			painter.Set(call.Shader, "stands", call.Kind is SceneryKind.Solid or SceneryKind.Flag ? stage.Light.Stands : 1);
			painter.Set(call.Shader, "corner", stage.Light.Vignette);
			painter.Draw(call.Part, call.Shader, call.At, call.Colour, call.Maps);
		}
	}
}
