/*
 * Scales its node up on press and back to the original size on release or when the pointer leaves,
 * through one shared tween.
 */
using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Enlarges a button while it's pressed.</summary>
public sealed class ButtonAnimation : Component, IPressEffect, IPointerDown, IPointerUp, IPointerHover
{
	Tween? currentTweener;
	Vector3 originScale = Vector3.One;

	public float magnifyTime { get; set; } = 0.2f;

	public float scale { get; set; } = 1.2f;

	public float shrinkTime { get; set; } = 0.1f;

	protected override void OnCreated() => originScale = Node.LocalScale;

	void ScaleTo(Vector3 size, float seconds)
	{
		// Stops the running tween first, because otherwise a quick release would leave two tweens
		// changing the same scale.
		currentTweener?.Kill();
		currentTweener = Tween.Scale(Node, size, seconds).InRealTime();
	}

	public void PointerDown(PointerEvent e) => ScaleTo(originScale * scale, magnifyTime);

	public void PointerUp(PointerEvent e) => ScaleTo(originScale, shrinkTime);

	public void PointerHover(bool over)
	{
		if (!over)
			ScaleTo(originScale, shrinkTime);
	}
}
