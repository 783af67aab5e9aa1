using System.Numerics;

namespace Engine;

/// <summary>Arranges the children of its node, or calculates the preferred size of its content.</summary>
public interface ILayout
{
	/// <summary>Positions the children of the node. Called before their positions are read.</summary>
	void Arrange(UIRect own);

	/// <summary>Returns the preferred size of the content. 0 means that any size is fine.</summary>
	Vector2 Preferred(UIRect own);
}
