using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>A finger on this widget turns a player round.</summary>
public sealed class DragPlayerRotate : Component, IPointerDrag
{
	const float DegreesPerPixel = 0.5f;

	/// <summary>The opponent's model unless set.</summary>
	public Node? target;

	public float speed = 1;

	protected override void OnStarted() => target ??= Player.GetOppPlayer()?.GetModel();

	public void DragStarted(PointerEvent e)
	{
	}

	public void Dragged(PointerEvent e)
	{
		if (target.Live() is { } model)
			model.LocalRotation = Turn.Around(Vector3.UnitY, -DegreesPerPixel * speed * e.Delta.X) * model.LocalRotation;
	}

	public void DragEnded(PointerEvent e)
	{
	}
}
