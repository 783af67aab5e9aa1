using Engine;

namespace ZT4.Client;

// The times that screens count down.
partial class DataCenter
{
	const float checkInterVal = 1;

	float deltaTime;

	/// <summary>Once a rendered frame; acts once a second.</summary>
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
