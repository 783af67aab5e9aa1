using System.Numerics;

namespace Engine;

/// <param name="Position">pixels from the lower left</param>
/// <param name="Delta">since the last frame</param>
public readonly record struct PointerEvent(Vector2 Position, Vector2 Delta, Node Hit);

public interface IPointerDown
{
	void PointerDown(PointerEvent e);
}

/// <summary>Hears of the release after a press that it took, wherever the pointer is then.</summary>
public interface IPointerUp
{
	void PointerUp(PointerEvent e);
}

public interface IPointerClick
{
	void PointerClick(PointerEvent e);
}

/// <summary>The pointer came over it or left it.</summary>
public interface IPointerHover
{
	void PointerHover(bool over);
}

public interface IPointerDrag
{
	void DragStarted(PointerEvent e);

	void Dragged(PointerEvent e);

	void DragEnded(PointerEvent e);
}

/// <summary>Moves on by itself after a drag, until a press stops it.</summary>
public interface IPointerCatch
{
	/// <returns>true when it was so fast that the press was meant for it, and not for what happened to pass by</returns>
	bool Catch();
}

public interface IPointerWheel
{
	void Wheeled(float turns);
}
