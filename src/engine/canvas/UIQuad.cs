using System.Numerics;

namespace Engine;

/// <summary>A quad of the canvas, ready to be drawn. Positions are in pixels from the lower left corner of the screen.</summary>
public record struct UIQuad
{
	public Texture Texture;

	/// <summary>The corners: lower left, upper left, upper right, lower right.</summary>
	public Vector2 A, B, C, D;

	/// <summary>The visible part of the texture, from 0 to 1, starting at the upper left corner.</summary>
	public Vector2 UvMin, UvMax;

	public Colour Colour;

	/// <summary>The visible part of the screen: left, bottom, right, top. Everything outside is clipped.</summary>
	public Vector4 Clip;

	/// <summary>How much colour is removed, from 0 (normal) to 1 (gray).</summary>
	public float Gray;
}
