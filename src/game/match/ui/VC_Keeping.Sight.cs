namespace ZT4.Client;

// Keeps the ball visible for the local player. If the keeper's back hides the ball, the keeper becomes transparent until they dive.
partial class VC_Keeping
{
	readonly BallVisibility ballVisibility = new() { HiddenBallOpacity = 0.5f, FadeTime = 0.12f };

	PlayerHeadMaskBallSetting? hair;

	// Adds a collider to the keeper's hair, which is used to detect whether the hair hides the ball from the player.
	void PlayerHairCollider()
	{
		hair = keeper.Node.GetOrAdd<PlayerHeadMaskBallSetting>();
		hair.SetHairBox();
	}

	void KeepBallVisible() => ballVisibility.Update(keeper, keeperCamera, keeper.haveOperateChance ? ball : null);
}
