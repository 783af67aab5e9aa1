using System.Numerics;

namespace Engine;

/// <summary>One piece of the canvas as it is to be drawn: corners in pixels from the screen's lower left.</summary>
public record struct UIQuad
{
	public Texture Texture;

	/// <summary>Lower left, upper left, upper right, lower right.</summary>
	public Vector2 A, B, C, D;

	/// <summary>Part of the picture, as shares from its upper left corner.</summary>
	public Vector2 UvMin, UvMax;

	public Colour Colour;

	/// <summary>Left, bottom, right, top in pixels; nothing outside is drawn.</summary>
	public Vector4 Clip;

	/// <summary>1 takes the colours out.</summary>
	public float Gray;
}
