namespace Engine;

/// <summary>A line of text, ready to be drawn. Distances are relative to the font size.</summary>
sealed record TextLine(int Start, int Length, TextSpan[] Spans, float Width)
{
	/// <summary>Returns the horizontal position of a character, given its UTF-16 index in the whole text.</summary>
	public float PositionOf(int index)
	{
		var position = 0f;
		foreach (var span in Spans)
			if (span.Start <= index)
				position = span.X + span.Run.PositionOf(index - span.Start);
		return position;
	}
}
