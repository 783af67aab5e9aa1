using System.Numerics;

namespace Engine;

/// <summary>Moves a larger content behind a window, with inertia and soft ends.</summary>
public sealed class ScrollRect : Component, INeedRect, IPointerDrag, IPointerWheel
{
	/// <summary>Share of the speed that is left after a second.</summary>
	const float Glide = 0.135f;

	public event Action<Vector2>? Changed;

	public event Action? DragBegan, DragEnd;

	public Node? Content { get; set; }

	public bool Horizontal { get; set; }

	public bool Vertical { get; set; } = true;

	/// <summary>Canvas units a second.</summary>
	[NoCopy]
	public Vector2 Velocity { get; set; }

	public bool Dragging { get; private set; }

	UIRect View => Node.Rect!;

	/// <summary>How far the content can move each way.</summary>
	Vector2 Room => Content?.Rect is { } content ? Vector2.Max(Vector2.Zero, content.Size - View.Size) : Vector2.Zero;

	/// <summary>0 to 1 each way; 1 is the top.</summary>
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

	/// <summary>How far the content has moved left and up from its start.</summary>
	[NoCopy]
	public Vector2 Offset
	{
		get
		{
			if (Content?.Rect is not { } content)
				return Vector2.Zero;
			var at = Content.LocalPosition;
			return new(View.Min.X - (at.X + content.Min.X), at.Y + content.Max.Y - View.Max.Y);
		}
		set
		{
			if (Content?.Rect is not { } content || Offset is var now && Vector2.DistanceSquared(now, value) < 1e-6f)
				return;
			content.AnchoredPosition += new Vector2(Horizontal ? now.X - value.X : 0, Vertical ? value.Y - now.Y : 0);
			Changed?.Invoke(NormalizedPosition);
		}
	}

	public void DragStarted(PointerEvent e)
	{
		Dragging = true;
		Velocity = Vector2.Zero;
		DragBegan?.Invoke();
	}

	public void Dragged(PointerEvent e)
	{
		var by = new Vector2(-e.Delta.X, e.Delta.Y) / (Canvas.Main?.PixelScale ?? 1);
		var (offset, room) = (Offset, Room);
		// Beyond an end it follows half as far.
		if (offset.X < 0 || offset.X > room.X)
			by.X /= 2;
		if (offset.Y < 0 || offset.Y > room.Y)
			by.Y /= 2;
		Offset = offset + by;
		if (Clock.RealDelta > 0)
			Velocity = Vector2.Lerp(Velocity, by / Clock.RealDelta, 0.5f);
	}

	public void DragEnded(PointerEvent e)
	{
		Dragging = false;
		DragEnd?.Invoke();
	}

	public void Wheeled(float turns) => Velocity += Vertical ? new Vector2(0, -turns * 900) : new(-turns * 900, 0);

	protected internal override void OnLateUpdate()
	{
		if (Dragging || Content?.Rect == null)
			return;
		var (offset, room, dt) = (Offset, Room, Clock.RealDelta);
		var next = offset + Velocity * dt;
		Velocity *= MathF.Pow(Glide, dt);
		if (Velocity.LengthSquared() < 1)
			Velocity = Vector2.Zero;
		var inside = Vector2.Clamp(next, Vector2.Zero, room);
		if (inside != next)
		{
			next = Vector2.Lerp(next, inside, 1 - MathF.Pow(0.00001f, dt));
			if (Vector2.Distance(next, inside) < 0.5f)
				next = inside;
			Velocity *= 0.8f;
		}
		if (next != offset)
			Offset = next;
	}
}
