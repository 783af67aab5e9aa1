using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Plays the opening animation of a message box, and fades the dark background behind the box in and out.</summary>
public sealed class MessageBoxAnimation : Component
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

	protected override void OnLateUpdate()
	{
		// Keep the message in front of screens that open later, because it receives all key presses.
		if (Node.Parent!.Children[^1] != Node)
			Node.ToFront();
		// Enlarge the dark background while the message box shrinks, so that it still covers the whole screen.
		var size = MathF.Max(Node.LocalScale.X, MinScale);
		Shade!.Node.LocalScale = new(1 / size);
		Shade.Alpha = MathF.Min(1, (Clock.RealNow - shownAt) / FadeTime) * (size - MinScale) / (1 - MinScale);
	}
}
