namespace Engine;

/// <summary>One line of a text as it will be drawn. Lengths are shares of the type's size.</summary>
sealed record TextLine(int Start, int Length, TextSpan[] Spans, float Width)
{
	/// <summary>Where a UTF-16 unit of the whole text begins.</summary>
	public float PlaceOf(int sign)
	{
		var place = 0f;
		foreach (var span in Spans)
			if (span.Start <= sign)
				place = span.X + span.Run.PlaceOf(sign - span.Start);
		return place;
	}
}
