/*
 * Passes the pointer's position, converted to the main canvas's world coordinates, to a SwipeTrail
 * on each render update while the pointer is down. A new press clears the previous line first.
 */
using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Draws a line behind the pointer while the mouse button is pressed.</summary>
public sealed class GestureRenderer : ViewComponetBase
{
	static readonly Colour beginColor = Colour.Parse("#00FFFF"), endColor = Colour.Parse("#FF00FF");

	SwipeTrail? trail;
	Vector3? lastPoint;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		trail = Node.GetOrAdd<SwipeTrail>();
		(trail.Start, trail.End, trail.DotDistance, trail.Dot) = (beginColor, endColor, 6, Assets.Load<Sprite>("UI/kit/trail-dot"));
	}

	public override void OnRenderUpdate()
	{
		base.OnRenderUpdate();
		if (Pointer.Phase == PointerPhase.Began)
		{
			trail!.Clear();
			lastPoint = null;
		}
		if (!Pointer.Down || Canvas.Main is not { } mainCanvas)
			return;
		var point = mainCanvas.ScreenToWorld(Pointer.Position);
		// A resting pointer adds no duplicate points. After a new press lastPoint is null, so the
		// first point is added.
		if (point != lastPoint)
			trail!.Add(point);
		lastPoint = point;
	}
}
