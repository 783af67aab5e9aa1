using System.Numerics;

namespace Engine;

/// <summary>A scroll view with inertia. At the end of the content, it can bounce back.</summary>
public sealed class ScrollRect : Component, INeedRect, IPointerDrag, IPointerWheel, IPointerCatch
{
	/// <summary>How quickly scrolling slows down after a drag. With higher values, it stops sooner.</summary>
	const float GlideBrake = 2;

	/// <summary>How quickly scrolling slows down after a turn of the mouse wheel. With higher values, it stops sooner.</summary>
	const float WheelBrake = 16;

	/// <summary>How quickly the content returns after it was scrolled beyond its end. Higher values are faster.</summary>
	const float EndBrake = 14;

	/// <summary>How quickly the scroll speed adapts to the speed of the pointer during a drag. Higher values react faster.</summary>
	const float Follow = 30;

	/// <summary>The speed below which scrolling stops, in canvas units per second.</summary>
	const float Slowest = 12;

	/// <summary>
	/// The scroll speed, in canvas units per second, above which a click on a list stops the scrolling instead of selecting an item.
	/// </summary>
	const float Rushing = 180;

	/// <summary>How far the content can be dragged beyond its end, as a fraction of the view's size.</summary>
	const float Give = 0.5f;

	Vector2 pulled, moved;
	(Vector2 Offset, Vector2 Room) lastNotified;
	bool wheeled;

	/// <summary>Raised when the scroll position or the size of the content has changed.</summary>
	public event Action<Vector2>? Changed;

	public event Action? DragBegan;

	public Node? Content { get; set; }

	public bool Horizontal { get; set; }

	public bool Vertical { get; set; } = true;

	public ScrollMovement Movement { get; set; }

	/// <summary>How far one notch of the mouse wheel scrolls, in canvas units.</summary>
	public float WheelStep { get; set; } = 160;

	/// <summary>The scroll speed, in canvas units per second.</summary>
	[NoCopy]
	public Vector2 Velocity { get; set; }

	public bool Dragging { get; private set; }

	UIRect View => Node.Rect!;

	/// <summary>The axes on which the player can scroll: 1 if scrolling is enabled, otherwise 0.</summary>
	Vector2 Ways => new(Horizontal ? 1 : 0, Vertical ? 1 : 0);

	/// <summary>The maximum scroll offset, in canvas units.</summary>
	public Vector2 Room => Content?.Rect is { } content ? Vector2.Max(Vector2.Zero, content.Size - View.Size) : Vector2.Zero;

	/// <summary>The scroll position on both axes, from 0 to 1. For the vertical position, 1 is the top.</summary>
	[NoCopy]
	public Vector2 NormalizedPosition
	{
		get
		{
			var (room, offset) = (Room, Offset);
			return new(room.X <= 0 ? 0 : offset.X / room.X, room.Y <= 0 ? 1 : 1 - offset.Y / room.Y);
		}
		set
		{
			Velocity = Vector2.Zero;
			Offset = new(value.X * Room.X, (1 - value.Y) * Room.Y);
		}
	}

	/// <summary>
	/// How far the content is scrolled from its start, in canvas units. Can be set even if the player isn't allowed to scroll.
	/// </summary>
	[NoCopy]
	public Vector2 Offset
	{
		get
		{
			if (Content?.Rect is not { } content)
				return Vector2.Zero;
			Vector2 min = content.Min, max = content.Max;
			var at = Content.LocalPosition;
			return new(View.Min.X - (at.X + min.X), at.Y + max.Y - View.Max.Y);
		}
		set
		{
			if (Content?.Rect is not { } content)
				return;
			var ways = Horizontal || Vertical ? Ways : new(Room.X > 0 ? 1 : 0, Room.Y > 0 ? 1 : 0);
			var by = (value - Offset) * ways;
			content.AnchoredPosition += new Vector2(-by.X, by.Y);
			pulled += by;
			NotifyChanged();
		}
	}

	void NotifyChanged()
	{
		var (offset, room) = (Offset, Room);
		if (room == lastNotified.Room && Vector2.DistanceSquared(offset, lastNotified.Offset) < 1e-6f)
			return;
		lastNotified = (offset, room);
		Changed?.Invoke(NormalizedPosition);
	}

	public bool Catch()
	{
		var rushing = !wheeled && Velocity.Length() > Rushing;
		if (!wheeled)
			Velocity = Vector2.Zero;
		return rushing;
	}

	public void DragStarted(PointerEvent e)
	{
		var (offset, room, give) = (Offset, Room, View.Size * Give);
		(Dragging, wheeled, Velocity, moved) = (true, false, Vector2.Zero, Vector2.Zero);
		pulled = Movement == ScrollMovement.Elastic ? new(PullFor(offset.X, room.X, give.X), PullFor(offset.Y, room.Y, give.Y)) : offset;
		DragBegan?.Invoke();
	}

	public void Dragged(PointerEvent e)
	{
		if (Canvas.Main is not { } canvas)
			return;
		var hand = Node.ToLocal(canvas.ScreenToWorld(e.Position)) - Node.ToLocal(canvas.ScreenToWorld(e.Position - e.Delta));
		var (before, room, give) = (Offset, Room, View.Size * Give);
		var to = pulled + new Vector2(-hand.X, hand.Y) * Ways;
		if (Movement == ScrollMovement.Clamped)
			to = Vector2.Clamp(to, Vector2.Zero, room);
		var shown = Movement == ScrollMovement.Elastic ? new(Yield(to.X, room.X, give.X), Yield(to.Y, room.Y, give.Y)) : to;
		Offset = before + (shown - before) * Ways;
		pulled = to;
		moved += Offset - before;
	}

	// When the player drags the content beyond its end, it follows the pointer more and more slowly.
	static float Yield(float pull, float room, float give)
	{
		var inside = Math.Clamp(pull, 0, room);
		var beyond = (pull - inside) / 2;
		return beyond == 0 ? inside : inside + beyond * give / (give + MathF.Abs(beyond));
	}

	static float PullFor(float offset, float room, float give)
	{
		var inside = Math.Clamp(offset, 0, room);
		var beyond = offset - inside;
		return inside + 2 * beyond * give / MathF.Max(1, give - MathF.Abs(beyond));
	}

	public void DragEnded(PointerEvent e)
	{
		if (moved != Vector2.Zero)
			TakeSpeed(Clock.RealDelta);
		Dragging = false;
	}

	// Average the speed of the pointer over several frames. If the pointer has stopped before the
	// release, this speed is close to 0, so the content doesn't continue to scroll.
	void TakeSpeed(float dt)
	{
		if (dt <= 0)
			return;
		Velocity = Vector2.Lerp(Velocity, moved / dt, 1 - MathF.Exp(-Follow * dt));
		moved = Vector2.Zero;
	}

	public void Wheeled(float turns)
	{
		if (Dragging)
			return;
		var push = -turns * WheelStep * WheelBrake;
		Velocity = (wheeled ? Velocity : Vector2.Zero) + (Vertical ? new Vector2(0, push) : new(push, 0)) * Ways;
		wheeled = true;
	}

	protected internal override void OnLateUpdate()
	{
		if (Content?.Rect == null)
			return;
		if (Dragging)
			TakeSpeed(Clock.RealDelta);
		else
			Roll(Clock.RealDelta);
		NotifyChanged();
	}

	void Roll(float dt)
	{
		var (offset, room) = (Offset, Room);
		var (x, speedX) = Horizontal ? Roll(offset.X, Velocity.X, room.X, dt) : (offset.X, 0);
		var (y, speedY) = Vertical ? Roll(offset.Y, Velocity.Y, room.Y, dt) : (offset.Y, 0);
		Velocity = new(speedX, speedY);
		wheeled &= Velocity != Vector2.Zero;
		if (Vector2.DistanceSquared(offset, new(x, y)) > 1e-6f)
			Offset = new(x, y);
	}

	(float At, float Speed) Roll(float at, float speed, float room, float dt)
	{
		var end = Math.Clamp(at, 0, room);
		if (Movement == ScrollMovement.Elastic && MathF.Abs(at - end) > Slack(room))
		{
			// Move the content back like a critically damped spring, which is as fast as possible without overshooting.
			var (beyond, fade) = (at - end, MathF.Exp(-EndBrake * dt));
			var push = speed + EndBrake * beyond;
			(beyond, speed) = ((beyond + push * dt) * fade, (speed - EndBrake * push * dt) * fade);
			return MathF.Abs(beyond) < 0.5f && MathF.Abs(speed) < Slowest ? (end, 0) : (end + beyond, speed);
		}
		var brake = wheeled ? WheelBrake : GlideBrake;
		var left = speed * MathF.Exp(-brake * dt);
		if (MathF.Abs(left) < Slowest && wheeled)
			left = 0;
		at += (speed - left) / brake;
		end = Math.Clamp(at, 0, room);
		if (at == end || Movement == ScrollMovement.Unrestricted)
			return (at, MathF.Abs(left) < Slowest ? 0 : left);
		// Limit how far the content moves beyond its end in one frame, so that it bounces back in the same way at any frame rate.
		return Movement == ScrollMovement.Clamped || wheeled || MathF.Abs(left) < Slowest
			? (end, 0)
			: (end + MathF.CopySign(MathF.Min(MathF.Abs(at - end), 24) + 2 * Slack(room), left), left);
	}

	/// <summary>
	/// Returns how far the content may be scrolled beyond its end without springing back, in canvas units. This allows for rounding errors,
	/// which are larger in long lists.
	/// </summary>
	static float Slack(float room) => 0.01f + room * 1e-6f;

	protected internal override void OnDisabled() => (Dragging, wheeled, Velocity) = (false, false, Vector2.Zero);
}
