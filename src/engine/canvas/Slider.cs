using System.Numerics;

namespace Engine;

/// <summary>A slider or progress bar.</summary>
public sealed class Slider : Component, INeedRect, IPointerDown, IPointerDrag, IHitFilter
{
	float value;

	public event Action<float>? Changed;

	/// <summary>The part that grows with the value.</summary>
	public Node? FillNode { get; set; }

	public Node? Handle { get; set; }

	public float Min { get; set => SetLimit(ref field, value); }

	public float Max { get; set => SetLimit(ref field, value); } = 1;

	public bool Whole { get; set; }

	/// <summary>Whether the slider is vertical. The value of a vertical slider increases upwards.</summary>
	public bool Vertical { get; set; }

	/// <summary>Whether the player can move the slider. If not, the widget behind the slider receives the pointer events.</summary>
	public bool Interactable { get; set; }

	/// <summary>The current value of the slider. It's clamped to the slider's range.</summary>
	public float Value
	{
		get => value;
		set
		{
			var next = Math.Clamp(Whole ? MathF.Round(value) : value, MathF.Min(Min, Max), MathF.Max(Min, Max));
			if (next == this.value || float.IsNaN(next))
				return;
			this.value = next;
			Show();
			Changed?.Invoke(next);
		}
	}

	public float Share => Max == Min ? 0 : (value - Min) / (Max - Min);

	public void RemoveAllListeners() => Changed = null;

	void SetLimit(ref float limit, float to)
	{
		limit = to;
		if (!Created)
			return;
		Value = value;
		Show();
	}

	void Show()
	{
		if (FillNode?.Get<Image>() is { Type: ImageType.Filled } image)
			image.FillAmount = Share;
		else if (FillNode?.Rect is { } fill)
		{
			fill.AnchorMax = WithShare(fill.AnchorMax);
			FillNode.Active = Share > 0.001f;
		}
		if (Handle?.Rect is { } handle)
			(handle.AnchorMin, handle.AnchorMax) = (WithShare(handle.AnchorMin), WithShare(handle.AnchorMax));

		Vector2 WithShare(Vector2 anchor) => Vertical ? anchor with { Y = Share } : anchor with { X = Share };
	}

	protected internal override void OnCreated()
	{
		Value = value;
		Show();
		// The handle must receive pointer events, too, because it's larger than the bar of the slider.
		if (Interactable && Handle?.Get<Image>() is { } knob)
			knob.RaycastTarget = true;
	}

	bool IHitFilter.IsRaycastLocationValid(Vector3 world) => Interactable;

	public void PointerDown(PointerEvent e) => Follow(e.Position);

	public void DragStarted(PointerEvent e) { }

	public void Dragged(PointerEvent e) => Follow(e.Position);

	public void DragEnded(PointerEvent e) { }

	void Follow(Vector2 screen)
	{
		if (!Interactable || Canvas.Main is not { } canvas)
			return;
		var position = Node.ToLocal(canvas.ScreenToWorld(screen));
		var share = Vertical ? (position.Y - Node.Rect!.Min.Y) / Node.Rect.Height : (position.X - Node.Rect!.Min.X) / Node.Rect.Width;
		Value = Min + (Max - Min) * Math.Clamp(share, 0, 1);
	}
}
