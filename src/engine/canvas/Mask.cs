namespace Engine;

/// <summary>Clips all children of its node to the node's rectangle. Hidden parts don't receive pointer events.</summary>
public sealed class Mask : Component, ICanvasEffect, INeedRect
{
	public void Begin(CanvasPainter painter) => painter.ClipTo(Node.Rect!.Min, Node.Rect.Max);
}
