using Engine;

namespace ZT4.Client;

/// <summary>Lets the player turn round once, to be seen from all sides.</summary>
public sealed class CharacterFlipButton : Component
{
	const float TurnTime = 2.933f;

	protected override void OnCreated() => Get<Button>()?.SetClick(PlayAnimation);

	protected override void OnEnabled()
	{
		if (Get<Button>() is { } button)
			button.Enabled = true;
	}

	public void PlayAnimation()
	{
		if (VC_Jerseys.currClicked.Live() == this)
			return;
		VC_Jerseys.currClicked = this;
		Player.GetMyPlayer()?.SetAnimationClip(AnimationId.ShopTurnAround);
		VC_Jerseys.timer?.Cancel();
		VC_Jerseys.timer = Timer.Register(TurnTime, static () =>
		{
			Player.GetMyPlayer()?.SetAnimationClip(PlayerShowView.IdleClip);
			VC_Jerseys.currClicked = null;
		});
	}
}
