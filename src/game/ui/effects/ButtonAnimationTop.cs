/*
 * Enlarges the node on press and returns it to scale 1 on release or when the pointer leaves,
 * through To, which replaces the stored tween.
 */
using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Lets a button grow under the finger, above its neighbours.</summary>
public sealed class ButtonAnimationTop : Component, IPressEffect, IPointerDown, IPointerUp, IPointerHover
{
	Tween? currentTweerner;

	public float magnifyTime { get; set; } = 0.2f;

	public float scale { get; set; } = 1.2f;

	public float shrinkTime { get; set; } = 0.1f;

	void To(float size, float seconds)
	{
		currentTweerner?.Kill();
		currentTweerner = Tween.Scale(Node, new Vector3(size), seconds).InRealTime();
	}

	public void PointerDown(PointerEvent e)
	{
		// Siblings drawn later would otherwise cover the enlarged button.
		Node.ToFront();
		To(scale, magnifyTime);
	}

	public void PointerUp(PointerEvent e) => To(1, shrinkTime);

	public void PointerHover(bool over)
	{
		if (!over)
			To(1, shrinkTime);
	}
}
