using Engine;

namespace ZT4.Client;

/// <summary>Covers the screen and then fades out.</summary>
public sealed class Win_BlankScreen : Component
{
	protected override void OnStarted() => Tween.Colour(Get<Image>()!, Colour.Clear, 1).OnDone(Node.Destroy);
}
