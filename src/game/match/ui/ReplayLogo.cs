using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>The sign that sweeps over the picture before a replay: behind it the scene is wound back, then it leaves.</summary>
public sealed class ReplayLogo : Component, INeedRect
{
	/// <summary>Seconds until it stands in the middle. Any longer, and it looks like loading.</summary>
	public const float Duration = 0.25f;

	protected override void OnStarted() => Move(-1, 0);

	public void Leave() => Move(0, 1).OnDone(Node.Destroy);

	/// <summary>In widths of the screen.</summary>
	Tween Move(float from, float to)
	{
		// The sign leans, so it starts and ends a little beyond the edge.
		var way = Node.Rect!.Width * 1.4f;
		Node.LocalPosition = new(from * way, 0, 0);
		return Tween.Move(Node, new Vector3(to * way, 0, 0), Duration).With(to == 0 ? Ease.Out : Ease.In);
	}
}
