/*
 * Builds a looping position clip from a table of hops when the animator doesn't have one yet,
 * plays it whenever the icon is enabled and stops the animator when it is disabled.
 */
using Engine;

namespace ZT4.Client;

/// <summary>Makes an icon jump repeatedly to show that the player can upgrade an item.</summary>
public sealed class CanUpgradeAnimation : Component
{
	const string ClipName = "play";

	/// <summary>
	/// The last two heights are both 0, so the icon rests from 0.42 to 1.8 seconds before the clip
	/// loops.
	/// </summary>
	static readonly (float Time, float Height)[] hops =
		[(0, 0), (0.07f, 11), (0.15f, 15), (0.23f, 11), (0.3f, 0), (0.36f, 5), (0.42f, 0), (1.8f, 0)];

	Animator ani = null!;

	protected override void OnCreated()
	{
		ani = Node.GetOrAdd<Animator>();
		Node.GetOrAdd<SelfAnimator>();
	}

	protected override void OnEnabled()
	{
		if (!ani.HasClip(ClipName))
			ani.SetClip(ClipName, CreateClip());
		ani.Enabled = true;
		ani.Play(ClipName);
	}

	Clip CreateClip()
	{
		// The keys are absolute positions, so the icon's place when the clip is built stays the
		// base of the hops.
		var startPosition = Node.LocalPosition;
		float[] times = [.. hops.Select(h => h.Time)],
			positions = [.. hops.SelectMany(h => new[] { startPosition.X, startPosition.Y + h.Height, startPosition.Z })];
		return new(ClipName, times[^1], [new(Node.Name, TrackKind.Position, times, positions)]) { Loop = true };
	}

	protected override void OnDisabled() => ani.Enabled = false;
}
