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
	const float SpeedResponse = 30;

	/// <summary>The speed below which scrolling stops, in canvas units per second.</summary>
	const float MinSpeed = 12;

	/// <summary>
	/// The scroll speed, in canvas units per second, above which a click on a list stops the scrolling instead of selecting an item.
	/// </summary>
	const float FastScrollSpeed = 180;

	/// <summary>How far the content can be dragged beyond its end, as a fraction of the view's size.</summary>
	const float MaxOverscrollShare = 0.5f;

	Vector2 dragOffset, movedInFrame;
	(Vector2 Offset, Vector2 MaxOffset) lastNotified;
	bool scrollsByWheel;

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
	Vector2 ScrollableAxes => new(Horizontal ? 1 : 0, Vertical ? 1 : 0);

	/// <summary>The maximum scroll offset, in canvas units.</summary>
	public Vector2 MaxOffset => Content?.Rect is { } content ? Vector2.Max(Vector2.Zero, content.Size - View.Size) : Vector2.Zero;

	/// <summary>The scroll position on both axes, from 0 to 1. For the vertical position, 1 is the top.</summary>
	[NoCopy]
	public Vector2 NormalizedPosition
	{
		get
		{
			var (maxOffset, offset) = (MaxOffset, Offset);
			return new(maxOffset.X <= 0 ? 0 : offset.X / maxOffset.X, maxOffset.Y <= 0 ? 1 : 1 - offset.Y / maxOffset.Y);
		}
		set
		{
			Velocity = Vector2.Zero;
			Offset = new(value.X * MaxOffset.X, (1 - value.Y) * MaxOffset.Y);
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
			var axes = Horizontal || Vertical ? ScrollableAxes : new(MaxOffset.X > 0 ? 1 : 0, MaxOffset.Y > 0 ? 1 : 0);
			var change = (value - Offset) * axes;
			content.AnchoredPosition += new Vector2(-change.X, change.Y);
			dragOffset += change;
			NotifyChanged();
		}
	}

	void NotifyChanged()
	{
		var (offset, maxOffset) = (Offset, MaxOffset);
		if (maxOffset == lastNotified.MaxOffset && Vector2.DistanceSquared(offset, lastNotified.Offset) < 1e-6f)
			return;
		lastNotified = (offset, maxOffset);
		Changed?.Invoke(NormalizedPosition);
	}

	public bool StopScrolling()
	{
		var scrollsFast = !scrollsByWheel && Velocity.Length() > FastScrollSpeed;
		if (!scrollsByWheel)
			Velocity = Vector2.Zero;
		return scrollsFast;
	}

	public void DragStarted(PointerEvent e)
	{
		var (offset, maxOffset, maxOverscroll) = (Offset, MaxOffset, View.Size * MaxOverscrollShare);
		(Dragging, scrollsByWheel, Velocity, movedInFrame) = (true, false, Vector2.Zero, Vector2.Zero);
		dragOffset = Movement == ScrollMovement.Elastic
			? new(UndoOverscrollLimit(offset.X, maxOffset.X, maxOverscroll.X), UndoOverscrollLimit(offset.Y, maxOffset.Y, maxOverscroll.Y))
			: offset;
		DragBegan?.Invoke();
	}

	public void Dragged(PointerEvent e)
	{
		if (Canvas.Main is not { } canvas)
			return;
		var pointerMovement = Node.ToLocal(canvas.ScreenToWorld(e.Position)) - Node.ToLocal(canvas.ScreenToWorld(e.Position - e.Delta));
		var (before, maxOffset, maxOverscroll) = (Offset, MaxOffset, View.Size * MaxOverscrollShare);
		var to = dragOffset + new Vector2(-pointerMovement.X, pointerMovement.Y) * ScrollableAxes;
		if (Movement == ScrollMovement.Clamped)
			to = Vector2.Clamp(to, Vector2.Zero, maxOffset);
		var limited = Movement == ScrollMovement.Elastic
			? new(LimitOverscroll(to.X, maxOffset.X, maxOverscroll.X), LimitOverscroll(to.Y, maxOffset.Y, maxOverscroll.Y))
			: to;
		Offset = before + (limited - before) * ScrollableAxes;
		dragOffset = to;
		movedInFrame += Offset - before;
	}

	// When the player drags the content beyond its end, it follows the pointer more and more slowly.
	static float LimitOverscroll(float pull, float maxOffset, float maxOverscroll)
	{
		var inside = Math.Clamp(pull, 0, maxOffset);
		var overscroll = (pull - inside) / 2;
		return overscroll == 0 ? inside : inside + overscroll * maxOverscroll / (maxOverscroll + MathF.Abs(overscroll));
	}

	static float UndoOverscrollLimit(float offset, float maxOffset, float maxOverscroll)
	{
		var inside = Math.Clamp(offset, 0, maxOffset);
		var overscroll = offset - inside;
		return inside + 2 * overscroll * maxOverscroll / MathF.Max(1, maxOverscroll - MathF.Abs(overscroll));
	}

	public void DragEnded(PointerEvent e)
	{
		if (movedInFrame != Vector2.Zero)
			UpdateVelocity(Clock.RealDelta);
		Dragging = false;
	}

	// Average the speed of the pointer over several frames. If the pointer has stopped before the
	// release, this speed is close to 0, so the content doesn't continue to scroll.
	void UpdateVelocity(float dt)
	{
		if (dt <= 0)
			return;
		Velocity = Vector2.Lerp(Velocity, movedInFrame / dt, 1 - MathF.Exp(-SpeedResponse * dt));
		movedInFrame = Vector2.Zero;
	}

	public void Wheeled(float turns)
	{
		if (Dragging)
			return;
		var push = -turns * WheelStep * WheelBrake;
		Velocity = (scrollsByWheel ? Velocity : Vector2.Zero) + (Vertical ? new Vector2(0, push) : new(push, 0)) * ScrollableAxes;
		scrollsByWheel = true;
	}

	protected internal override void OnLateUpdate()
	{
		if (Content?.Rect == null)
			return;
		if (Dragging)
			UpdateVelocity(Clock.RealDelta);
		else
			Glide(Clock.RealDelta);
		NotifyChanged();
	}

	void Glide(float dt)
	{
		var (offset, maxOffset) = (Offset, MaxOffset);
		var (x, speedX) = Horizontal ? Glide(offset.X, Velocity.X, maxOffset.X, dt) : (offset.X, 0);
		var (y, speedY) = Vertical ? Glide(offset.Y, Velocity.Y, maxOffset.Y, dt) : (offset.Y, 0);
		Velocity = new(speedX, speedY);
		scrollsByWheel &= Velocity != Vector2.Zero;
		if (Vector2.DistanceSquared(offset, new(x, y)) > 1e-6f)
			Offset = new(x, y);
	}

	(float At, float Speed) Glide(float at, float speed, float maxOffset, float dt)
	{
		var end = Math.Clamp(at, 0, maxOffset);
		if (Movement == ScrollMovement.Elastic && MathF.Abs(at - end) > Tolerance(maxOffset))
		{
			// Move the content back like a critically damped spring, which is as fast as possible without overshooting.
			var (overscroll, fade) = (at - end, MathF.Exp(-EndBrake * dt));
			var push = speed + EndBrake * overscroll;
			(overscroll, speed) = ((overscroll + push * dt) * fade, (speed - EndBrake * push * dt) * fade);
			return MathF.Abs(overscroll) < 0.5f && MathF.Abs(speed) < MinSpeed ? (end, 0) : (end + overscroll, speed);
		}
		var brake = scrollsByWheel ? WheelBrake : GlideBrake;
		var remainingSpeed = speed * MathF.Exp(-brake * dt);
		if (MathF.Abs(remainingSpeed) < MinSpeed && scrollsByWheel)
			remainingSpeed = 0;
		at += (speed - remainingSpeed) / brake;
		end = Math.Clamp(at, 0, maxOffset);
		if (at == end || Movement == ScrollMovement.Unrestricted)
			return (at, MathF.Abs(remainingSpeed) < MinSpeed ? 0 : remainingSpeed);
		// Limit how far the content moves beyond its end in one frame, so that it bounces back in the same way at any frame rate.
		return Movement == ScrollMovement.Clamped || scrollsByWheel || MathF.Abs(remainingSpeed) < MinSpeed
			? (end, 0)
			: (end + MathF.CopySign(MathF.Min(MathF.Abs(at - end), 24) + 2 * Tolerance(maxOffset), remainingSpeed), remainingSpeed);
	}

	/// <summary>
	/// Returns how far the content may be scrolled beyond its end without springing back, in canvas units. This allows for rounding errors,
	/// which are larger in long lists.
	/// </summary>
	static float Tolerance(float maxOffset) => 0.01f + maxOffset * 1e-6f;

	protected internal override void OnDisabled() => (Dragging, scrollsByWheel, Velocity) = (false, false, Vector2.Zero);
}
