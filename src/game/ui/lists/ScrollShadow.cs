using Engine;

namespace ZT4.Client;

/// <summary>Darkens the bottom of a list while there are more items below.</summary>
public sealed class ScrollShadow : Component
{
	/// <summary>The shadow at the bottom of a list starts to fade out at this distance from the end of the list, in canvas units.</summary>
	const float FadeDistance = 120;

	protected override void OnLateUpdate()
	{
		var distanceToEnd = 0f;
		foreach (var list in Node.Parent!.Children)
			if (list.Active && list.Get<ScrollRect>() is { } scroll)
				distanceToEnd = MathF.Max(distanceToEnd, scroll.MaxOffset.Y - scroll.Offset.Y);
		Get<Image>()!.Alpha = Math.Clamp(distanceToEnd / FadeDistance, 0, 1);
	}
}
