using Engine;

namespace ZT4.Client;

/// <summary>A button that makes the player's character turn around and show the number on their back.</summary>
public sealed class CharacterFlipButton : Component
{
	protected override void OnCreated() => Get<Button>()?.SetClick(PlayAnimation);

	protected override void OnEnabled()
	{
		if (Get<Button>() is { } button)
			button.Enabled = true;
	}

	public void PlayAnimation() => PlayerShowView.Instance?.PlayTurnAround();
}
