namespace Desktop;

/// <summary>The rectangles of a picture that hold its figures, none over another.</summary>
sealed class Patches
{
	const int Most = 8;

	public List<Area> Areas { get; } = [];

	/// <summary>False when they are so many or so large that a processor has no time to smooth them.</summary>
	public bool Find(in Eye eye, List<Thing> figures)
	{
		Areas.Clear();
		foreach (var figure in figures)
			Add(eye.AreaOf(figure.Bounds));
		var pixels = 0;
		foreach (var area in Areas)
			pixels += area.Width * area.Height;
		return Areas.Count <= Most && pixels < eye.Whole.Width * eye.Whole.Height / 3;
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
