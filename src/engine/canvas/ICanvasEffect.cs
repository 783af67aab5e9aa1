namespace Engine;

/// <summary>Changes how a node and everything below it is drawn, for example by fading or clipping it.</summary>
public interface ICanvasEffect
{
	void Begin(CanvasPainter painter);
}
