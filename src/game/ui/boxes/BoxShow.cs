using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>
/// Animates a message box that doesn't belong to a view. The animation uses real time, so that it also works while the game is paused.
/// </summary>
public sealed class BoxShow : Component
{
	const float InitialScale = 0.8f, MinScale = 0.3f, FadeTime = 0.2f;

	float shownAt;

	public Node? Window { get; set; }

	public Image? Shade { get; set; }

	public void Play()
	{
		shownAt = Clock.RealNow;
		Tween.KillAll(Window!);
		Window!.LocalScale = new(InitialScale, InitialScale, 1);
		Tween.Scale(Window, Vector3.One, UIWindowBase.PopOutLength).With(Ease.Spring).InRealTime();
	}

	// When the box closes, its whole node shrinks. Enlarge the dark background accordingly, so that it covers the screen until it has faded
	// out.
	protected override void OnLateUpdate()
	{
		var size = MathF.Max(Node.LocalScale.X, MinScale);
		Shade!.Node.LocalScale = new(1 / size);
		Shade.Alpha = MathF.Min(1, (Clock.RealNow - shownAt) / FadeTime) * (size - MinScale) / (1 - MinScale);
	}
}
