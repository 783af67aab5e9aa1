/*
 * Draws a flat grass square and lays the shadow texture over it. Both meshes are uploaded at the
 * first Draw, and the shadows must have been cast around renderer.ShadowCentre before.
 */
using System.Numerics;
using Raylib_cs;

namespace Look;

/// <summary>Plain grass without a stadium, with the shadows of the objects on it.</summary>
public sealed unsafe class Lawn(Renderer renderer)
{
	TexturedMesh? grass, shadows;

	public void Draw(float brightness = 1)
	{
		grass ??= renderer.Upload(CreateSquare(60, 60, 70, 156, 54), renderer.SceneryShader, renderer.GetTexture("Scenes/Textures/grass"));
		shadows ??= renderer.Upload(CreateSquare(1, 1, 255, 255, 255), renderer.UnlitShader, renderer.ShadowTexture);
		renderer.Set(renderer.SceneryShader, "glow", 0f);
		renderer.Set(renderer.SceneryShader, "isNet", 0f);
		renderer.Set(renderer.SceneryShader, "stands", brightness * brightness);
		// Both squares lie at height 0, so a depth test would make them flicker. Without it, the
		// order decides, and the shadows must come second.
		Rlgl.DisableDepthTest();
		renderer.Draw(grass, Matrix4x4.Identity);
		// The square reaches from -1 to 1, so the scale is half its final width.
		renderer.Draw(shadows,
			Matrix4x4.CreateScale(Renderer.ShadowHalfSize)
			* Matrix4x4.CreateTranslation(renderer.ShadowCentre.X, 0, renderer.ShadowCentre.Y));
		Rlgl.EnableDepthTest();
	}

	static GlbFile.MeshPart CreateSquare(float halfSize, float repeat, byte r, byte g, byte b) => new("lawn", Vector4.One,
		[-halfSize, 0, -halfSize, -halfSize, 0, halfSize, halfSize, 0, halfSize, halfSize, 0, -halfSize],
		[0, 1, 0, 0, 1, 0, 0, 1, 0, 0, 1, 0],
		[0, 0, 0, repeat, repeat, repeat, repeat, 0], [r, g, b, 255, r, g, b, 255, r, g, b, 255, r, g, b, 255], null, null,
		[0, 1, 2, 0, 2, 3]);
}
