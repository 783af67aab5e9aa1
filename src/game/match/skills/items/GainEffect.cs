using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Tells above whoever used a skill how much stronger he is now.</summary>
public sealed class GainEffect : Component, IUIEffect
{
	/// <summary>Canvas units, and seconds.</summary>
	const float Rise = 110, Time = 1.8f;

	/// <summary>Whose first value it shows.</summary>
	public int Skill { get; set; }

	public void ApplyEffect(int level, SkillUser user)
	{
		if (Canvas.Main is not { } canvas || CameraManager.Instance?.CurrentCamera is not { } camera
			|| (user == SkillUser.MyPlayer ? Player.GetMyPlayer() : Player.GetOppPlayer()) is not { } player)
			return;
		Node.SetParent(canvas.Node, keepWorldPose: false);
		UITools.SetNormaizePos(Node, camera.WorldToScreen(player.GetDummyPos(Dummys.DummyType.SkepHead)).AsVector2() / Screen.Size);
		Node.GetBelow<Text>()!.Value = "+" + SkillManager.Instance.GetGrowthData(Skill, level)?.param1;
		Tween.Anchored(Node, Node.Rect!.AnchoredPosition + new Vector2(0, Rise), Time);
		Tween.Fade(Node.GetOrAdd<CanvasGroup>(), 0, Time).With(Ease.In);
	}

	public void CancelEffect()
	{
	}
}
