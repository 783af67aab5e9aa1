using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>The logo that sweeps across the screen before a replay. While it covers the scene, the round is rewound.</summary>
public sealed class ReplayLogo : Component, INeedRect
{
	/// <summary>How long the logo needs to reach the centre of the screen, in seconds. A longer animation would look like loading.</summary>
	public const float Duration = 0.25f;

	// Place the logo outside the screen immediately. In OnStarted, this would be too late: the logo would cover the screen for one frame.
	protected override void OnCreated() => Move(-1, 0);

	public void Leave() => Move(0, 1).OnDone(Node.Destroy);

	/// <summary>
	/// Moves the replay logo across the screen. -1 is beyond the left edge, 0 is the centre, and 1 is beyond the right edge.
	/// </summary>
	Tween Move(float from, float to)
	{
		// The logo is slanted and therefore wider than the screen. Move it further than one screen width, so that it's completely hidden.
		var distance = Node.Rect!.Width * 1.4f;
		Node.LocalPosition = new(from * distance, 0, 0);
		return Tween.Move(Node, new Vector3(to * distance, 0, 0), Duration).With(to == 0 ? Ease.Out : Ease.In);
	}
}
