using System.Numerics;

namespace Engine;

/// <summary>A vertical scrollbar. It's hidden if the whole list fits into the view.</summary>
public sealed class Scrollbar : Component, INeedRect, IPointerDown, IPointerDrag, IPointerWheel, ICanvasEffect, IHitFilter
{
	/// <summary>The minimum height of the scrollbar's thumb, in canvas units.</summary>
	const float ShortestThumb = 66;

	/// <summary>The distance from the top of the scrollbar's thumb to the point where the player grabbed it.</summary>
	float grip;

	public ScrollRect? List { get; set; }

	/// <summary>The thumb: the draggable part of the scrollbar. Its anchor and pivot must be at the top.</summary>
	public UIRect? Thumb { get; set; }

	bool Needed => Thumb != null && List is { Room.Y: > 1 };

	float Travel => Node.Rect!.Height - Thumb!.Height;

	void ICanvasEffect.Begin(CanvasPainter painter) => painter.Fade(Needed ? 1 : 0);

	bool IHitFilter.IsRaycastLocationValid(Vector3 world) => Needed;

	protected internal override void OnLateUpdate()
	{
		if (!Needed)
			return;
		var (length, sight) = (Node.Rect!.Height, List!.Node.Rect!.Height);
		Thumb!.Height = MathF.Min(length, MathF.Max(ShortestThumb, length * sight / (sight + List.Room.Y)));
		Thumb.AnchoredPosition = Thumb.AnchoredPosition with { Y = -Travel * Math.Clamp(1 - List.NormalizedPosition.Y, 0, 1) };
	}

	/// <summary>Returns the distance of the pointer from the top of the scrollbar.</summary>
	float Depth(PointerEvent e) => Node.Rect!.Max.Y - Node.ToLocal(Canvas.Main!.ScreenToWorld(e.Position)).Y;

	// If the player clicks outside the thumb, move the thumb to the pointer.
	public void PointerDown(PointerEvent e)
	{
		grip = Depth(e) + Thumb!.AnchoredPosition.Y;
		if (grip < 0 || grip > Thumb.Height)
			grip = Thumb.Height / 2;
		Dragged(e);
	}

	public void DragStarted(PointerEvent e) { }

	public void Dragged(PointerEvent e)
	{
		if (Needed && Travel > 0)
			List!.NormalizedPosition = List.NormalizedPosition with { Y = 1 - Math.Clamp((Depth(e) - grip) / Travel, 0, 1) };
	}

	public void DragEnded(PointerEvent e) { }

	public void Wheeled(float turns) => List?.Wheeled(turns);
}
