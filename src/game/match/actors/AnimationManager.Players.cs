namespace ZT4.Client;

partial class AnimationManager
{
	/// <summary>Updates the animations of both players in each logic frame.</summary>
	public void OnFixedUpdate()
	{
		if (Player.GetMyPlayer() is not { } myPlayer || Player.GetOppPlayer() is not { } opponent)
			return;
		if (NeedUpdateMyAnimtion)
			myPlayer.UpdateAnimator(Time.DeltaTimeS * mySpeed);
		if (NeedUpdateOppAnimation)
			opponent.UpdateAnimator(Time.DeltaTimeS * oppSpeed);
	}
}
