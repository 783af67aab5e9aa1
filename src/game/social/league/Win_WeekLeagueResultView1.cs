using System.Globalization;
using Engine;

namespace ZT4.Client;

/// <summary>Shows the player's place at the end of a league season, and their reward.</summary>
public sealed class Win_WeekLeagueResultView1 : PrizeWindow
{
	const string CellTemplate = "UIPrefab/CommodityItem";

	Action? onClosed;

	static Login Login => DataCenter.Instance.Login;

	public static void Open(Action onClosed) => ViewManager.Instance.OpenWindow(WindowID.Win_WeekLeagueResultView1, [onClosed]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		onClosed = paras.Get<Action>(0);
		// If the game closes before the player has seen their league result, the league page shows it later.
		Archive.SetNeedShowLeagueImage(1);
		ShowLeague(Login.currentLeagueLv.CompareTo(Login.lastLeagueLv));
		this.SetText("RankValue", Login.lastRank.ToString(CultureInfo.InvariantCulture));
		foreach (var reward in Login.GetRewardId(Login.lastLeagueLv, Login.lastRank))
			Assets.Spawn(CellTemplate, Node.FindChildRecursive("Rewards"))?.Get<CommodityItem>()
				?.SetCartasGiftInfo((int)reward.Id, reward.Count, reward.IdStr);
		OnStateChanged();
	}

	/// <summary>
	/// Lets the player collect their league reward as soon as it arrives in their mailbox. This may happen after the window has opened.
	/// </summary>
	public override void OnStateChanged() => SetPrize(EmailManager.Instance.LeagueRewardMail);

	/// <summary>Shows whether the player was promoted or relegated, and their next league.</summary>
	/// <param name="change">Positive after a promotion, negative after a relegation, 0 if the player stays in their league</param>
	void ShowLeague(int change)
	{
		this.SetShown("ShineImage", change > 0);
		var result = Node.Get<Text>("ResultText")!;
		result.Value = TextManager.Instance[change > 0 ? Texts.Promoted : change == 0 ? Texts.StayInLeague : Texts.Relegated];
		if (change <= 0)
			result.Finish = TextFinish.Silver;
		if (LeagueLevel.Of(Login.currentLeagueLv) is not { } league)
			return;
		this.SetText("LeagueLevelText", league.Name);
		this.SetText("CoinText", $"+{league.CoinsAnHour}/{(string)TextManager.Instance[Texts.PerHour]}");
		GiftHelper.Show(Node, "LeagueImage", league.Icon);
	}

	public override void OnClose()
	{
		base.OnClose();
		if (!IsConfirmed)
			Login.KeepLeagueResult();
		// If the player has changed leagues, the window with all leagues shows this with an animation.
		Archive.SetNeedShowLeagueImage(Login.currentLeagueLv == Login.lastLeagueLv ? 0 : 2);
		onClosed?.Invoke();
	}
}
