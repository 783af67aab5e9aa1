using System.Numerics;

namespace Engine;

/// <summary>Finds widgets that can be clicked. Also used by tests and tools that play the game automatically.</summary>
public static class ClickTargets
{
	/// <summary>Returns all visible nodes of the canvas, in drawing order.</summary>
	public static IEnumerable<Node> Visible() => Canvas.Main == null ? [] : VisibleBelow(Canvas.Main.Node);

	static IEnumerable<Node> VisibleBelow(Node node)
	{
		foreach (var child in node.Children.ToArray())
			if (child.Active && child.Get<CanvasGroup>() is null or { Alpha: > 0.05f })
			{
				yield return child;
				foreach (var deeper in VisibleBelow(child))
					yield return deeper;
			}
	}

	/// <summary>Returns the position of a widget's centre, in pixels from the lower left corner of the window.</summary>
	public static Vector2 Center(Node node)
	{
		var corners = node.Rect!.WorldCorners();
		return Canvas.Main!.WorldToScreen((corners[0] + corners[2]) / 2);
	}

	/// <summary>
	/// Whether a click on the centre of a widget reaches the widget or one of its children. False if another widget covers the centre, or if
	/// it's outside the window.
	/// </summary>
	public static bool CanClick(Node node)
	{
		var middle = Center(node);
		if (middle.X < 0 || middle.Y < 0 || middle.X >= Screen.Width || middle.Y >= Screen.Height)
			return false;

		for (var top = UIPointer.Hit(middle); top != null; top = top.Parent)
			if (top == node)
				return true;
		return false;
	}
}
