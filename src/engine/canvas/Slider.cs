using System.Numerics;

namespace Engine;

/// <summary>A value between two ends, set by hand or only shown.</summary>
public sealed class Slider : Component, INeedRect, IPointerDown, IPointerDrag
{
	float value;

	public event Action<float>? Changed;

	/// <summary>Grows from the left with the value.</summary>
	public Node? FillNode { get; set; }

	public Node? Handle { get; set; }

	public float Min { get; set; }

	public float Max { get; set; } = 1;

	public bool Whole { get; set; }

	public bool Interactable { get; set; }

	/// <summary>Values beyond the ends show as the end.</summary>
	public float Value
	{
		get => value;
		set
		{
			var next = Math.Clamp(Whole ? MathF.Round(value) : value, MathF.Min(Min, Max), MathF.Max(Min, Max));
			if (next == this.value)
				return;
			this.value = next;
			Show();
			Changed?.Invoke(next);
		}
	}

	public float Share => Max == Min ? 0 : (value - Min) / (Max - Min);

	public void RemoveAllListeners() => Changed = null;

	void Show()
	{
		if (FillNode?.Get<Image>() is { Type: ImageType.Filled } image)
			image.FillAmount = Share;
		else if (FillNode?.Rect is { } fill)
		{
			fill.AnchorMax = new(Share, fill.AnchorMax.Y);
			FillNode.Active = Share > 0.001f;
		}
		if (Handle?.Rect is { } handle)
			(handle.AnchorMin, handle.AnchorMax) = (new(Share, handle.AnchorMin.Y), new(Share, handle.AnchorMax.Y));
	}

	protected internal override void OnCreated() => Show();

	public void PointerDown(PointerEvent e) => Follow(e.Position);

	public void DragStarted(PointerEvent e) { }

	public void Dragged(PointerEvent e) => Follow(e.Position);

	public void DragEnded(PointerEvent e) { }

	void Follow(Vector2 screen)
	{
		if (!Interactable || Canvas.Main is not { } canvas)
			return;
		var at = Node.ToLocal(canvas.ScreenToWorld(screen)).X - Node.Rect!.Min.X;
		Value = Min + (Max - Min) * Math.Clamp(at / Node.Rect.Width, 0, 1);
	}
}
