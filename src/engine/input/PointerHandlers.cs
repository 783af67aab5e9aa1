using System.Numerics;

namespace Engine;

/// <param name="Position">The pointer position in pixels from the lower left corner</param>
/// <param name="Delta">The movement of the pointer since the last frame, in pixels</param>
public readonly record struct PointerEvent(Vector2 Position, Vector2 Delta, Node Hit);

public interface IPointerDown
{
	void PointerDown(PointerEvent e);
}

/// <summary>
/// Handles the end of a press on this widget. Either the mouse button was released, possibly outside the widget, or the player has started
/// to scroll.
/// </summary>
public interface IPointerUp
{
	void PointerUp(PointerEvent e);
}

public interface IPointerClick
{
	void PointerClick(PointerEvent e);
}

/// <summary>Called when the pointer enters or leaves the widget.</summary>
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

/// <summary>Lets the player stop a scrolling list by pressing the mouse button on it.</summary>
public interface IPointerCatch
{
	/// <returns>Whether the press only stops the scrolling, instead of also clicking the list item under the pointer</returns>
	bool StopScrolling();
}

public interface IPointerWheel
{
	void Wheeled(float turns);
}
