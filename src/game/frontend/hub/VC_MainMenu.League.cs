namespace ZT4.Client;

// What the end of the league's week brought: place and rewards, the league he plays in now, his way there.
partial class VC_MainMenu
{
	bool resultTold;

	/// <summary>The league's page tells it where it was interrupted here, and then it is old news.</summary>
	bool LeagueIsNews => resultTold && Archive.GetNeedShowLeagueImage() == 1;

	void TryShowWeeklyLeagueRewardWindow()
	{
		if (!DataCenter.Instance.isRecieveLeagueSettled)
			return;
		DataCenter.Instance.isRecieveLeagueSettled = false;
		resultTold = true;
		OpenStep(WindowID.Win_WeekLeagueResultView1);
	}

	void TellNewLeague()
	{
		if (LeagueIsNews)
			OpenStep(WindowID.Win_WeekLeagueResultView2);
	}

	void TellWayToNewLeague()
	{
		if (LeagueIsNews)
			OpenStep(WindowID.Win_WeekLeagueResultView3);
	}
}
