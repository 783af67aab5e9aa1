namespace Engine;

/// <summary>
/// Updates the animator on the same node in every rendered frame. Only use this component for animations that don't affect the game logic,
/// such as those of cameras.
/// </summary>
public sealed class SelfAnimator : Component
{
	protected internal override void OnUpdate()
	{
		if (Get<Animator>() is { Enabled: true } animator)
			animator.Update(Clock.Delta);
	}
}
