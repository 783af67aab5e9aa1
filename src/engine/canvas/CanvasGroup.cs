namespace Engine;

/// <summary>Sets the opacity of a node and everything below it, and whether they react to the pointer.</summary>
public sealed class CanvasGroup : Component, ICanvasEffect, INeedRect
{
	public float Alpha { get; set; } = 1;

	public bool Interactable { get; set; } = true;

	/// <summary>Whether the group receives pointer events. If false, they go to the widgets behind it.</summary>
	public bool BlocksRaycasts { get; set; } = true;

	public void Begin(CanvasPainter painter) => painter.Fade(Alpha);
}
