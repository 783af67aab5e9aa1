namespace Engine;

/// <summary>A stretch of a line in one font and colour. Place and width are shares of the type's size.</summary>
/// <param name="Start">its first UTF-16 unit in the whole text</param>
/// <param name="Colour">null for the text's own</param>
readonly record struct TextSpan(int Start, float X, TextRun Run, Colour? Colour);
