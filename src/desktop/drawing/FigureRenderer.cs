using Engine;
using Raylib_cs;

namespace Desktop;

/// <summary>Draws players, the ball and other objects with per-pixel lighting.</summary>
sealed class FigureRenderer(MeshPainter painter, RenderQueue queue)
{
	/// <summary>Draws all figures in an area of the image.</summary>
	public void Draw(in CameraView eye, PixelRect area)
	{
		foreach (var item in queue.Figures)
			if (!item.IsTransparent && eye.AreaOf(item.Bounds).Overlaps(area))
				Draw(item, painter.Gpu.IsOpaque(item.Renderer.Texture ?? painter.Gpu.White) ? Blending.Replace : Blending.AlphaBlend);

		// First, write the depth of transparent figures without drawing them.
		// Otherwise, hidden parts such as the neck would be visible through the head.
		foreach (var item in queue.Figures)
			if (item is { IsTransparent: true, IsGlow: false } && eye.AreaOf(item.Bounds).Overlaps(area))
				Draw(item, Blending.DepthOnly);
		foreach (var item in queue.Figures)
			if (item.IsTransparent && eye.AreaOf(item.Bounds).Overlaps(area))
				Draw(item, Blending.AlphaBlend);
	}

	void Draw(in DrawItem item, Blending blending)
	{
		var (renderer, gpu) = (item.Renderer, painter.Gpu);
		bool isFace = item.Part.Material == "head" && !item.IsGlow,
			hasEffect = renderer.Colours.Count > 0 || renderer.Floats.Count > 0 || renderer.Glow > 0;
		var shader = painter.Shaders.Figure(isFace, hasEffect);
		if (hasEffect)
			SetEffectValues(shader, renderer);
		queue.UploadPose(item, gpu);
		MeshPainter.SetState(blending, depthMask: !item.IsGlow);
		var skin = gpu.GetTexture(renderer.Texture ?? gpu.White);
		painter.Draw(item.Part, shader, item.WorldMatrix, item.Colour,
			isFace ? [skin, Layer("eye"), Layer("mouth"), Layer("paint")] : [skin]);

		Texture2D Layer(string name) => gpu.GetTexture(renderer.Textures.GetValueOrDefault(name, gpu.Clear));
	}

	/// <summary>Passes the player's highlight effects to the shader: glow, coloured edges, flowing light and a sweep of light.</summary>
	void SetEffectValues(Shader shader, MeshRenderer renderer)
	{
		painter.Set(shader, "glow", renderer.Glow);
		painter.Set(shader, "halo", renderer.Colours.GetValueOrDefault("halo").Vector);
		painter.Set(shader, "flow", renderer.Colours.GetValueOrDefault("flow").Vector);
		painter.Set(shader, "now", Clock.Now % 1000);
		painter.Set(shader, "sweep", renderer.Floats.GetValueOrDefault("sweep", -9));
	}
}
