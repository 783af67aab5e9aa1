using System.Numerics;

namespace Engine;

/// <summary>A single rendered glyph, and the rectangle that it covers in the text.</summary>
/// <param name="Image">The rendered glyph. Its position is relative to the centre of the rectangle</param>
public readonly record struct TextGlyph(RenderedText Image, Vector2 Min, Vector2 Max);
