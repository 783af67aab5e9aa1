/*
 * Enlarges the child picture by a fifth and disables the flow light on press, and undoes both when
 * the pointer leaves.
 */
using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Lets a button's picture grow under the finger, and its light rest meanwhile.</summary>
public sealed class ButtonOnTrigger : Component, IPressEffect, IPointerDown, IPointerHover
{
	Vector3 originScal = Vector3.One;

	Node? Picture => Node.Find("Image");

	/// <summary>
	/// Sizes are relative to the scale found here: a picture at 0.5 grows to 0.6 and returns to
	/// 0.5.
	/// </summary>
	protected override void OnEnabled() => originScal = Picture?.LocalScale ?? Vector3.One;

	public void PointerDown(PointerEvent e)
	{
		Get<UIFlowLight>()?.Disable();
		To(originScal * 1.2f, 0.2f);
	}

	public void PointerHover(bool over)
	{
		if (over)
			return;
		Get<UIFlowLight>()?.Enable();
		To(originScal, 0.1f);
	}

	void To(Vector3 size, float seconds)
	{
		if (Picture is not { } picture)
			return;
		Tween.KillAll(picture);
		Tween.Scale(picture, size, seconds).InRealTime();
	}
}
