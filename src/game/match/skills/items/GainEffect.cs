using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Shows above a player how much stronger a skill has made them.</summary>
public sealed class GainEffect : Component, IUIEffect
{
	/// <summary>How far the text above the player rises, in canvas units.</summary>
	const float Rise = 110;

	/// <summary>How long the text above the player takes to rise and fade out, in seconds.</summary>
	const float Time = 1.8f;

	/// <summary>The ID of the skill whose bonus, such as "+10", is shown above the player.</summary>
	public int Skill { get; set; }

	public void ApplyEffect(int level, SkillUser user)
	{
		if (Canvas.Main is not { } canvas || CameraManager.Instance?.CurrentCamera is not { } camera
			|| (user == SkillUser.MyPlayer ? Player.GetMyPlayer() : Player.GetOppPlayer()) is not { } player)
			return;
		Node.SetParent(canvas.Node, keepWorldPose: false);
		UITools.SetNormaizePos(Node, camera.WorldToScreen(player.GetDummyPos(Dummys.DummyType.SkepHead)).AsVector2() / Screen.Size);
		Node.GetBelow<Text>()!.Value = "+" + SkillManager.Instance.GetGrowthData(Skill, level)?.param1;
		Tween.MoveAnchored(Node, Node.Rect!.AnchoredPosition + new Vector2(0, Rise), Time);
		Tween.Fade(Node.GetOrAdd<CanvasGroup>(), 0, Time).With(Ease.In);
	}

	public void CancelEffect()
	{
	}
}
