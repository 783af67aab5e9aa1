using SkiaSharp;

namespace Engine;

/// <summary>Signs of one font, set side by side. Lengths are shares of the type's size.</summary>
/// <param name="Places">from the run's start on the base line, y down</param>
/// <param name="Signs">which UTF-16 unit of the run each glyph stands for</param>
sealed record TextRun(TextFace Face, ushort[] Glyphs, SKPoint[] Places, int[] Signs, float Width)
{
	public static TextRun Empty(TextFace face, float width) => new(face, [], [], [], width);

	/// <summary>Where a sign begins.</summary>
	public float PlaceOf(int sign)
	{
		for (var i = 0; i < Signs.Length; i++)
			if (Signs[i] >= sign)
				return Places[i].X;
		return sign <= 0 ? 0 : Width;
	}
}
