using Engine;

namespace ZT4.Client;

/// <summary>Covers the screen and clears away, so that what lies behind comes out of the dark.</summary>
public sealed class Win_BlankScreen : Component
{
	protected override void OnStarted() => Tween.Colour(Get<Image>()!, Colour.Clear, 1).OnDone(Node.Destroy);
}
