/*
 * Sends the quads to raylib's batch in the order given and changes the blending only where
 * additive and ordinary quads meet.
 */
using System.Numerics;
using Engine;
using Raylib_cs;

namespace Desktop;

/// <summary>Draws particles and trails.</summary>
static class EffectRenderer
{
	/// <param name="quads">The quads in drawing order</param>
	public static void Draw(Gpu gpu, List<SceneQuad> quads)
	{
		// Null differs from both values, so the first quad always sets the state.
		bool? isAdditive = null;
		foreach (var quad in quads)
		{
			if (quad.IsAdditive != isAdditive)
				MeshPainter.SetState(quad.IsAdditive ? Blending.Add : Blending.AlphaBlend, depthMask: false, bothSides: true);
			isAdditive = quad.IsAdditive;
			Rlgl.SetTexture(gpu.GetTexture(quad.Texture ?? gpu.White).Id);
			Rlgl.Begin(DrawMode.Quads);
			// The lower corners take Uv.W and Colour, the upper ones Uv.Y and UpperColour, which
			// gives a gradient.
			AddVertex(quad.LowerLeft, quad.Uv.X, quad.Uv.W, quad.Colour);
			AddVertex(quad.LowerRight, quad.Uv.Z, quad.Uv.W, quad.Colour);
			AddVertex(quad.UpperRight, quad.Uv.Z, quad.Uv.Y, quad.UpperColour);
			AddVertex(quad.UpperLeft, quad.Uv.X, quad.Uv.Y, quad.UpperColour);
			Rlgl.End();
		}
		Rlgl.SetTexture(0);
		// Draws what is still batched before the caller can change the state.
		Rlgl.DrawRenderBatchActive();
	}

	static void AddVertex(Vector3 position, float u, float v, Colour colour)
	{
		Rlgl.Color4f(colour.R, colour.G, colour.B, colour.A);
		Rlgl.TexCoord2f(u, v);
		Rlgl.Vertex3f(position.X, position.Y, position.Z);
	}
}
