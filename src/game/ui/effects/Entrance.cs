using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Lets its widget fade in, and glide to its place, each time it shows.</summary>
public sealed class Entrance : Component, INeedRect
{
	Tween? tween;

	/// <summary>Where it starts, counted from its place.</summary>
	public Vector2 From { get; set; }

	public float Seconds { get; set; } = 0.3f;

	/// <summary>Seconds before it starts.</summary>
	public float After { get; set; }

	protected override void OnEnabled() => Play();

	/// <summary>Once more, for a widget that was only out of sight.</summary>
	public void Play()
	{
		tween?.Kill(complete: true);
		var (group, rect, away) = (Node.GetOrAdd<CanvasGroup>(), Node.Rect!, Vector2.Zero);
		Show(0);
		tween = Tween.Run(Seconds, Show, Node).After(After);

		// Step by step, so that others may move the widget meanwhile.
		void Show(float share)
		{
			group.Alpha = share;
			rect.AnchoredPosition += From * (1 - share) - away;
			away = From * (1 - share);
		}
	}

	protected override void OnDisabled() => tween?.Kill(complete: true);
}
