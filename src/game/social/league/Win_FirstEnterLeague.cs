using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Names the player's league, at his first visit ("guide") and after each settlement ("settled").</summary>
public sealed class Win_FirstEnterLeague : UIWindowBase
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		var (now, last) = (DataCenter.Instance.playerLeagueLevel, DataCenter.Instance.lastLeagueLv);
		var first = paras.GetText(0) == "guide";
		this.SetText("ResultText", TextManager.Instance[first ? "TXT_League_Welcome" : now > last ? "TXT_00306" : now == last ? "TXT_00307" : "TXT_00308"]);
		this.SetText("AimText", TextManager.Instance["TXT_00310"], show: first);
		if (LeagueLevel.Of(now) is { } league)
		{
			this.SetText("LeagueLevelText", first ? league.Name : $"{(string)TextManager.Instance["TXT_00309"]} {league.Name}");
			GiftHelper.Show(Node, "LeagueImg", league.Icon);
		}
		this.SetButton("JoinConfirmButton", null, () => Confirm(paras.GetText(0)));
	}

	void Confirm(string mode)
	{
		CloseWindow();
		if (mode == "guide")
		{
			Archive.SetLeagueIsGuideStep(2);
			MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgGuidEnterRanking));
		}
		else
			Archive.SetNeedShowLeagueImage(2);
	}
}
