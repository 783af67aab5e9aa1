/*
 * Scales and fades the node for the state passed to Play, which kills the two stored tweens first
 * so that opening and closing don't compete.
 */
using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Plays a window's opening and closing animations.</summary>
public sealed class WindowController : Component
{
	public const string PopOut = "WindowPopOut", ZoomIn = "WindowZoomIn";

	const float ClosedScale = 0.92f, OpenTime = 0.2f, CloseTime = 0.12f;

	Tween? scaleTween, fadeTween;

	public void Play(string state)
	{
		scaleTween?.Kill();
		fadeTween?.Kill();
		var group = Node.GetOrAdd<CanvasGroup>();
		// Any state but PopOut closes, starting from the current scale and alpha, so an unfinished
		// opening turns back without a jump.
		if (state == PopOut)
		{
			Node.LocalScale = new(ClosedScale, ClosedScale, 1);
			group.Alpha = 0;
			scaleTween = Tween.Scale(Node, Vector3.One, OpenTime);
			fadeTween = Tween.Fade(group, 1, OpenTime / 2);
		}
		else
		{
			scaleTween = Tween.Scale(Node, new(ClosedScale, ClosedScale, 1), CloseTime).With(Ease.In);
			fadeTween = Tween.Fade(group, 0, CloseTime);
		}
	}
}
