namespace Desktop;

/// <summary>The rectangles of a picture that hold its figures, none over another.</summary>
sealed class Patches
{
	const int Most = 8;

	/// <summary>Pixels between two on the sheet: the software driver smooths a little beyond the area that it was given.</summary>
	const int Gap = 2;

	public List<Area> Areas { get; } = [];

	/// <summary>That of the tallest.</summary>
	public int Height { get; private set; }

	/// <summary>Where one begins when they lie side by side.</summary>
	public int Left(int number) => number == 0 ? 0 : Left(number - 1) + Areas[number - 1].Width + Gap;

	/// <summary>False when there are none, or when they are so many or so large that a processor has no time to smooth them.</summary>
	public bool Find(in Eye eye, List<Thing> figures)
	{
		Areas.Clear();
		foreach (var figure in figures)
			Add(eye.AreaOf(figure.Bounds));
		var pixels = Height = 0;
		foreach (var area in Areas)
			(pixels, Height) = (pixels + area.Width * area.Height, Math.Max(Height, area.Height));
		return Areas.Count is > 0 and <= Most && pixels < eye.Whole.Width * eye.Whole.Height / 3;
	}

	void Add(Area area)
	{
		for (var i = 0; i < Areas.Count; i++)
			if (Areas[i].Meets(area))
			{
				var both = area.With(Areas[i]);
				Areas.RemoveAt(i);
				Add(both);
				return;
			}
		if (!area.Empty)
			Areas.Add(area);
	}
}
