namespace Engine;

/// <summary>Steps the animator beside it by each frame's game time, for cameras and things that no logic depends on.</summary>
public sealed class SelfAnimator : Component
{
	protected internal override void OnUpdate()
	{
		if (Get<Animator>() is { Enabled: true } animator)
			animator.Update(Clock.Delta);
	}
}
