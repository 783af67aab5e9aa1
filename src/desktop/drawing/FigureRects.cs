using Engine;

namespace Desktop;

/// <summary>The rectangles of a picture that hold its figures, none over another.</summary>
sealed class FigureRects
{
	const int Most = 8;

	/// <summary>Pixels between two on the sheet: the software driver smooths a little beyond the area that it was given.</summary>
	const int Gap = 2;

	/// <summary>Pixels without a figure that are smoothed too rather than that a rectangle is cut.</summary>
	const int Waste = 1 << 13;

	readonly List<(int Left, int Width, int Top)> columns = [];

	public List<PixelRect> Areas { get; } = [];

	/// <summary>When it is each one's turn on the sheet, and where its lower left corner lies then.</summary>
	public List<(int Round, (int Left, int Bottom) At)> Places { get; } = [];

	/// <summary>What they take of the sheet. It is larger than the sheet was only where a single one is.</summary>
	public int Width { get; private set; }

	public int Height => Areas[0].Height;

	/// <summary>False when there are none, or when they are so many or so large that a processor has no time to smooth them.</summary>
	/// <param name="sheet">its size now</param>
	public bool Find(in CameraView eye, List<DrawItem> figures, (int Width, int Height) sheet)
	{
		Gather(eye, figures, Waste);
		if (Areas.Count > Most)
			Gather(eye, figures, int.MaxValue);
		var pixels = 0;
		foreach (var area in Areas)
			pixels += area.Pixels;
		if (Areas.Count is 0 or > Most || pixels >= eye.FullArea.Pixels / 3)
			return false;
		Areas.Sort(static (a, b) => b.Height.CompareTo(a.Height));
		Arrange(sheet.Width, Math.Max(sheet.Height, Areas[0].Height));
		return true;
	}

	/// <summary>Each goes onto the first column that has room for it, the tallest first. What finds none waits for the next round.</summary>
	void Arrange(int wide, int high)
	{
		Places.Clear();
		columns.Clear();
		Width = 0;
		var (left, round) = (0, 0);
		foreach (var area in Areas)
		{
			var at = 0;
			while (at < columns.Count && (columns[at].Width < area.Width || columns[at].Top + area.Height > high))
				at++;
			if (at == columns.Count)
			{
				if (left > 0 && left + area.Width > wide)
				{
					columns.Clear();
					(at, left, round) = (0, 0, round + 1);
				}
				columns.Add((left, area.Width, 0));
				Width = Math.Max(Width, left + area.Width);
				left += area.Width + Gap;
			}
			var column = columns[at];
			Places.Add((round, (column.Left, column.Top)));
			columns[at] = column with { Top = column.Top + area.Height + Gap };
		}
	}

	// A body stays whole, whatever its limbs leave free.
	void Gather(in CameraView eye, List<DrawItem> figures, int waste)
	{
		Areas.Clear();
		Node? body = null;
		PixelRect whole = default;
		foreach (var figure in figures)
		{
			// A copy that stands still has a body's shape, but no bones.
			var root = figure.Renderer is SkinnedRenderer { Bones: [var first, ..] } ? first : null;
			if (root == null || root != body)
			{
				Add(whole, waste);
				whole = default;
			}
			(body, whole) = (root, whole.Union(eye.AreaOf(figure.Bounds)));
		}
		Add(whole, waste);
	}

	void Add(PixelRect area, int waste)
	{
		for (var i = 0; i < Areas.Count; i++)
			if (Areas[i].Overlaps(area))
			{
				var (other, both) = (Areas[i], area.Union(Areas[i]));
				if (both.Pixels - area.Pixels - other.Pixels + area.Intersect(other).Pixels > waste)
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
	void AddRest(PixelRect area, PixelRect other, int waste)
	{
		var (bottom, top) = (Math.Max(area.Bottom, other.Bottom), Math.Min(area.Top, other.Top));
		Add(area with { Bottom = top }, waste);
		Add(area with { Top = bottom }, waste);
		Add(new(area.Left, bottom, other.Left, top), waste);
		Add(new(other.Right, bottom, area.Right, top), waste);
	}
}
