/*
 * Pops the node up from half size on enabling and shrinks it to zero on disabling, keeping the
 * latest tween so that the next step can kill it.
 */
using System.Collections;
using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Lets its object jump out each time it shows.</summary>
public sealed class WindowAnimation : Component
{
	const float intialScale = 0.5f;

	Tween? tween;

	public float AniTime { get; set; } = 0.2f;

	public void Clear() => tween?.Kill();

	protected override void OnCreated() => Node.LocalScale = new(intialScale);

	protected override void OnEnabled()
	{
		Clear();
		Node.LocalScale = new(intialScale);
		StartRoutine(Show());
	}

	IEnumerator Show()
	{
		yield return null;
		Node.LocalScale = new(intialScale);
		// Overshoots to 1.2, then settles at 1 in half the time: 0.2 s and 0.1 s by default.
		tween = Tween.Scale(Node, new(1.2f), AniTime).OnDone(() => tween = Tween.Scale(Node, Vector3.One, AniTime * 0.5f));
	}

	protected override void OnDisabled()
	{
		Clear();
		tween = Tween.Scale(Node, Vector3.Zero, AniTime);
	}
}
