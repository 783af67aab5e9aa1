using System.Numerics;

namespace Engine;

/// <summary>
/// A textured quad of the user interface, ready to be drawn. Positions are in pixels from the lower left corner of the screen.
/// </summary>
public record struct UIQuad
{
	public Texture Texture;

	/// <summary>The corners of the quad: lower left, upper left, upper right, lower right.</summary>
	public Vector2 LowerLeft, UpperLeft, UpperRight, LowerRight;

	/// <summary>The texture coordinates at the upper left corner of the quad, from 0 to 1.</summary>
	public Vector2 UvMin;

	/// <summary>The texture coordinates at the lower right corner of the quad, from 0 to 1.</summary>
	public Vector2 UvMax;

	public Colour Colour;

	/// <summary>The clipping rectangle on the screen, in pixels: left, bottom, right, top.</summary>
	public Vector4 Clip;

	/// <summary>How much the quad is desaturated, from 0 (normal) to 1 (gray).</summary>
	public float Gray;
}
