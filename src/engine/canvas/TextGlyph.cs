using System.Numerics;

namespace Engine;

/// <summary>A single rendered character and its rectangle in the text.</summary>
/// <param name="Image">The rendered character. Its offset is relative to the centre of the rectangle.</param>
public readonly record struct TextGlyph(RenderedText Image, Vector2 Min, Vector2 Max);
