using System.Numerics;
using Base;

namespace Engine;

/// <summary>
/// Sends pointer events to the widgets of the canvas. The topmost widget under the pointer receives an event first. If it doesn't handle
/// the event, its parents receive it.
/// </summary>
public static class UIPointer
{
	/// <summary>How far the pointer must move before a press becomes a drag, in pixels.</summary>
	const float DragDistance = 10;

	/// <summary>
	/// How far the pointer may move between the two presses of a double click, or while clicking a moving widget, in pixels.
	/// </summary>
	const float MaxClickMovement = 4;

	/// <summary>The maximum time between the two clicks of a double click, in seconds.</summary>
	const double DoubleClickTime = 0.25;

	static Node? pressed, dragging, hovered, pressTarget, clicked;
	static Vector2 pressPosition, lastPosition;
	static double clickTime;
	static bool wasIgnored;

	/// <summary>The topmost widget under the pointer, or null if there is none.</summary>
	public static Node? Hovered { get; private set; }

	/// <summary>
	/// Whether the player has started to scroll during the current press, so that the item under the pointer won't be clicked.
	/// </summary>
	public static bool HasPressStartedScroll { get; private set; }

	public static void Frame()
	{
		var at = Pointer.Position;
		Hovered = Hit(at);
		Hover(Hovered);
		if (Pointer.Wheel != 0 && FindHandler<IPointerWheel>(Hovered) is { } wheel)
			Call<IPointerWheel>(wheel, c => c.Wheeled(Pointer.Wheel));

		// For a press, use the position at which the mouse button was pressed, because the pointer may have moved since.
		switch (Pointer.Phase)
		{
			case PointerPhase.Began:
				Press(Pointer.Samples.FirstOrDefault(static s => s.Down, new(at, true, 0)));
				break;
			case PointerPhase.Moved or PointerPhase.Stationary:
				Drag();
				break;
			case PointerPhase.Ended:
				Drag();
				Release(at);
				break;
		}
		lastPosition = at;
	}

	static void Press(PointerSample sample)
	{
		var at = sample.Position;
		pressTarget = Hit(at);
		// If the first click of a double or triple click has closed a window, ignore
		// the others. Otherwise, they would click the widget behind the window.
		var ignore = clicked != null && sample.Time - clickTime < DoubleClickTime && Vector2.Distance(at, pressPosition) < MaxClickMovement
			&& FindHandler<IPointerClick>(pressTarget) is { } behind && behind != clicked;
		if (ignore)
			(pressTarget, clickTime) = (null, sample.Time);
		(pressPosition, lastPosition) = (at, at);
		(pressed, HasPressStartedScroll, clicked) = (null, false, ignore && !wasIgnored ? clicked : null);
		wasIgnored = ignore;
		if (FindHandler<IPointerCatch>(pressTarget)?.Get<IPointerCatch>()!.StopScrolling() == true)
			return;
		// If widgets are nested, only press the innermost. For example, pressing a toggle inside a button doesn't press the button.
		var (down, click) = (FindHandler<IPointerDown>(pressTarget), FindHandler<IPointerClick>(pressTarget));
		pressed = down == null || click != null && FindHandler<IPointerDown>(click) == down ? click : down;
		if (pressed != null)
			Call<IPointerDown>(pressed, c => c.PointerDown(new(at, default, pressTarget!)));
	}

	static void Drag()
	{
		if (dragging.Live() == null)
		{
			dragging = null;
			if (pressTarget.Live() == null || Vector2.Distance(Pointer.Position, pressPosition) < DragDistance
				|| FindHandler<IPointerDrag>(pressTarget) is not { } handler)
				return;
			dragging = handler;
			Call<IPointerDrag>(handler, c => c.DragStarted(new(pressPosition, default, pressTarget!)));
			if (handler != pressed && pressed.Live() != null && handler.Tree().Contains(pressed))
			{
				// When the player starts to scroll a list, cancel the press on the list item.
				Call<IPointerUp>(pressed!, static c => c.PointerUp(new(Pointer.Position, default, pressTarget!)));
				(pressed, HasPressStartedScroll) = (null, true);
			}
		}
		if (Pointer.Position != lastPosition)
			Call<IPointerDrag>(dragging!, static c => c.Dragged(new(Pointer.Position, Pointer.Position - lastPosition, pressTarget!)));
	}

	static void Release(Vector2 at)
	{
		var drag = dragging.Live();
		var press = pressed.Live();
		(dragging, pressed) = (null, null);
		if (drag != null)
			Call<IPointerDrag>(drag, c => c.DragEnded(new(at, at - lastPosition, pressTarget!)));
		if (press == null)
			return;
		Call<IPointerUp>(press, c => c.PointerUp(new(at, default, pressTarget!)));
		var over = Hit(at);
		if (drag != press && press.Live() != null && FindHandler<IPointerClick>(press) is { } click
			&& (click == FindHandler<IPointerClick>(over) || MovedFromPointer(click, at)))
		{
			(clicked, clickTime) = (click, Pointer.Samples[^1].Time);
			Call<IPointerClick>(click, c => c.PointerClick(new(at, default, over ?? click)));
		}
	}

	/// <summary>Whether an animated widget has moved away from the pointer during a click. The click should still count.</summary>
	static bool MovedFromPointer(Node pressed, Vector2 at) =>
		Vector2.Distance(at, pressPosition) < MaxClickMovement && pressed.Rect != null && ClickTargets.CanClick(pressed);

	static void Hover(Node? over)
	{
		var handlerNode = FindHandler<IPointerHover>(over);
		if (handlerNode == hovered)
			return;
		if (hovered.Live() is { } old)
			Call<IPointerHover>(old, c => c.PointerHover(false));
		hovered = handlerNode;
		if (handlerNode != null)
			Call<IPointerHover>(handlerNode, c => c.PointerHover(true));
	}

	static Node? FindHandler<T>(Node? node) where T : class
	{
		for (; node != null; node = node.Parent)
			foreach (var component in node.ComponentList)
				if (component is T && component.Active)
					return node;
		return null;
	}

	static void Call<T>(Node node, Action<T> call) where T : class
	{
		foreach (var component in node.Components.ToArray())
			if (component is T handler && component.Active)
				try
				{
					call(handler);
				}
				catch (Exception e)
				{
					Fault.Report(e, $"Pointer event of {component.GetType().Name} on {node.Path}");
				}
	}

	/// <summary>Returns the topmost widget that receives pointer events at a position on the screen.</summary>
	public static Node? Hit(Vector2 screen) => Canvas.Main is { Active: true } canvas ? Hit(canvas.Node, canvas.ScreenToWorld(screen)) : null;

	// The last child is drawn on top, so it's the first to receive pointer events.
	static Node? Hit(Node node, Vector3 world)
	{
		if (!AllowsHits(node, world))
			return null;
		for (var i = node.ChildList.Count - 1; i >= 0; i--)
			if (node.ChildList[i] is { Active: true } child && Hit(child, world) is { } hit)
				return hit;
		return IsHit(node, world) ? node : null;
	}

	static bool AllowsHits(Node node, Vector3 world)
	{
		foreach (var component in node.ComponentList)
			if (component is CanvasGroup { Enabled: true } group && (!group.BlocksRaycasts || !group.Interactable)
				|| component is Mask { Enabled: true } && !node.Rect!.Contains(world))
				return false;
		return true;
	}

	static bool IsHit(Node node, Vector3 world)
	{
		foreach (var component in node.ComponentList)
			if (component is Graphic { Enabled: true, RaycastTarget: true })
				return node.Rect!.Contains(world) && node.Get<IHitFilter>()?.IsRaycastLocationValid(world) != false;
		return false;
	}

	public static void Reset() => (pressed, dragging, hovered, pressTarget, clicked, Hovered) = (null, null, null, null, null, null);
}
