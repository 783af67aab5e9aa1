using System.Numerics;
using Engine;

namespace Desktop;

/// <summary>Draws the stadium, including the pitch, the goal, the spectators and the sky.</summary>
sealed class SceneryRenderer(MeshPainter painter, RenderQueue queue)
{
	const SceneryKind Pitch = SceneryKind.Ground | SceneryKind.Track | SceneryKind.Lines | SceneryKind.Net | SceneryKind.Frame;

	/// <summary>The transparent parts of the stadium, which are drawn after the players.</summary>
	public const SceneryKind Nets = SceneryKind.Net | SceneryKind.Wire;

	/// <summary>Draws all parts of the stadium except the nets. The sky is drawn last, because most of it is hidden by other parts.</summary>
	/// <param name="smooth">Whether the target surface is multisampled</param>
	/// <param name="area">The area of the image to draw</param>
	public void DrawBack(in CameraView eye, bool smooth, PixelRect area)
	{
		// For the camera behind the goal, nearby objects are clipped, so that the advertising boards don't block the view. Use depth clamping, so
		// that the grass in front of the camera stays visible.
		Gl.SetDepthClamp(true);
		Draw(SceneryKind.Ground, eye, area);
		Draw(SceneryKind.Track, eye, area);
		Draw(SceneryKind.Lines, eye, area);
		Gl.SetDepthClamp(false);
		Draw(SceneryKind.Frame, eye, area);
		var stadium = eye.SeesStadium ? queue.Stadium : null;
		if (Crowd.Visible)
			stadium?.Crowd?.Draw(painter, eye, queue.Light, smooth);
		Draw(SceneryKind.Solid, eye, area);
		Draw(SceneryKind.Flag, eye, area);
		if (stadium == null)
			return;
		MeshPainter.SetState(Blending.Replace, bothSides: true);
		painter.Set(painter.Shaders.Plain, "part", MeshPainter.All);
		painter.Draw(Stadium.Sky, painter.Shaders.Plain, Matrix4x4.Identity, Colour.White,
			painter.Gpu.GetTexture(stadium.SkyPicture ?? painter.Gpu.White));
		DrawLamps(stadium, eye);
	}

	public void DrawNets(in CameraView eye, PixelRect area) => Draw(Nets, eye, area);

	/// <summary>
	/// Writes the depth of the goal and the stands, because the cached image of the stadium contains only colours. Otherwise, objects behind
	/// the goal would be drawn in front of it.
	/// </summary>
	/// <param name="ground">Whether to include the depth of the grass</param>
	public void DrawDepth(in CameraView eye, PixelRect area, bool ground)
	{
		MeshPainter.SetState(Blending.DepthOnly);
		foreach (var item in queue.Scenery)
		{
			var hides = item.Kind == SceneryKind.Frame || item.Kind == SceneryKind.Ground && ground
				|| item.Kind == SceneryKind.Solid && HidesAnything(item.Bounds, eye.Position);
			if (hides && eye.AreaOf(item.Bounds).Overlaps(area))
				painter.Draw(item.Part, painter.Shaders.Plain, item.WorldMatrix, Colour.White, painter.Gpu.GetTexture(painter.Gpu.White));
		}
	}

	bool HidesAnything(Bounds box, Vector3 eye)
	{
		foreach (var figure in queue.Figures)
		{
			var way = figure.Bounds.Center with { Y = figure.Bounds.Min.Y } - eye;
			Vector3 a = (box.Min - eye) / way, b = (box.Max - eye) / way, enters = Vector3.Min(a, b), leaves = Vector3.Max(a, b);
			if (Math.Max(Math.Max(enters.X, enters.Y), Math.Max(enters.Z, 0)) <= Math.Min(Math.Min(leaves.X, leaves.Y), Math.Min(leaves.Z, 1)))
				return true;
		}
		return false;
	}

	void Draw(SceneryKind kinds, in CameraView eye, PixelRect area)
	{
		foreach (var item in queue.Scenery)
			if ((item.Kind & kinds) != 0 && (area == eye.FullArea || item.Kind == SceneryKind.Lines || eye.AreaOf(item.Bounds).Overlaps(area)))
				Draw(item);
	}

	void Draw(in DrawItem item)
	{
		var (kind, light, texture) = (item.Kind, queue.Light, item.Renderer.Texture ?? painter.Gpu.White);
		var shader = kind == SceneryKind.Lines ? painter.Shaders.Lines : painter.Shaders.Scenery;
		bool veil = (kind & Nets) != 0, paint = kind is SceneryKind.Track or SceneryKind.Lines;
		var solid = !veil && kind != SceneryKind.Lines && !item.SeeThrough && painter.Gpu.IsSolid(texture);
		MeshPainter.SetState(solid ? Blending.Replace : Blending.AlphaBlend, depthTest: !paint, depthMask: !veil,
			bothSides: veil || paint || kind == SceneryKind.Flag);
		painter.Set(shader, "glow", item.Renderer.Glow);
		painter.Set(shader, "stands", (kind & Pitch) != 0 ? 1 : light.Stands);
		painter.Set(shader, "veil", veil ? 1 : 0);
		painter.Set(shader, "corner", kind is SceneryKind.Lines or SceneryKind.Frame or SceneryKind.Net ? 0 : light.Vignette);
		painter.Draw(item.Part, shader, item.WorldMatrix, item.Colour, painter.Gpu.GetTexture(texture));
	}

	void DrawLamps(Stadium stadium, in CameraView eye)
	{
		if (stadium is not { Light.Lamps: > 0, Flare: { } flare, Beam: { } beam })
			return;
		MeshPainter.SetState(Blending.Add, depthMask: false, bothSides: true);
		painter.Set(painter.Shaders.Plain, "part", new Vector4(0, 1, 1, 0));
		foreach (var at in stadium.Lamps)
		{
			var size = 2.4f + 0.05f * Vector3.Distance(at, eye.Position);
			if (!eye.Sees(new Bounds(at, at).Grown(2 * size)))
				continue;
			Glow(flare, new(2 * size), -size, at, eye.Position);
			Glow(beam, new(10, 11), -10.7f, at, eye.Position with { Y = at.Y });
		}
	}

	/// <param name="foot">How far the lower edge of the glow is above the floodlight, in metres, or a negative value if it's below</param>
	void Glow(Texture texture, Vector2 size, float foot, Vector3 lamp, Vector3 towards)
	{
		var at = Matrix4x4.CreateScale(size.X, size.Y, 1) * Matrix4x4.CreateTranslation(-size.X / 2, foot, 0)
			* Matrix4x4.CreateBillboard(lamp, towards, Vector3.UnitY, Vector3.UnitZ);
		painter.Draw(MeshPainter.Square, painter.Shaders.Plain, at, Colour.White.WithAlpha(queue.Light.Lamps),
			painter.Gpu.GetTexture(texture));
	}
}
