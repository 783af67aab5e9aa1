using Engine;

namespace ZT4.Client;

/// <summary>Adjusts a window's height to the number of visible buttons.</summary>
public static class WindowHeight
{
	public static void FitToColumn(Node? window, string column)
	{
		if (window?.Rect is not { } windowRect || window.FindChildRecursive(column)?.Rect is not { } buttons)
			return;
		windowRect.Size = windowRect.Size with { Y = windowRect.Size.Y + buttons.Preferred.Y - buttons.Size.Y };
	}
}
