using Engine;

namespace ZT4.Client;

static class ListView
{
	/// <summary>Scrolls so far that a row stands in the middle, as far as the list reaches.</summary>
	public static void Centre(ScrollRect scroll, Node row)
	{
		if (scroll.Content?.Rect is not { } content || scroll.Node.Rect is not { } view || row.Rect is not { } rect)
			return;
		var middle = content.Max.Y - row.LocalPosition.Y - (rect.Min.Y + rect.Max.Y) / 2;
		scroll.Offset = scroll.Offset with { Y = Math.Clamp(middle - view.Height / 2, 0, Math.Max(0, content.Height - view.Height)) };
	}
}
