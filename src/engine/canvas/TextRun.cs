using SkiaSharp;

namespace Engine;

/// <summary>A sequence of positioned glyphs that use the same font. Distances are relative to the font size.</summary>
/// <param name="Positions">The position of each glyph, relative to the start of the baseline. The y axis points down</param>
/// <param name="CharacterIndices">The UTF-16 index of the character that each glyph belongs to</param>
sealed record TextRun(TextFace Face, ushort[] Glyphs, SKPoint[] Positions, int[] CharacterIndices, float Width)
{
	public static TextRun Empty(TextFace face, float width) => new(face, [], [], [], width);

	/// <summary>Returns the horizontal position of a character, given its UTF-16 index.</summary>
	public float PositionOf(int index)
	{
		for (var i = 0; i < CharacterIndices.Length; i++)
			if (CharacterIndices[i] >= index)
				return Positions[i].X;
		return index <= 0 ? 0 : Width;
	}
}
