using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Lets a window spring out when it opens and shrink away when it closes.</summary>
public sealed class WindowController : Component
{
	public const string PopOut = "WindowPopOut", ZoomIn = "WindowZoomIn";

	Tween? scale, fade;

	public void Play(string state)
	{
		scale?.Kill();
		fade?.Kill();
		var group = Node.GetOrAdd<CanvasGroup>();
		if (state == PopOut)
		{
			Node.LocalScale = new(0.8f, 0.8f, 1);
			group.Alpha = 0;
			scale = Tween.Scale(Node, Vector3.One, 0.4f).With(Ease.Spring);
			fade = Tween.Fade(group, 1, 0.12f);
		}
		else
		{
			scale = Tween.Scale(Node, new(0.8f, 0.8f, 1), 0.25f).With(Ease.In);
			fade = Tween.Fade(group, 0, 0.25f);
		}
	}
}
