using System.Numerics;

namespace Engine;

/// <summary>Arranges the children of its node, or calculates the preferred size of its content.</summary>
public interface ILayout
{
	/// <summary>Positions the children of the node. Called automatically before the position of a child is read.</summary>
	void Arrange(UIRect own);

	/// <summary>Returns the preferred size of the node's content, or 0 if there is no preference.</summary>
	Vector2 Preferred(UIRect own);
}
