using System.Numerics;

namespace Engine;

/// <summary>Puts the children of its node in order, or knows how large its content wants to be.</summary>
public interface ILayout
{
	/// <summary>Places the children. Called before anybody reads where one of them is.</summary>
	void Arrange(UIRect own);

	/// <summary>The size that the content would like to have; 0 where it does not care.</summary>
	Vector2 Preferred(UIRect own);
}
