namespace Engine;

/// <summary>Changes how a node and all its children are drawn, for example by fading or clipping them.</summary>
public interface ICanvasEffect
{
	void Begin(CanvasPainter painter);
}
