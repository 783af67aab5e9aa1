using Engine;

namespace ZT4.Client;

// Updates the countdowns that screens show.
partial class DataCenter
{
	const float checkInterVal = 1;

	float deltaTime;

	/// <summary>Updates the player's countdowns once a second.</summary>
	public void OnRenderUpdate()
	{
		deltaTime += Clock.Delta;
		if (deltaTime < checkInterVal)
			return;

		deltaTime = 0;
		if (MyPlayerMsg?.BasicData is { EnergyRemainTime: > 0 } me)
			me.EnergyRemainTime--;
		Login.CountDown();
	}
}
