using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Fades and moves a UI element into place whenever it's shown.</summary>
public sealed class Entrance : Component, INeedRect
{
	Tween? tween;

	/// <summary>The start position relative to the final position, in canvas units.</summary>
	public Vector2 From { get; set; }

	public float Seconds { get; set; } = 0.3f;

	/// <summary>The delay before the animation starts, in seconds.</summary>
	public float After { get; set; }

	protected override void OnEnabled() => Play();

	/// <summary>Plays the animation again. Needed for elements that were invisible but not inactive.</summary>
	public void Play()
	{
		tween?.Kill(complete: true);
		var (group, rect, away) = (Node.GetOrAdd<CanvasGroup>(), Node.Rect!, Vector2.Zero);
		Show(0);
		tween = Tween.Run(Seconds, Show, Node).After(After);

		// Only add the difference to the previous step, because other code may move the element at the same time.
		void Show(float share)
		{
			group.Alpha = share;
			rect.AnchoredPosition += From * (1 - share) - away;
			away = From * (1 - share);
		}
	}

	protected override void OnDisabled() => tween?.Kill(complete: true);
}
