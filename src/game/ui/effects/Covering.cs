using Engine;

namespace ZT4.Client;

/// <summary>Makes its picture as large as it must be to fill the place it lies in. The picture keeps its shape, whatever the window's.</summary>
public sealed class Covering : Component, INeedRect
{
	protected override void OnLateUpdate() => Node.LocalScale = new(UITools.CoveringScale(Node));
}
