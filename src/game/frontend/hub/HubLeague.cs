using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The league button of the hub, which shows the player's place in their league.</summary>
public sealed class HubLeague : HubPart
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		Get<Button>()?.SetClick(OnRankingButtonClick);
		this.SetShown("RankFirstTipImage", Archive.GetFirstOpenRank());
		this.SetShown("RankTipImage", DataCenter.Instance.Login.LeagueRewardMax());
		InitArrow();
	}

	public override void ReciveMessage(IMessage message)
	{
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgShowLwagueArrow: ShowArrow(((ClientInnerMsg)message).Get<int>("IsUp")); break;
			case OPCODE_GAME.OpGetLeagueReward: this.SetShown("RankTipImage", false); break;
			case OPCODE_GAME.MsgReturnMain: UpdateLeagueRank(); break;
		}
	}

	static void OnRankingButtonClick()
	{
		Archive.SetFirstOpenRank();
		if (Archive.GetLeagueGuideStep() == 0)
			Archive.SetLeagueIsGuideStep(1);
		ViewManager.Instance.SwitchView(ViewID.RankingView1);
	}

	void UpdateLeagueRank()
	{
		var (place, players) = (DataCenter.Instance.Login.CurrentPlayerRank, DataCenter.Instance.Login.leagueGroupDataList.Count);
		this.ReplaceText("LeagueRankText", place == 0 ? "" : TextManager.Instance.Fill(Texts.PlaceInGroup, place, players));
	}

	// Shows an arrow if the player has moved up or down in their league group. On Mondays, the groups are new, so the arrow is hidden. Only
	// players in the lowest league still see it.
	void InitArrow()
	{
		var data = DataCenter.Instance;
		var canCompareRanks = Clock.Utc.DayOfWeek != DayOfWeek.Monday || data.Login.currentLeagueLv == 1;
		ShowArrow(!canCompareRanks ? 0 : data.Login.showUpArrow ? 1 : data.Login.showDownArrow ? 2 : 0);
	}

	/// <param name="direction">1 if the player has moved up in the league, 2 if they have moved down, 0 to hide the arrow</param>
	void ShowArrow(int direction)
	{
		var isArrowShown = direction is 1 or 2;
		this.SetShown("RankingArrow", isArrowShown);
		if (isArrowShown)
			this.SetSprite("RankingArrow", direction == 1 ? "UI/Main/icon_arrowup" : "UI/Main/icon_arrowdown");
		UpdateLeagueRank();
	}
}
