/*
 * Splits the items of all sections into rows, but gives cells only to the rows from startIndex to
 * endIndex. FillCells computes the rows and shows the first ones. From then on, OnLateUpdate finds
 * the rows in view, hides and shows those that differ from the current range, and places the
 * cells. Cells of hidden rows wait in a pool until another row needs them.
 */
using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>A scrolling list for many items in sections, which only creates the visible cells.</summary>
public sealed class ScrollRectEx1 : Component
{
	static readonly GenericObjectPool<CellsDesc> cellDescPool = new(static row => row.Clear());

	/// <summary>
	/// Keyed by template, because an idle cell can only replace one that was copied from the same
	/// template.
	/// </summary>
	readonly Dictionary<Node, List<IScrollRectExCallBack1>> pools = [];
	readonly List<CellsDesc> rows = [];
	ScrollRect scrollRect = null!;
	/// <summary>
	/// Both ends are inclusive, so 0 and -1 mean that no row is shown.
	/// </summary>
	int startIndex, endIndex = -1;

	public Node? CellParent { get; set; }

	UIRect Content => scrollRect.Content!.Rect!;

	// Don't cache the list's height, because it changes when the player resizes the game window.
	float scrollRectHeight => Node.Rect!.Height;

	Vector2 ScrollPosition => scrollRect.Offset * new Vector2(-1, 1);

	/// <summary>Replaces the contents of the list.</summary>
	public void FillCells(IReadOnlyList<LayoutDesc> layoutDescList)
	{
		scrollRect = Get<ScrollRect>()!;
		// Must come before the new rows are added, because it hides the old ones by the current
		// range.
		Clear();

		float y = 0;
		var visibleRows = -1;
		foreach (var block in layoutDescList)
		{
			// Holds the distance from the top for now; the loop below turns it into a scroll
			// position once the total height is known.
			block.SetPosition(y);
			for (var i = 0; i < block.Ids.Count; i++)
			{
				// With 3 columns, item 4 goes to column 1 of the second row. With 0, only the
				// first item starts a row.
				var column = block.ConstraintCount == 0 ? i : i % block.ConstraintCount;
				if (column == 0)
				{
					var row = cellDescPool.Get();
					row.SetBlock(block);
					rows.Add(row);
					y += row.Pitch;
					// Counts the rows up to the one that crosses the bottom edge; -1 remains if
					// they all fit.
					if (visibleRows < 0 && y > scrollRectHeight)
						visibleRows = rows.Count;
				}
				var pitch = block.CellSize + block.Spacing;
				rows[^1].Ids.Add(block.Ids[i]);
				// y already includes this row, so half a pitch less is its centre. X is negative
				// because PlaceCells subtracts these values.
				rows[^1].ArchoredPoss.Add(new(-(pitch.X * column + pitch.X / 2), y - pitch.Y / 2));
			}
		}
		// In a list 1000 high with 400 visible, a section at 300 gets 1 - 300 / 600 = 0.5. If
		// everything fits, the result is 1, without a division by zero.
		foreach (var block in layoutDescList)
			block.SetPosition(y <= scrollRectHeight ? 1 : Math.Clamp(1 - block.pos / (y - scrollRectHeight), 0, 1));
		Content.Height = y;

		(startIndex, endIndex) = (0, -1);
		while (endIndex + 1 < (visibleRows < 0 ? rows.Count : visibleRows))
			ShowRow(rows[++endIndex]);
		PlaceCells();
	}

	public void Clear()
	{
		for (var i = startIndex; i <= endIndex; i++)
			HideRow(rows[i]);
		(startIndex, endIndex) = (0, -1);
		foreach (var row in rows)
			cellDescPool.Release(row);
		rows.Clear();
	}

	/// <summary>Updates all visible cells, because their items have changed.</summary>
	public void RefreshCells()
	{
		for (var i = startIndex; i <= endIndex; i++)
			for (var c = 0; c < rows[i].CallBack1s.Count; c++)
				rows[i].CallBack1s[c].ScrollCellIndex((int)rows[i].Ids[c], rows[i].LayoutDesc!.paras);
	}

	/// <summary>Returns the cell that shows an item, or null if the item isn't visible.</summary>
	public IScrollRectExCallBack1? GetCell(int Id)
	{
		// The index of an id is also the index of its cell, because ShowRow adds one cell per id
		// in the same order.
		for (var i = startIndex; i <= endIndex; i++)
			if (rows[i].Ids.IndexOf((uint)Id) is >= 0 and var c)
				return rows[i].CallBack1s[c];
		return null;
	}

	public IScrollRectExCallBack1 GetCellFromPool(Node prefab)
	{
		if (pools.TryGetValue(prefab, out var pool) && pool is [.., var idle])
		{
			pool.RemoveAt(pool.Count - 1);
			return idle;
		}
		var node = prefab.Copy(CellParent);
		node.Active = true;
		(node.Rect!.AnchorMin, node.Rect.AnchorMax, node.Rect.Pivot) = (new(0, 1), new(0, 1), new(0.5f));
		return node.Get<IScrollRectExCallBack1>()!;
	}

	public void ReleaseCell(IScrollRectExCallBack1 cell)
	{
		cell.OnPoolDispose();
		if (!pools.TryGetValue(cell.prefab!, out var pool))
			pools[cell.prefab!] = pool = [];
		pool.Add(cell);
		// Idle cells stay active and are only moved far away. A node that is already gone has
		// nothing left to move.
		if (!cell.transform.Gone)
			cell.transform.Rect!.AnchoredPosition = ScrollRectEx.HiddenPosition;
	}

	void ShowRow(CellsDesc row)
	{
		var block = row.LayoutDesc!;
		foreach (var id in row.Ids)
		{
			var cell = GetCellFromPool(block.Prefab);
			cell.prefab = block.Prefab;
			cell.transform.Rect!.Size = block.CellSize;
			row.CallBack1s.Add(cell);
			cell.ScrollCellIndex((int)id, block.paras);
			cell.transform.Name = id.ToString();
		}
	}

	void HideRow(CellsDesc row)
	{
		foreach (var cell in row.CallBack1s)
			ReleaseCell(cell);
		row.CallBack1s.Clear();
	}

	void PlaceCells()
	{
		for (var i = startIndex; i <= endIndex; i++)
			for (var c = 0; c < rows[i].CallBack1s.Count; c++)
				rows[i].CallBack1s[c].transform.Rect!.AnchoredPosition = ScrollPosition - rows[i].ArchoredPoss[c];
	}

	// Creates and removes cells after the player has scrolled the list.
	protected override void OnLateUpdate()
	{
		if (rows.Count == 0)
			return;

		var offset = ScrollPosition.Y;
		int first = 0, last = rows.Count - 1;
		// Skips rows whose bottom edge is above the view: at an offset of 250 with a pitch of 100,
		// row 2 is the first.
		while (first < last && offset - rows[first].Y - rows[first].Pitch / 2 > 0)
			first++;
		while (last > first && offset - rows[last].Y + rows[last].Pitch / 2 < -scrollRectHeight)
			last--;
		if ((first, last) != (startIndex, endIndex))
		{
			// Hiding comes first, so that the rows shown next can reuse the released cells.
			for (var i = startIndex; i <= endIndex; i++)
				if (i < first || i > last)
					HideRow(rows[i]);
			for (var i = first; i <= last; i++)
				if (i < startIndex || i > endIndex)
					ShowRow(rows[i]);
			(startIndex, endIndex) = (first, last);
		}
		// Needed even if the range is unchanged, because the positions depend on the scroll
		// offset.
		PlaceCells();
	}

	protected override void OnDestroyed() => Clear();
}
