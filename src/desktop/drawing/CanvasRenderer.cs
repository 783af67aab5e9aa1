using System.Numerics;
using Engine;
using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>Draws the canvas on top of the scene.</summary>
sealed class CanvasRenderer(Gpu gpu)
{
	const string GrayShader = """
		#version 330
		in vec2 fragTexCoord;
		in vec4 fragColor;
		uniform sampler2D texture0;
		out vec4 finalColor;
		void main() { vec4 c = texture(texture0, fragTexCoord) * fragColor; finalColor = vec4(vec3(dot(c.rgb, vec3(0.3, 0.6, 0.1))), c.a); }
		""";

	readonly Shader gray = LoadShaderFromMemory(null!, GrayShader);

	/// <summary>
	/// Returns the index of the topmost opaque quad that covers the whole window, or -1 if there is none. Everything behind that quad can be
	/// skipped.
	/// </summary>
	public int FindCover(IReadOnlyList<UIQuad> quads)
	{
		var (width, height) = (Engine.Screen.Width - 0.5f, Engine.Screen.Height - 0.5f);
		for (var i = quads.Count - 1; i >= 0; i--)
		{
			var quad = quads[i];
			if (quad.LowerLeft.X < 0.5f && quad.LowerLeft.Y < 0.5f && quad.UpperRight.X > width && quad.UpperRight.Y > height
				&& quad.LowerLeft.X == quad.UpperLeft.X && quad.LowerLeft.Y == quad.LowerRight.Y
				&& quad.Clip == new Vector4(0, 0, Engine.Screen.Width, Engine.Screen.Height) && quad.Colour.A >= 0.999f
				&& gpu.IsOpaque(quad.Texture))
				return i;
		}
		return -1;
	}

	/// <param name="first">The index of the first quad to draw</param>
	public void Draw(IReadOnlyList<UIQuad> quads, int first) => Draw(quads, first, quads.Count);

	/// <param name="end">The index after the last quad to draw</param>
	public void Draw(IReadOnlyList<UIQuad> quads, int first, int end)
	{
		var fullScreen = new Vector4(0, 0, Engine.Screen.Width, Engine.Screen.Height);
		var clip = fullScreen;
		var isGray = false;
		Rlgl.DrawRenderBatchActive();
		Rlgl.DisableDepthTest();
		Rlgl.DisableBackfaceCulling();
		BeginBlendMode(BlendMode.AlphaPremultiply);
		for (var i = first; i < end; i++)
		{
			var quad = quads[i];
			if (quad.Clip != clip)
			{
				if (clip != fullScreen)
					EndScissorMode();
				clip = quad.Clip;
				if (clip != fullScreen)
				{
					int left = (int)MathF.Floor(clip.X), top = (int)MathF.Floor(Engine.Screen.Height - clip.W);
					BeginScissorMode(left, top, (int)MathF.Ceiling(clip.Z) - left, (int)MathF.Ceiling(Engine.Screen.Height - clip.Y) - top);
				}
			}
			if (quad.Gray > 0.5f != isGray)
			{
				isGray = !isGray;
				if (isGray)
					BeginShaderMode(gray);
				else
					EndShaderMode();
			}
			Draw(quad);
		}
		if (isGray)
			EndShaderMode();
		if (clip != fullScreen)
			EndScissorMode();
		EndBlendMode();
		Rlgl.EnableBackfaceCulling();
	}

	/// <summary>Draws a cached image of the user interface over the whole window.</summary>
	public void Blit(Surface image)
	{
		Rlgl.DrawRenderBatchActive();
		Rlgl.DisableDepthTest();
		Rlgl.DisableBackfaceCulling();
		BeginBlendMode(BlendMode.AlphaPremultiply);
		float width = Engine.Screen.Width, height = Engine.Screen.Height;
		Draw(new() { UpperLeft = new(0, height), UpperRight = new(width, height), LowerRight = new(width, 0),
			UvMax = Vector2.One, Colour = Colour.White },
			image.GetTexture(), isUpsideDown: true);
		EndBlendMode();
		Rlgl.EnableBackfaceCulling();
	}

	void Draw(in UIQuad quad) => Draw(quad, gpu.GetTexture(quad.Texture), quad.Texture is RenderTexture);

	/// <param name="isUpsideDown">Whether the texture was rendered by the GPU and is therefore upside down</param>
	static void Draw(in UIQuad quad, Texture2D texture, bool isUpsideDown)
	{
		var (top, bottom) = isUpsideDown ? (1 - quad.UvMin.Y, 1 - quad.UvMax.Y) : (quad.UvMin.Y, quad.UvMax.Y);
		float height = Engine.Screen.Height, a = quad.Colour.A;
		Rlgl.SetTexture(texture.Id);
		Rlgl.Begin(DrawMode.Quads);
		Rlgl.Color4f(quad.Colour.R * a, quad.Colour.G * a, quad.Colour.B * a, a);
		AddVertex(quad.UpperLeft, quad.UvMin.X, top);
		AddVertex(quad.LowerLeft, quad.UvMin.X, bottom);
		AddVertex(quad.LowerRight, quad.UvMax.X, bottom);
		AddVertex(quad.UpperRight, quad.UvMax.X, top);
		Rlgl.End();
		Rlgl.SetTexture(0);

		void AddVertex(Vector2 position, float u, float v)
		{
			Rlgl.TexCoord2f(u, v);
			Rlgl.Vertex2f(position.X, height - position.Y);
		}
	}
}
