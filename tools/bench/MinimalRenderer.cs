/*
 * Freezes one moment of the game into lists of draw calls and draws them again on each call of
 * Draw. The constructor collects and culls the scene once, and Bake turns each item into a call
 * with its final mesh, shader and textures. Draw then only sets state and submits, in a fixed
 * order: shadow casting, scenery and crowd, sky, figures, and the user interface on top. The nets
 * come before or after the figures, depending on whether the stadium is blurred.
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
sealed class MinimalRenderer
{
	readonly record struct DrawCall(MeshPart Part, Shader Shader, Matrix4x4 WorldMatrix, Colour Colour, Texture2D[] Maps, SceneryKind Kind,
		float Glow, bool Blends);

	readonly MeshPainter painter;
	readonly RenderQueue queue = new();
	readonly Shadows shadows;
	readonly Camera camera;
	readonly DrawCall[] withoutNets, figures, nets;
	readonly UIQuad[] quads;
	readonly CanvasRenderer canvas;

	/// <summary>The texture for a blurred stadium, with the same low resolution as in the game.</summary>
	readonly Surface? blurSource;

	readonly Surface window = new Surface(Surface.Format.Window).Resize(Screen.Width, Screen.Height);

	public MinimalRenderer(MeshPainter painter, Camera camera)
	{
		(this.painter, this.camera, canvas, shadows) = (painter, camera, new(painter.Gpu), new(painter, queue));
		// The queue has to be filled and culled before its scenery, figures and stadium are read
		// below.
		queue.Collect();
		queue.Cull(new(camera, window.FullArea));
		queue.Stadium!.Crowd!.UpdateAnimations();
		// Sorts by kind but puts flags last, whatever their value. Draw relies on equal kinds
		// lying together when it splits the list around the crowd.
		var scenery = queue.Scenery.OrderBy(t => t.Kind == SceneryKind.Flag).ThenBy(t => t.Kind)
			.Select(t => Bake(t, t.Kind == SceneryKind.Lines ? painter.Shaders.Lines : painter.Shaders.Scenery)).ToArray();
		(withoutNets, nets) = ([.. scenery.Where(static c => (c.Kind & SceneryRenderer.Nets) == 0)],
			[.. scenery.Where(static c => (c.Kind & SceneryRenderer.Nets) != 0)]);
		figures = [.. queue.Figures.Select(t => Bake(t, painter.Shaders.Figure(t.Part.Material == "head", hasEffect: false)))];
		// The interface is painted once, so its quads stay the same in every frame.
		quads = [.. Canvas.Main!.Paint()];
		// Half the width and height means a quarter of the pixels: 1280 by 720 becomes 640 by 360.
		// Null means no blur, and everything goes straight to the window.
		blurSource = camera.BlursStadium ? new Surface(Surface.Format.Texture).Resize(Screen.Width / 2, Screen.Height / 2) : null;
	}

	/// <summary>The number of triangles without the crowd, which has two per spectator.</summary>
	public int Triangles => withoutNets.Concat(figures).Concat(nets).Sum(c => c.Part.Indices.Length / 3);

	DrawCall Bake(DrawItem item, Shader shader)
	{
		var (part, renderer, gpu) = (item.Part, item.Renderer, painter.Gpu);
		if (renderer is SkinnedRenderer skinned)
		{
			// A skinned mesh is posed here once. Pose reads the item's mesh and writes into the
			// new part, which therefore needs its own positions and normals, so the game's mesh
			// keeps its rest pose. The other arrays don't depend on the bones and are passed on.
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
			SkinnedRenderer.Pose(item.Part, bones, part.Positions, part.Normals);
		}
		var skin = renderer.Texture ?? gpu.White;
		string[] layers = item.Part.Material == "head" ? ["eye", "mouth", "paint"] : [];
		// The skin comes first, then for heads the three layers in this order. A layer the
		// renderer lacks gets the clear texture, so a head has four maps and other parts have one.
		Texture2D[] maps = [gpu.GetTexture(skin), .. layers.Select(n => gpu.GetTexture(renderer.Textures.GetValueOrDefault(n, gpu.Clear)))];
		// Lines blend in any case, other parts only if their skin isn't opaque.
		return new(part, shader, item.WorldMatrix, item.Colour, maps, item.Kind, renderer.Glow,
			item.Kind == SceneryKind.Lines || !gpu.IsOpaque(skin));
	}

	public void Draw()
	{
		// The view is made for the surface that the scenery is drawn to, which is the smaller one
		// when the stadium is blurred.
		CameraView eye = new(camera, (blurSource ?? window).FullArea);
		BeginDrawing();
		shadows.Cast(eye);
		painter.SetCamera(eye, queue.Light);
		(blurSource ?? window).Begin();
		Surface.Clear(queue.Light.HazeColour);
		// The crowd is drawn between the kinds sorted before Solid and the rest. At least one
		// Solid part must be in the list, because an index of -1 can't bound a slice.
		var stands = Array.FindIndex(withoutNets, static c => c.Kind == SceneryKind.Solid);
		Draw(withoutNets.AsSpan(..stands));
		queue.Stadium!.Crowd!.Draw(painter, eye, queue.Light, multisampled: false);
		Draw(withoutNets.AsSpan(stands..));
		MeshPainter.SetState(Blending.Replace, bothSides: true);
		painter.Set(painter.Shaders.Unlit, "uvRect", MeshPainter.WholeImage);
		painter.Draw(Stadium.SkyMesh, painter.Shaders.Unlit, Matrix4x4.Identity, Colour.White,
			painter.Gpu.GetTexture(queue.Stadium.SkyTexture!));
		// With blur, the nets belong to the low-resolution picture, which is then enlarged onto
		// the window. The window's depth is cleared so that the figures are not tested against old
		// values.
		if (blurSource != null)
		{
			Draw(nets);
			window.Begin();
			Surface.ClearDepth();
			painter.Blit(blurSource);
		}
		shadows.Draw();
		Draw(figures);
		// Without blur, the nets follow the figures, because they must blend over those that stand
		// behind them.
		if (blurSource == null)
			Draw(nets);
		MeshPainter.Reset();
		canvas.Draw(quads, 0);
	}

	void Draw(ReadOnlySpan<DrawCall> calls)
	{
		foreach (var call in calls)
		{
			// Nets write no depth, so they don't hide what is drawn later. Tracks and lines are
			// drawn without a depth test, so they cover whatever is already there, and their place
			// in the order matters.
			bool isNet = (call.Kind & SceneryRenderer.Nets) != 0, isMarking = call.Kind is SceneryKind.Track or SceneryKind.Lines;
			MeshPainter.SetState(call.Blends ? Blending.AlphaBlend : Blending.Replace, depthTest: !isMarking, depthMask: !isNet,
				bothSides: isNet || isMarking || call.Kind == SceneryKind.Flag);
			painter.Set(call.Shader, "glow", call.Glow);
			painter.Set(call.Shader, "isNet", isNet ? 1 : 0);
			painter.Set(call.Shader, "stands", call.Kind is SceneryKind.Solid or SceneryKind.Flag ? queue.Light.StandBrightness : 1);
			painter.Set(call.Shader, "vignette", queue.Light.Vignette);
			painter.Draw(call.Part, call.Shader, call.WorldMatrix, call.Colour, call.Maps);
		}
	}
}
