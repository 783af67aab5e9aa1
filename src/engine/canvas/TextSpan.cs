namespace Engine;

/// <summary>A part of a text line with the same font and colour. Distances are relative to the font size.</summary>
/// <param name="Start">The UTF-16 index of the first character in the whole text</param>
/// <param name="Colour">The colour from a tag, or null for the text's normal colour</param>
readonly record struct TextSpan(int Start, float X, TextRun Run, Colour? Colour);
