using Engine;

namespace ZT4.Client;

/// <summary>Gives a window the height that its column of keys needs, since not every key shows everywhere.</summary>
public static class WindowHeight
{
	/// <summary>What lies above and below the column stays as it was laid out.</summary>
	public static void FitToColumn(Node? window, string column)
	{
		if (window?.Rect is not { } frame || window.FindChildRecursive(column)?.Rect is not { } keys)
			return;
		frame.Size = frame.Size with { Y = frame.Size.Y + keys.Preferred.Y - keys.Size.Y };
	}
}
