using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Plays a window's opening and closing animations.</summary>
public sealed class WindowController : Component
{
	public const string PopOut = "WindowPopOut", ZoomIn = "WindowZoomIn";

	const float Small = 0.92f, OpenTime = 0.2f, CloseTime = 0.12f;

	Tween? scale, fade;

	public void Play(string state)
	{
		scale?.Kill();
		fade?.Kill();
		var group = Node.GetOrAdd<CanvasGroup>();
		if (state == PopOut)
		{
			Node.LocalScale = new(Small, Small, 1);
			group.Alpha = 0;
			scale = Tween.Scale(Node, Vector3.One, OpenTime);
			fade = Tween.Fade(group, 1, OpenTime / 2);
		}
		else
		{
			scale = Tween.Scale(Node, new(Small, Small, 1), CloseTime).With(Ease.In);
			fade = Tween.Fade(group, 0, CloseTime);
		}
	}
}
