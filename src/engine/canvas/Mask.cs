namespace Engine;

/// <summary>Cuts everything below its node to its rectangle, for the eye and for the pointer.</summary>
public sealed class Mask : Component, ICanvasEffect, INeedRect
{
	public void Begin(CanvasPainter painter) => painter.ClipTo(Node.Rect!.Min, Node.Rect.Max);
}
