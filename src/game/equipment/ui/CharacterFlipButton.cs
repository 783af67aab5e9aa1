using Engine;

namespace ZT4.Client;

/// <summary>Lets the player turn round once, to be seen from all sides.</summary>
public sealed class CharacterFlipButton : Component
{
	protected override void OnCreated() => Get<Button>()?.SetClick(PlayAnimation);

	protected override void OnEnabled()
	{
		if (Get<Button>() is { } button)
			button.Enabled = true;
	}

	public void PlayAnimation() => PlayerShowView.Instance?.TurnRound();
}
