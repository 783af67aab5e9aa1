using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Shows which league the player is in. Opens when they first visit the league page, or if the game closed before they had seen the result
/// of a season.
/// </summary>
public sealed class Win_FirstEnterLeague : UIWindowBase
{
	bool isFirstVisit;

	public static void Open(bool isFirstVisit) => ViewManager.Instance.OpenWindow(WindowID.Win_FirstEnterLeague, [isFirstVisit]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		var (now, last) = (DataCenter.Instance.Login.playerLeagueLevel, DataCenter.Instance.Login.lastLeagueLv);
		isFirstVisit = paras.Get<bool>(0);
		var result = isFirstVisit ? "TXT_League_Welcome" : now > last ? Texts.Promoted : now == last ? Texts.StayInLeague : Texts.Relegated;
		this.SetText("ResultText", TextManager.Instance[result]);
		this.SetText("AimText", TextManager.Instance[Texts.HowLeagueMoves], show: isFirstVisit);
		if (LeagueLevel.Of(now) is { } league)
		{
			this.SetText("LeagueLevelText", league.Name);
			GiftHelper.Show(Node, "LeagueImg", league.Icon);
		}
		this.SetButton("JoinConfirmButton", null, Confirm);
	}

	public override void OnBackKey() => Confirm();

	void Confirm()
	{
		CloseWindow();
		if (isFirstVisit)
		{
			Archive.SetLeagueIsGuideStep(2);
			MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgGuidEnterRanking));
		}
		else
			Archive.SetNeedShowLeagueImage(2);
	}
}
