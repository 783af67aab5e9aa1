using Engine;

namespace ZT4.Client;

/// <summary>Darkens the bottom of a list while there are more items below.</summary>
public sealed class MoreBelow : Component
{
	/// <summary>The shadow at the bottom of a list starts to fade out at this distance from the end of the list, in canvas units.</summary>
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
