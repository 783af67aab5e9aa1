using Engine;

namespace ZT4.Client;

/// <summary>Scales an image so that it covers its entire parent without being distorted.</summary>
public sealed class Covering : Component, INeedRect
{
	protected override void OnLateUpdate() => Node.LocalScale = new(UITools.CoveringScale(Node));
}
