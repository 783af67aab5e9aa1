using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Moves a short message down to its place while it fades in, and up again after a few seconds.</summary>
public sealed class TipAnimation : Component
{
	const float MoveTime = 0.25f;

	/// <summary>How long the message is visible, in seconds. This includes the time in which it moves in and out.</summary>
	public float Length { get; set; } = 2;

	public float StartHeight { get; set; } = 140;

	public void Play()
	{
		var rect = Node.Rect!;
		var position = rect.AnchoredPosition;
		var startPosition = position + new Vector2(0, StartHeight);
		var group = Node.GetOrAdd<CanvasGroup>();
		(rect.AnchoredPosition, group.Alpha) = (startPosition, 0);
		Tween.MoveAnchored(Node, position, MoveTime).With(Ease.Spring);
		Tween.Fade(group, 1, MoveTime);
		Tween.Run(MoveTime, t =>
		{
			rect.AnchoredPosition = Vector2.Lerp(position, startPosition, t);
			group.Alpha = 1 - t;
		}, Node).With(Ease.In).After(Length - MoveTime);
	}
}
