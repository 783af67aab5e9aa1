using Engine;

namespace Desktop;

/// <summary>The rectangles of a picture that hold its figures, none over another.</summary>
sealed class Patches
{
	const int Most = 8;

	/// <summary>Pixels between two on the sheet: the software driver smooths a little beyond the area that it was given.</summary>
	const int Gap = 2;

	/// <summary>Pixels without a figure that are smoothed too rather than that a rectangle is cut.</summary>
	const int Waste = 1 << 13;

	public List<Area> Areas { get; } = [];

	/// <summary>That of the tallest.</summary>
	public int Height { get; private set; }

	/// <summary>Where one begins when they lie side by side.</summary>
	public int Left(int number) => number == 0 ? 0 : Left(number - 1) + Areas[number - 1].Width + Gap;

	/// <summary>False when there are none, or when they are so many or so large that a processor has no time to smooth them.</summary>
	public bool Find(in Eye eye, List<Thing> figures)
	{
		Gather(eye, figures, Waste);
		if (Areas.Count > Most)
			Gather(eye, figures, int.MaxValue);
		var pixels = Height = 0;
		foreach (var area in Areas)
			(pixels, Height) = (pixels + area.Width * area.Height, Math.Max(Height, area.Height));
		return Areas.Count is > 0 and <= Most && pixels < eye.Whole.Width * eye.Whole.Height / 3;
	}

	// A body stays whole, whatever its limbs leave free.
	void Gather(in Eye eye, List<Thing> figures, int waste)
	{
		Areas.Clear();
		Node? body = null;
		Area whole = default;
		foreach (var figure in figures)
		{
			// A copy that stands still has a body's shape, but no bones.
			var root = figure.Renderer is SkinnedRenderer { Bones: [var first, ..] } ? first : null;
			if (root == null || root != body)
			{
				Add(whole, waste);
				whole = default;
			}
			(body, whole) = (root, whole.With(eye.AreaOf(figure.Bounds)));
		}
		Add(whole, waste);
	}

	void Add(Area area, int waste)
	{
		for (var i = 0; i < Areas.Count; i++)
			if (Areas[i].Meets(area))
			{
				var (other, both) = (Areas[i], area.With(Areas[i]));
				if (both.Pixels - area.Pixels - other.Pixels + area.Within(other).Pixels > waste)
				{
					AddRest(area, other, waste);
					return;
				}
				Areas.RemoveAt(i);
				Add(both, waste);
				return;
			}
		if (!area.Empty)
			Areas.Add(area);
	}

	/// <summary>What of an area lies above, below and beside another.</summary>
	void AddRest(Area area, Area other, int waste)
	{
		var (bottom, top) = (Math.Max(area.Bottom, other.Bottom), Math.Min(area.Top, other.Top));
		Add(area with { Bottom = top }, waste);
		Add(area with { Top = bottom }, waste);
		Add(new(area.Left, bottom, other.Left, top), waste);
		Add(new(other.Right, bottom, area.Right, top), waste);
	}
}
