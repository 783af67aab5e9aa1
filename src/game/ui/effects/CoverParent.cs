using Engine;

namespace ZT4.Client;

/// <summary>Enlarges an image so that it covers its whole parent without being distorted.</summary>
public sealed class CoverParent : Component, INeedRect
{
	protected override void OnLateUpdate() => Node.LocalScale = new(UITools.CoveringScale(Node));
}
