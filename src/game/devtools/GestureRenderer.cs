using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Draws a line behind the pointer while the mouse button is pressed.</summary>
public sealed class GestureRenderer : ViewComponetBase
{
	static readonly Colour beginColor = Colour.Parse("#00FFFF"), endColor = Colour.Parse("#FF00FF");

	SwipeTrail? line;
	Vector3? last;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		line = Node.GetOrAdd<SwipeTrail>();
		(line.Start, line.End, line.DotDistance, line.Dot) = (beginColor, endColor, 6, Assets.Load<Sprite>("UI/kit/trail-dot"));
	}

	public override void OnRenderUpdate()
	{
		base.OnRenderUpdate();
		if (Pointer.Phase == PointerPhase.Began)
		{
			line!.Clear();
			last = null;
		}
		if (!Pointer.Down || Canvas.Main is not { } shown)
			return;
		var at = shown.ScreenToWorld(Pointer.Position);
		if (at != last)
			line!.Add(at);
		last = at;
	}
}
