using Engine;

namespace Desktop;

/// <summary>
/// Finds non-overlapping rectangles that contain all players and objects in the image. With software rendering, only these areas are
/// antialiased.
/// </summary>
sealed class FigureRects
{
	const int MaxRects = 8;

	/// <summary>
	/// The distance between two rectangles on the multisampled surface, in pixels. It's needed because the software renderer also changes a
	/// few pixels outside the requested area.
	/// </summary>
	const int Spacing = 2;

	/// <summary>
	/// The maximum number of empty pixels that merging two overlapping rectangles may add. Above this limit, one rectangle is split instead.
	/// </summary>
	const int MaxEmptyPixels = 1 << 13;

	readonly List<(int Left, int Width, int Top)> columns = [];

	public List<PixelRect> Areas { get; } = [];

	/// <summary>
	/// The position of each antialiased part of the image on the multisampled surface, and the pass in which the part is drawn. If the surface
	/// is too small for all parts, they are drawn in several passes.
	/// </summary>
	public List<(int Pass, (int Left, int Bottom) At)> Placements { get; } = [];

	/// <summary>How wide the multisampled surface must be for all parts of the image that need antialiasing, in pixels.</summary>
	public int Width { get; private set; }

	public int Height => Areas[0].Height;

	/// <summary>
	/// Finds the parts of the image that need antialiasing because they contain players or objects. Returns false if there are none, or if
	/// antialiasing them would take too long.
	/// </summary>
	/// <param name="bufferSize">The current size of the multisampled surface on which these parts are drawn</param>
	public bool Find(in CameraView eye, List<DrawItem> figureMeshes, (int Width, int Height) bufferSize)
	{
		CollectAreas(eye, figureMeshes, MaxEmptyPixels);
		if (Areas.Count > MaxRects)
			CollectAreas(eye, figureMeshes, int.MaxValue);
		var pixels = 0;
		foreach (var area in Areas)
			pixels += area.Pixels;
		if (Areas.Count is 0 or > MaxRects || pixels >= eye.FullArea.Pixels / 3)
			return false;
		Areas.Sort(static (a, b) => b.Height.CompareTo(a.Height));
		Pack(bufferSize.Width, Math.Max(bufferSize.Height, Areas[0].Height));
		return true;
	}

	/// <summary>
	/// Packs the parts of the image that need antialiasing onto the multisampled surface. Parts that don't fit are drawn in a later pass.
	/// </summary>
	void Pack(int bufferWidth, int bufferHeight)
	{
		Placements.Clear();
		columns.Clear();
		Width = 0;
		var (left, pass) = (0, 0);
		foreach (var area in Areas)
		{
			var index = 0;
			while (index < columns.Count && (columns[index].Width < area.Width || columns[index].Top + area.Height > bufferHeight))
				index++;
			if (index == columns.Count)
			{
				if (left > 0 && left + area.Width > bufferWidth)
				{
					columns.Clear();
					(index, left, pass) = (0, 0, pass + 1);
				}
				columns.Add((left, area.Width, 0));
				Width = Math.Max(Width, left + area.Width);
				left += area.Width + Spacing;
			}
			var column = columns[index];
			Placements.Add((pass, (column.Left, column.Top)));
			columns[index] = column with { Top = column.Top + area.Height + Spacing };
		}
	}

	// Keep all parts of a body in one rectangle.
	void CollectAreas(in CameraView eye, List<DrawItem> figureMeshes, int maxEmptyPixels)
	{
		Areas.Clear();
		Node? currentPlayer = null;
		PixelRect figureArea = default;
		foreach (var figure in figureMeshes)
		{
			// Combine consecutive meshes that share the same bones, because they belong to the same player.
			var root = figure.Renderer is SkinnedRenderer { Bones: [var first, ..] } ? first : null;
			if (root == null || root != currentPlayer)
			{
				Add(figureArea, maxEmptyPixels);
				figureArea = default;
			}
			(currentPlayer, figureArea) = (root, figureArea.Union(eye.AreaOf(figure.Bounds)));
		}
		Add(figureArea, maxEmptyPixels);
	}

	void Add(PixelRect area, int maxEmptyPixels)
	{
		for (var i = 0; i < Areas.Count; i++)
			if (Areas[i].Overlaps(area))
			{
				var (existing, union) = (Areas[i], area.Union(Areas[i]));
				if (union.Pixels - area.Pixels - existing.Pixels + area.Intersect(existing).Pixels > maxEmptyPixels)
				{
					AddRemainder(area, existing, maxEmptyPixels);
					return;
				}
				Areas.RemoveAt(i);
				Add(union, maxEmptyPixels);
				return;
			}
		if (!area.Empty)
			Areas.Add(area);
	}

	/// <summary>Subtracts a rectangle from an area and adds the remaining parts of the area as separate rectangles.</summary>
	void AddRemainder(PixelRect area, PixelRect removed, int maxEmptyPixels)
	{
		var (bottom, top) = (Math.Max(area.Bottom, removed.Bottom), Math.Min(area.Top, removed.Top));
		Add(area with { Bottom = top }, maxEmptyPixels);
		Add(area with { Top = bottom }, maxEmptyPixels);
		Add(new(area.Left, bottom, removed.Left, top), maxEmptyPixels);
		Add(new(removed.Right, bottom, area.Right, top), maxEmptyPixels);
	}
}
