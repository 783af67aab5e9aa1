namespace Engine;

/// <summary>Sets the opacity of a node and all its children, and whether they receive pointer events.</summary>
public sealed class CanvasGroup : Component, ICanvasEffect, INeedRect
{
	public float Alpha { get; set; } = 1;

	public bool Interactable { get; set; } = true;

	/// <summary>Whether the widgets in this group receive pointer events. If false, the widgets behind them do.</summary>
	public bool BlocksRaycasts { get; set; } = true;

	public void Begin(CanvasPainter painter) => painter.Fade(Alpha);
}
