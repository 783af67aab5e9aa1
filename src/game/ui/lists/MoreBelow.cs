using Engine;

namespace ZT4.Client;

/// <summary>Shades the foot of whichever list beside it is open, as long as more follows there: a row that ends in its middle then looks as meant.</summary>
public sealed class MoreBelow : Component
{
	/// <summary>Canvas units before the end over which it fades.</summary>
	const float FadeDistance = 120;

	protected override void OnLateUpdate()
	{
		var left = 0f;
		foreach (var list in Node.Parent!.Children)
			if (list.Active && list.Get<ScrollRect>() is { } scroll)
				left = MathF.Max(left, scroll.Room.Y - scroll.Offset.Y);
		Get<Image>()!.Alpha = Math.Clamp(left / FadeDistance, 0, 1);
	}
}
