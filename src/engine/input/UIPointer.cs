using System.Numerics;
using Base;

namespace Engine;

/// <summary>
/// Leads the pointer to the canvas: the topmost widget under it, then upwards until one takes the event. Works while the
/// game's time stands still. Run it once a frame, before the updates.
/// </summary>
public static class UIPointer
{
	/// <summary>A press that moves this many pixels becomes a drag.</summary>
	const float DragDistance = 10;

	/// <summary>Pixels that a resting hand moves.</summary>
	const float Jitter = 4;

	/// <summary>Seconds from a click to the second half of a double click.</summary>
	const double DoubleClick = 0.25;

	static Node? pressed, dragging, hovered, hitDown, clicked;
	static Vector2 start, last;
	static double clickTime;

	/// <summary>The topmost widget under the pointer in this frame; null over the free scene.</summary>
	public static Node? Over { get; private set; }

	/// <summary>A list that began to move has taken the present press away from what lay under it.</summary>
	public static bool PressTaken { get; private set; }

	public static void Frame()
	{
		var at = Pointer.Position;
		Over = Hit(at);
		Hover(Over);
		if (Pointer.Wheel != 0 && FindHandler<IPointerWheel>(Over) is { } wheel)
			Call<IPointerWheel>(wheel, c => c.Wheeled(Pointer.Wheel));

		// The sample at which the button changed says where, not the frame's last one.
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
		last = at;
	}

	static void Press(PointerSample sample)
	{
		var at = sample.Position;
		hitDown = Hit(at);
		// Who clicks twice means the key that has gone since, and not the one that lay behind it.
		if (clicked != null && sample.Time - clickTime < DoubleClick && Vector2.Distance(at, start) < Jitter && FindHandler<IPointerClick>(hitDown) is { } behind && behind != clicked)
			hitDown = null;
		(start, last) = (at, at);
		(pressed, PressTaken, clicked) = (null, false, null);
		if (FindHandler<IPointerCatch>(hitDown)?.Get<IPointerCatch>()!.Catch() == true)
			return;
		// The nearer one takes it: a switch on a button is pressed, not the button.
		var (down, click) = (FindHandler<IPointerDown>(hitDown), FindHandler<IPointerClick>(hitDown));
		pressed = down == null || click != null && FindHandler<IPointerDown>(click) == down ? click : down;
		if (pressed != null)
			Call<IPointerDown>(pressed, c => c.PointerDown(new(at, default, hitDown!)));
	}

	static void Drag()
	{
		if (dragging.Live() == null)
		{
			dragging = null;
			if (hitDown.Live() == null || Vector2.Distance(Pointer.Position, start) < DragDistance || FindHandler<IPointerDrag>(hitDown) is not { } taker)
				return;
			dragging = taker;
			Call<IPointerDrag>(taker, c => c.DragStarted(new(start, default, hitDown!)));
			if (taker != pressed && pressed.Live() != null && taker.Tree().Contains(pressed))
			{
				// A list that begins to move takes the press away from its rows.
				Call<IPointerUp>(pressed!, static c => c.PointerUp(new(Pointer.Position, default, hitDown!)));
				(pressed, PressTaken) = (null, true);
			}
		}
		if (Pointer.Position != last)
			Call<IPointerDrag>(dragging!, static c => c.Dragged(new(Pointer.Position, Pointer.Position - last, hitDown!)));
	}

	static void Release(Vector2 at)
	{
		var drag = dragging.Live();
		var press = pressed.Live();
		(dragging, pressed) = (null, null);
		if (drag != null)
			Call<IPointerDrag>(drag, c => c.DragEnded(new(at, at - last, hitDown!)));
		if (press == null)
			return;
		Call<IPointerUp>(press, c => c.PointerUp(new(at, default, hitDown!)));
		var over = Hit(at);
		if (drag != press && press.Live() != null && FindHandler<IPointerClick>(press) is { } click && (click == FindHandler<IPointerClick>(over) || MovedFromPointer(click, at)))
		{
			(clicked, clickTime) = (click, Pointer.Samples[^1].Time);
			Call<IPointerClick>(click, c => c.PointerClick(new(at, default, over ?? click)));
		}
	}

	/// <summary>A key that sinks, or lies in a window that still grows, can leave a resting hand, which has pressed it all the same.</summary>
	static bool MovedFromPointer(Node pressed, Vector2 at) => Vector2.Distance(at, start) < Jitter && pressed.Rect != null && ClickTargets.CanClick(pressed);

	static void Hover(Node? over)
	{
		var now = FindHandler<IPointerHover>(over);
		if (now == hovered)
			return;
		if (hovered.Live() is { } old)
			Call<IPointerHover>(old, c => c.PointerHover(false));
		hovered = now;
		if (now != null)
			Call<IPointerHover>(now, c => c.PointerHover(true));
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
			if (component is T taker && component.Active)
				try
				{
					call(taker);
				}
				catch (Exception e)
				{
					Fault.Report(e, $"{component.GetType().Name} on {node.Path} took the pointer");
				}
	}

	/// <summary>The topmost widget at a screen point that meets the pointer.</summary>
	public static Node? Hit(Vector2 screen) => Canvas.Main is { Active: true } canvas ? Hit(canvas.Node, canvas.ScreenToWorld(screen)) : null;

	// What is drawn last lies on top, so the last child is asked first.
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

	public static void Reset() => (pressed, dragging, hovered, hitDown, clicked, Over) = (null, null, null, null, null, null);
}
