using Engine;

namespace ZT4.Client;

/// <summary>Keeps the keeper's hair from hiding the ball while the user keeps goal, and lets the ball bounce off it.</summary>
public sealed class PlayerHeadMaskBallSetting : Component
{
	public void SetHairBox()
	{
	}

	public void ResetKeeperHair()
	{
	}
}
