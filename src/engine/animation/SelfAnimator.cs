namespace Engine;

/// <summary>
/// Updates the animator on the same node in every rendered frame. Use it for cameras and decoration that don't affect the game logic.
/// </summary>
public sealed class SelfAnimator : Component
{
	protected internal override void OnUpdate()
	{
		if (Get<Animator>() is { Enabled: true } animator)
			animator.Update(Clock.Delta);
	}
}
