/*
 * Starts a one-second tween after every second of waiting, alternately to a scale of 1.5 and back
 * to 1.
 */
using System.Collections;
using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Lets its object breathe.</summary>
public sealed class ScaleTween : Component
{
	protected override void OnStarted() => StartRoutine(Breathe());

	IEnumerator Breathe()
	{
		for (var big = true; ; big = !big)
		{
			yield return Wait.Seconds(1);
			Tween.Scale(Node, big ? new(1.5f) : Vector3.One, 1);
		}
	}
}
