using Engine;

namespace ZT4.Client;

/// <summary>Adjusts a window's height to its buttons, because some of them may be hidden.</summary>
public static class WindowHeight
{
	/// <summary>Resizes a window so that a column fits exactly. The space above and below the column doesn't change.</summary>
	/// <param name="column">The name of the node that contains the buttons</param>
	public static void FitToColumn(Node? window, string column)
	{
		if (window?.Rect is not { } frame || window.FindChildRecursive(column)?.Rect is not { } keys)
			return;
		frame.Size = frame.Size with { Y = frame.Size.Y + keys.Preferred.Y - keys.Size.Y };
	}
}
