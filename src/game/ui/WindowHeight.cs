using Engine;

namespace ZT4.Client;

/// <summary>Adjusts a window's height to the number of visible buttons.</summary>
public static class WindowHeight
{
	public static void FitToColumn(Node? window, string column)
	{
		if (window?.Rect is not { } frame || window.FindChildRecursive(column)?.Rect is not { } keys)
			return;
		frame.Size = frame.Size with { Y = frame.Size.Y + keys.Preferred.Y - keys.Size.Y };
	}
}
