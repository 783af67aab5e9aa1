using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>On a list, or a page with one: in a tall window, where a few rows would leave its foot empty, it comes down towards the middle.</summary>
public sealed class LowerWhenShort : Component
{
	/// <summary>Canvas units of free room that nobody minds, and what of the rest goes above the list.</summary>
	const float AllowedSpace = 170, SpaceShareAbove = 0.5f;

	float lowered;

	protected override void OnUpdate()
	{
		if (Node.GetBelow<ScrollRect>()?.Content?.Rect is not { } content || Node.Rect is not { } page)
			return;
		var by = MathF.Max(0, page.Height + lowered - content.Size.Y - AllowedSpace) * SpaceShareAbove;
		if (MathF.Abs(by - lowered) < 0.5f)
			return;
		var more = by - lowered;
		lowered = by;
		page.SizeDelta -= new Vector2(0, more);
		page.AnchoredPosition -= new Vector2(0, more * page.Pivot.Y);
	}
}
