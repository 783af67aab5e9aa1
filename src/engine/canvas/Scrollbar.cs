using System.Numerics;

namespace Engine;

/// <summary>A vertical scrollbar. It's hidden if the whole list fits into the view.</summary>
public sealed class Scrollbar : Component, INeedRect, IPointerDown, IPointerDrag, IPointerWheel, ICanvasEffect, IHitFilter
{
	/// <summary>The minimum height of the scrollbar's thumb, in canvas units.</summary>
	const float MinThumbHeight = 66;

	/// <summary>The distance from the top of the scrollbar's thumb to the point where the player grabbed it.</summary>
	float grabOffset;

	public ScrollRect? List { get; set; }

	/// <summary>The thumb: the draggable part of the scrollbar. Its anchor and pivot must be at the top.</summary>
	public UIRect? Thumb { get; set; }

	bool IsNeeded => Thumb != null && List is { MaxOffset.Y: > 1 };

	float ThumbRange => Node.Rect!.Height - Thumb!.Height;

	void ICanvasEffect.Begin(CanvasPainter painter) => painter.Fade(IsNeeded ? 1 : 0);

	bool IHitFilter.IsRaycastLocationValid(Vector3 world) => IsNeeded;

	protected internal override void OnLateUpdate()
	{
		if (!IsNeeded)
			return;
		var (length, viewHeight) = (Node.Rect!.Height, List!.Node.Rect!.Height);
		Thumb!.Height = MathF.Min(length, MathF.Max(MinThumbHeight, length * viewHeight / (viewHeight + List.MaxOffset.Y)));
		Thumb.AnchoredPosition = Thumb.AnchoredPosition with { Y = -ThumbRange * Math.Clamp(1 - List.NormalizedPosition.Y, 0, 1) };
	}

	/// <summary>Returns the distance of the pointer from the top of the scrollbar.</summary>
	float DistanceFromTop(PointerEvent e) => Node.Rect!.Max.Y - Node.ToLocal(Canvas.Main!.ScreenToWorld(e.Position)).Y;

	// If the player clicks outside the thumb, move the thumb to the pointer.
	public void PointerDown(PointerEvent e)
	{
		grabOffset = DistanceFromTop(e) + Thumb!.AnchoredPosition.Y;
		if (grabOffset < 0 || grabOffset > Thumb.Height)
			grabOffset = Thumb.Height / 2;
		Dragged(e);
	}

	public void DragStarted(PointerEvent e) { }

	public void Dragged(PointerEvent e)
	{
		if (!IsNeeded || ThumbRange <= 0)
			return;
		var scrolled = Math.Clamp((DistanceFromTop(e) - grabOffset) / ThumbRange, 0, 1);
		List!.NormalizedPosition = List.NormalizedPosition with { Y = 1 - scrolled };
	}

	public void DragEnded(PointerEvent e) { }

	public void Wheeled(float turns) => List?.Wheeled(turns);
}
