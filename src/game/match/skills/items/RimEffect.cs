using Engine;

namespace ZT4.Client;

/// <summary>A full-screen image that fades in and stays while its skill is active.</summary>
public sealed class RimEffect : Component, IUIEffect
{
	const float FadeTime = 0.15f;

	public void ApplyEffect(int level, SkillUser user)
	{
		if (Canvas.Main is not { } canvas)
			return;
		Node.SetParent(canvas.Node, keepWorldPose: false);
		Node.ToBack();
		var group = Node.GetOrAdd<CanvasGroup>();
		group.Alpha = 0;
		Tween.Fade(group, 1, FadeTime);
	}

	public void CancelEffect()
	{
	}
}
