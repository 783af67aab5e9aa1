using Engine;

namespace ZT4.Client;

/// <summary>Cells of a list: those that are there are used again, more are made from a template, and what is too many is hidden.</summary>
static class CellList
{
	public static void Fill<TCell, TData>(Node list, string template, IEnumerable<TData> data, Action<TCell, TData> set) where TCell : Component
	{
		var count = 0;
		foreach (var item in data)
		{
			if ((count < list.Children.Count ? list.Children[count] : ResourceManager.Instance.Load<Node>(template)?.Copy(list)) is not { } node || node.Get<TCell>() is not { } cell)
				return;
			node.Active = true;
			count++;
			set(cell, item);
		}
		for (; count < list.Children.Count; count++)
			list.Children[count].Active = false;
	}

	/// <summary>Lets a short list stand in the middle of its view, and a long one reach as far as it must.</summary>
	public static void FitWidth(Node list)
	{
		if (list.Rect is { Parent: { } view } content)
			content.Width = Math.Max(view.Width, content.Preferred.X);
	}
}
