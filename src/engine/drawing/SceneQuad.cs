using System.Numerics;

namespace Engine;

/// <summary>A quad in the 3D scene, used for particles and trails.</summary>
/// <param name="Uv">The visible part of the texture, from 0 to 1: left, top, right, bottom</param>
/// <param name="IsAdditive">Whether the quad is blended additively, so that it looks like light</param>
public readonly record struct SceneQuad(Vector3 LowerLeft, Vector3 LowerRight, Vector3 UpperRight, Vector3 UpperLeft, Vector4 Uv,
	Colour Colour, bool IsAdditive, Texture? Texture)
{
	/// <summary>The colour of the upper edge. If it differs from the main colour, the quad has a gradient.</summary>
	public Colour UpperColour { get; init; } = Colour;
}
