using Engine;

namespace ZT4.Client;

/// <summary>Fills a list with cells, and reuses the existing ones.</summary>
static class CellList
{
	public static void Fill<TCell, TData>(Node list, string template, IEnumerable<TData> data, Action<TCell, TData> showItem)
		where TCell : Component
	{
		var count = 0;
		foreach (var item in data)
		{
			if ((count < list.Children.Count ? list.Children[count] : ResourceManager.Instance.Load<Node>(template)?.Copy(list)) is not { } node
				|| node.Get<TCell>() is not { } cell)
				return;
			node.Active = true;
			count++;
			showItem(cell, item);
		}
		for (; count < list.Children.Count; count++)
			list.Children[count].Active = false;
	}

	/// <summary>Centres a list if all of its cells fit on the screen, because the player doesn't need to scroll it.</summary>
	public static void FitWidth(Node list)
	{
		if (list.Rect is { Parent: { } view } content)
			content.Width = Math.Max(view.Width, content.Preferred.X);
	}
}
