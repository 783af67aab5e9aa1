using System.Numerics;

namespace Engine;

/// <param name="Position">The position in pixels, from the lower left corner</param>
/// <param name="Delta">The movement since the last frame</param>
public readonly record struct PointerEvent(Vector2 Position, Vector2 Delta, Node Hit);

public interface IPointerDown
{
	void PointerDown(PointerEvent e);
}

/// <summary>
/// Handles the release of the mouse button. Only called after a press on the same widget, but the pointer may have left the widget since.
/// </summary>
public interface IPointerUp
{
	void PointerUp(PointerEvent e);
}

public interface IPointerClick
{
	void PointerClick(PointerEvent e);
}

/// <summary>Handles a pointer that enters or leaves the widget.</summary>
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

/// <summary>Handles a press on a list that is still scrolling.</summary>
public interface IPointerCatch
{
	/// <returns>Whether the press only stops the list. At high speed, the player didn't aim at the item under the pointer.</returns>
	bool Catch();
}

public interface IPointerWheel
{
	void Wheeled(float turns);
}
