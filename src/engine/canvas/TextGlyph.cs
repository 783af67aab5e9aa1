using System.Numerics;

namespace Engine;

/// <summary>One sign of a text, and the room that it takes in its line.</summary>
/// <param name="Picture">its offset counts from the middle of that room</param>
public readonly record struct TextGlyph(TextPicture Picture, Vector2 Min, Vector2 Max);
