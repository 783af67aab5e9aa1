/*
 * Raises the same event for the end of a drag and for the release of a pointer, and ignores the
 * other callbacks that its interfaces require.
 */
using Engine;

namespace ZT4.Client;

/// <summary>Tells when a drag ends or the finger leaves.</summary>
public sealed class EndDragCallBack : Component, IPointerDrag, IPointerDown, IPointerUp
{
	public event Action<PointerEvent>? OnEndDragEvent;

	public void DragStarted(PointerEvent e) { }

	public void Dragged(PointerEvent e) { }

	public void DragEnded(PointerEvent e) => OnEndDragEvent?.Invoke(e);

	public void PointerDown(PointerEvent e) { }

	public void PointerUp(PointerEvent e) => OnEndDragEvent?.Invoke(e);
}
