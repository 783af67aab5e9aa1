using System.Numerics;

namespace Engine;

/// <summary>The canvas as somebody sees it who is about to click.</summary>
public static class ClickTargets
{
	/// <summary>All nodes that are switched on and not faded out, in drawing order.</summary>
	public static IEnumerable<Node> Visible() => Canvas.Main == null ? [] : Below(Canvas.Main.Node);

	static IEnumerable<Node> Below(Node node)
	{
		foreach (var child in node.Children.ToArray())
			if (child.Active && child.Get<CanvasGroup>() is null or { Alpha: > 0.05f })
			{
				yield return child;
				foreach (var deeper in Below(child))
					yield return deeper;
			}
	}

	/// <summary>In pixels from the lower left.</summary>
	public static Vector2 Center(Node node)
	{
		var corners = node.Rect!.WorldCorners();
		return Canvas.Main!.WorldToScreen((corners[0] + corners[2]) / 2);
	}

	/// <summary>Whether a touch in the middle of the widget meets it or one of its parts. Nobody can touch what lies beside the window.</summary>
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
