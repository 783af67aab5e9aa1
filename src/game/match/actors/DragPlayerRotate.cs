using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Rotates a character's model when the player drags across this widget.</summary>
public sealed class DragPlayerRotate : Component, IPointerDrag
{
	const float DegreesPerPixel = 0.5f;

	Node? target;

	/// <summary>Sets the character model that the player can rotate.</summary>
	public void SetTarget(Node? model) => target = model;

	protected override void OnStarted() => target ??= Player.GetOppPlayer()?.GetModel();

	public void DragStarted(PointerEvent e)
	{
	}

	public void Dragged(PointerEvent e)
	{
		if (target.Live() is { } model)
			model.LocalRotation = Rotations.Around(Vector3.UnitY, -DegreesPerPixel * e.Delta.X) * model.LocalRotation;
	}

	public void DragEnded(PointerEvent e)
	{
	}
}
