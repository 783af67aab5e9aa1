namespace Engine;

/// <summary>A part of a line of text that has a single font and colour. Distances are relative to the font size.</summary>
/// <param name="Start">The UTF-16 index in the whole text at which this part starts</param>
/// <param name="Colour">The colour from a colour tag, or null to use the text's normal colour</param>
readonly record struct TextSpan(int Start, float X, TextRun Run, Colour? Colour);
