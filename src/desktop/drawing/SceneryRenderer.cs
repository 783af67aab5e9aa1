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
	/// <param name="multisampled">Whether the target surface is multisampled</param>
	/// <param name="area">The area of the image to draw</param>
	public void DrawWithoutNets(in CameraView eye, bool multisampled, PixelRect area)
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
			stadium?.Crowd?.Draw(painter, eye, queue.Light, multisampled);
		Draw(SceneryKind.Solid, eye, area);
		Draw(SceneryKind.Flag, eye, area);
		if (stadium == null)
			return;
		MeshPainter.SetState(Blending.Replace, bothSides: true);
		painter.Set(painter.Shaders.Unlit, "uvRect", MeshPainter.WholeImage);
		painter.Draw(Stadium.SkyMesh, painter.Shaders.Unlit, Matrix4x4.Identity, Colour.White,
			painter.Gpu.GetTexture(stadium.SkyTexture ?? painter.Gpu.White));
		DrawLamps(stadium, eye);
	}

	public void DrawNets(in CameraView eye, PixelRect area) => Draw(Nets, eye, area);

	/// <summary>
	/// Writes the depth of the goal and the stands, because the cached image of the stadium contains only colours. Otherwise, objects behind
	/// the goal would be drawn in front of it.
	/// </summary>
	/// <param name="includesGround">Whether to include the depth of the grass</param>
	public void DrawDepth(in CameraView eye, PixelRect area, bool includesGround)
	{
		MeshPainter.SetState(Blending.DepthOnly);
		foreach (var item in queue.Scenery)
		{
			var writesDepth = item.Kind == SceneryKind.Frame || item.Kind == SceneryKind.Ground && includesGround
				|| item.Kind == SceneryKind.Solid && HidesAnyFigure(item.Bounds, eye.Position);
			if (writesDepth && eye.AreaOf(item.Bounds).Overlaps(area))
				painter.Draw(item.Part, painter.Shaders.Unlit, item.WorldMatrix, Colour.White, painter.Gpu.GetTexture(painter.Gpu.White));
		}
	}

	bool HidesAnyFigure(Bounds box, Vector3 eye)
	{
		foreach (var figure in queue.Figures)
		{
			var direction = figure.Bounds.Center with { Y = figure.Bounds.Min.Y } - eye;
			Vector3 a = (box.Min - eye) / direction, b = (box.Max - eye) / direction;
			Vector3 enters = Vector3.Min(a, b), leaves = Vector3.Max(a, b);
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
		bool isNet = (kind & Nets) != 0, isMarking = kind is SceneryKind.Track or SceneryKind.Lines;
		var solid = !isNet && kind != SceneryKind.Lines && !item.IsTransparent && painter.Gpu.IsOpaque(texture);
		MeshPainter.SetState(solid ? Blending.Replace : Blending.AlphaBlend, depthTest: !isMarking, depthMask: !isNet,
			bothSides: isNet || isMarking || kind == SceneryKind.Flag);
		painter.Set(shader, "glow", item.Renderer.Glow);
		painter.Set(shader, "stands", (kind & Pitch) != 0 ? 1 : light.StandBrightness);
		painter.Set(shader, "isNet", isNet ? 1 : 0);
		painter.Set(shader, "vignette", kind is SceneryKind.Lines or SceneryKind.Frame or SceneryKind.Net ? 0 : light.Vignette);
		painter.Draw(item.Part, shader, item.WorldMatrix, item.Colour, painter.Gpu.GetTexture(texture));
	}

	void DrawLamps(Stadium stadium, in CameraView eye)
	{
		if (stadium is not { Light.LampBrightness: > 0, Flare: { } flare, Beam: { } beam })
			return;
		MeshPainter.SetState(Blending.Add, depthMask: false, bothSides: true);
		painter.Set(painter.Shaders.Unlit, "uvRect", new Vector4(0, 1, 1, 0));
		foreach (var lampPosition in stadium.Lamps)
		{
			var size = 2.4f + 0.05f * Vector3.Distance(lampPosition, eye.Position);
			if (!eye.Sees(new Bounds(lampPosition, lampPosition).Grown(2 * size)))
				continue;
			DrawGlow(flare, new(2 * size), -size, lampPosition, eye.Position);
			DrawGlow(beam, new(10, 11), -10.7f, lampPosition, eye.Position with { Y = lampPosition.Y });
		}
	}

	/// <param name="bottom">
	/// How far the lower edge of the glow is above the floodlight, in metres, or a negative value if it's below
	/// </param>
	void DrawGlow(Texture texture, Vector2 size, float bottom, Vector3 lampPosition, Vector3 viewer)
	{
		var worldMatrix = Matrix4x4.CreateScale(size.X, size.Y, 1) * Matrix4x4.CreateTranslation(-size.X / 2, bottom, 0)
			* Matrix4x4.CreateBillboard(lampPosition, viewer, Vector3.UnitY, Vector3.UnitZ);
		painter.Draw(MeshPainter.Square, painter.Shaders.Unlit, worldMatrix, Colour.White.WithAlpha(queue.Light.LampBrightness),
			painter.Gpu.GetTexture(texture));
	}
}
