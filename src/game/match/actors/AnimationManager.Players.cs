namespace ZT4.Client;

partial class AnimationManager
{
	/// <summary>Updates the animations of both players in each logic frame.</summary>
	public void OnFixedUpdate()
	{
		if (Player.GetMyPlayer() is not { } mine || Player.GetOppPlayer() is not { } opponent)
			return;
		if (NeedUpdateMyAnimtion)
			mine.UpdateAnimator(Time.DeltaTimeS * mySpeed);
		if (NeedUpdateOppAnimation)
			opponent.UpdateAnimator(Time.DeltaTimeS * oppSpeed);
	}
}
