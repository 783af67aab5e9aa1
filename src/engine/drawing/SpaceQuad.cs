using System.Numerics;

namespace Engine;

/// <summary>A flat coloured piece of a spark, a cloud or a trail, as it hangs in space.</summary>
/// <param name="Uv">left, top, right and bottom of its part of the picture, 0 to 1</param>
/// <param name="Add">adds light to what is behind instead of covering it</param>
public readonly record struct SpaceQuad(Vector3 LowerLeft, Vector3 LowerRight, Vector3 UpperRight, Vector3 UpperLeft, Vector4 Uv, Colour Colour, bool Add, Texture? Texture)
{
	/// <summary>The colour of its upper edge, where that is another.</summary>
	public Colour UpperColour { get; init; } = Colour;
}
