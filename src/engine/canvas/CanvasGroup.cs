namespace Engine;

/// <summary>Fades a whole subtree and decides whether it answers the pointer.</summary>
public sealed class CanvasGroup : Component, ICanvasEffect, INeedRect
{
	public float Alpha { get; set; } = 1;

	public bool Interactable { get; set; } = true;

	/// <summary>False lets the pointer through to what lies behind.</summary>
	public bool BlocksRaycasts { get; set; } = true;

	public void Begin(CanvasPainter painter) => painter.Fade(Alpha);
}
