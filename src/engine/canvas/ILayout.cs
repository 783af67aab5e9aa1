using System.Numerics;

namespace Engine;

/// <summary>
/// A component that takes part in the layout of the canvas. It can position the children of its node and report how much space the node
/// needs.
/// </summary>
public interface ILayout
{
	/// <summary>Positions the children of the node. Called automatically before the position of a child is read.</summary>
	void Arrange(UIRect container);

	/// <summary>Returns the preferred size of the node's content, or 0 if there is no preference.</summary>
	Vector2 Preferred(UIRect container);
}
