using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>A scrolling list for many rows of the same height, which only creates the visible rows.</summary>
public sealed class ScrollRectEx : Component
{
	internal static readonly Vector2 HiddenPosition = new(999999, 0);

	readonly List<IScrollRectExCallBack> cells = [], pools = [];
	ScrollRect scrollRect = null!;
	float cellSizeY, spacing;
	int startIndex, endIndex;

	public Node? cellPrefab { get; set; }

	public Node? CellParent { get; set; }

	/// <summary>Whether rows are as wide as the content.</summary>
	public bool expandWidthToContent { get; set; }

	public int cellTotalCount { get; private set; }

	UIRect Content => scrollRect.Content!.Rect!;

	// Don't cache the list's height, because it changes when the player resizes the game window.
	float scrollRectHeight => Node.Rect!.Height;

	Vector2 ScrollPosition => scrollRect.Offset * new Vector2(-1, 1);

	/// <summary>The visible rows, from top to bottom.</summary>
	public IReadOnlyList<IScrollRectExCallBack> Cells => cells;

	public void FillCells(int totalCount)
	{
		while (cells.Count > 0)
			HideRow(0);
		scrollRect = Get<ScrollRect>()!;
		cellTotalCount = totalCount;
		spacing = scrollRect.Content!.Get<LinearLayout>()?.Spacing ?? 0;
		cellSizeY = cellPrefab!.Rect!.Height;
		Content.Height = totalCount == 0 ? 0 : cellSizeY * totalCount + spacing * (totalCount - 1);

		(startIndex, endIndex) = (0, -1);
		var count = Math.Min((int)MathF.Ceiling(scrollRectHeight / (cellSizeY + spacing)), totalCount);
		while (endIndex + 1 < count)
			ShowRow(++endIndex, cells.Count);
	}

	/// <summary>Returns the distance between the top of the list and the centre of a row.</summary>
	public float GetCellY(int index) => cellSizeY * 0.5f + (cellSizeY + spacing) * index;

	/// <summary>Returns whether a row of the list is completely visible.</summary>
	/// <param name="height">The height of the list's visible area, in canvas units</param>
	public bool IsFullyVisible(int index, float height) =>
		GetCellY(index) - cellSizeY / 2 >= ScrollPosition.Y - 1 && GetCellY(index) + cellSizeY / 2 <= ScrollPosition.Y + height + 1;

	public IScrollRectExCallBack GetCellFromPool()
	{
		if (pools is [.., var idle])
		{
			pools.RemoveAt(pools.Count - 1);
			return idle;
		}
		var node = cellPrefab!.Copy(CellParent);
		node.Active = true;
		var rect = node.Rect!;
		(rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (new(0.5f, 1), new(0.5f, 1), new(0.5f));
		if (expandWidthToContent)
			rect.Width = Content.Width;
		return node.Get<IScrollRectExCallBack>()!;
	}

	public void ReleaseCell(IScrollRectExCallBack cell)
	{
		cell.OnPoolDispose();
		pools.Add(cell);
	}

	void ShowRow(int index, int cellIndex)
	{
		var cell = GetCellFromPool();
		cell.ScrollCellIndex(index);
		cell.transform.Name = index.ToString();
		cell.transform.Rect!.AnchoredPosition = HiddenPosition;
		cells.Insert(cellIndex, cell);
	}

	void HideRow(int cellIndex)
	{
		var cell = cells[cellIndex];
		cells.RemoveAt(cellIndex);
		cell.transform.Rect!.AnchoredPosition = HiddenPosition;
		ReleaseCell(cell);
	}

	// Creates and removes rows after the player has scrolled the list.
	protected override void OnLateUpdate()
	{
		if (cellTotalCount == 0)
			return;

		var offset = ScrollPosition.Y;
		var halfRow = cellSizeY / 2;
		int first = startIndex, last = endIndex;
		while (first > 0 && offset - GetCellY(first - 1) - halfRow < 0)
			first--;
		while (first < cellTotalCount - 1 && offset - GetCellY(first) - halfRow > 0)
			first++;
		last = Math.Max(last, first);
		while (last + 1 < cellTotalCount && offset - GetCellY(last + 1) + halfRow > -scrollRectHeight)
			last++;
		while (last > first && offset - GetCellY(last) + halfRow < -scrollRectHeight)
			last--;

		while (cells.Count > 0 && startIndex < first)
		{
			HideRow(0);
			startIndex++;
		}
		while (cells.Count > 0 && endIndex > last)
		{
			HideRow(cells.Count - 1);
			endIndex--;
		}
		if (cells.Count == 0)
			(startIndex, endIndex) = (first, first - 1);
		while (startIndex > first)
			ShowRow(--startIndex, 0);
		while (endIndex < last)
			ShowRow(++endIndex, cells.Count);
		for (var i = 0; i < cells.Count; i++)
		{
			var rect = cells[i].transform.Rect!;
			rect.AnchoredPosition = ScrollPosition - new Vector2(0, GetCellY(startIndex + i));
			if (expandWidthToContent)
				rect.Width = Content.Width;
		}
	}
}
