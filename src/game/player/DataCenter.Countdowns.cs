using Engine;
using Zt4Proto;

namespace ZT4.Client;

// The times that screens count down. They may end a little below 0.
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
		leagueRemainTime = Less(leagueRemainTime);
		task1RemainTime = Less(task1RemainTime);
		task2RemainTime = Less(task2RemainTime);
		task3RemainTime = Less(task3RemainTime);
		clubRemainTime = Less(clubRemainTime);
		if (clubRemainTime <= 0 && !isSendMsg)
		{
			Game.Instance.SendExternalMsg(new ClubMatchSettledMsg());
			isSendMsg = true;
		}
		if (myClubDataMsg?.Club is { ChangeNameRemainTime: >= 1 } club)
			club.ChangeNameRemainTime--;
		changeNameRemainTime = Less(changeNameRemainTime);
	}

	static float Less(float seconds) => seconds > 0 ? seconds - checkInterVal : seconds;

	static double Less(double seconds) => seconds > 0 ? seconds - checkInterVal : seconds;
}
