using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Fades in and moves a UI element whenever it becomes visible.</summary>
public sealed class Entrance : Component, INeedRect
{
	Tween? tween;

	/// <summary>Where the UI element starts to move, relative to its final position, in canvas units.</summary>
	public Vector2 From { get; set; }

	public float Seconds { get; set; } = 0.3f;

	/// <summary>How long to wait before the UI element appears, in seconds.</summary>
	public float After { get; set; }

	protected override void OnEnabled() => Play();

	/// <summary>Plays the animation again.</summary>
	public void Play()
	{
		tween?.Kill(complete: true);
		var (group, rect, currentOffset) = (Node.GetOrAdd<CanvasGroup>(), Node.Rect!, Vector2.Zero);
		Show(0);
		tween = Tween.Run(Seconds, Show, Node).After(After);

		// Move the UI element by the distance since the last frame instead of setting its position, because other code may also move it.
		void Show(float progress)
		{
			group.Alpha = progress;
			rect.AnchoredPosition += From * (1 - progress) - currentOffset;
			currentOffset = From * (1 - progress);
		}
	}

	protected override void OnDisabled() => tween?.Kill(complete: true);
}
