namespace Engine;

/// <summary>Changes how its node and everything below it is drawn: fades it, cuts it, takes its colours.</summary>
public interface ICanvasEffect
{
	void Begin(CanvasPainter painter);
}
