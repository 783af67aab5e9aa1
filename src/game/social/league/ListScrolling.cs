using Engine;

namespace ZT4.Client;

static class ListScrolling
{
	/// <summary>Scrolls a list so that a row is as close to the middle as possible.</summary>
	public static void Centre(ScrollRect scroll, Node row)
	{
		if (scroll.Content?.Rect is not { } content || scroll.Node.Rect is not { } view || row.Rect is not { } rect)
			return;
		var middle = content.Max.Y - row.LocalPosition.Y - (rect.Min.Y + rect.Max.Y) / 2;
		scroll.Offset = scroll.Offset with { Y = Math.Clamp(middle - view.Height / 2, 0, Math.Max(0, content.Height - view.Height)) };
		SnapToWholeRow(scroll, content, view);
	}

	/// <summary>
	/// Adjusts the scroll position so that the first visible row is shown completely. At the end of the list, this adds space below the
	/// last row.
	/// </summary>
	static void SnapToWholeRow(ScrollRect scroll, UIRect content, UIRect view)
	{
		if (content.Node.Get<LinearLayout>() is not { } column)
			return;
		var starts = content.Node.Children
			.Where(static c => c is { Active: true, Rect: not null })
			.Select(c => content.Max.Y - c.LocalPosition.Y - c.Rect!.Max.Y)
			.ToList();
		var end = content.Height - column.Padding.W - view.Height;
		if (scroll.Offset.Y < end - 1)
			scroll.Offset = scroll.Offset with { Y = starts.FindLast(s => s <= scroll.Offset.Y + 1) };
		else if (starts.Find(s => s >= end - 1) is > 0 and var last)
		{
			column.Padding = column.Padding with { W = last - end };
			content.Height = last + view.Height;
			scroll.Offset = scroll.Offset with { Y = last };
		}
	}
}
