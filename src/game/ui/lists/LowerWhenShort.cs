using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Moves a short list on a tall page towards the centre, so that there's less empty space below the list.</summary>
public sealed class LowerWhenShort : Component
{
	const float AllowedSpace = 170, SpaceShareAbove = 0.5f;

	float currentShift;

	protected override void OnUpdate()
	{
		if (Node.GetBelow<ScrollRect>()?.Content?.Rect is not { } content || Node.Rect is not { } page)
			return;
		var newShift = MathF.Max(0, page.Height + currentShift - content.Size.Y - AllowedSpace) * SpaceShareAbove;
		if (MathF.Abs(newShift - currentShift) < 0.5f)
			return;
		var change = newShift - currentShift;
		currentShift = newShift;
		page.SizeDelta -= new Vector2(0, change);
		page.AnchoredPosition -= new Vector2(0, change * page.Pivot.Y);
	}
}
