using System.Globalization;
using Engine;

namespace ZT4.Client;

/// <summary>
/// All that the end of a league's period brings, told once: the place, the league in which the player goes on, and the reward,
/// which the golden key takes out of its letter. May take what comes after it.
/// </summary>
public sealed class Win_WeekLeagueResultView1 : PrizeWindow
{
	const string Cell = "UIPrefab/CommodityItem";

	Action? next;

	static Login League => DataCenter.Instance.Login;

	public static void Open(Action closed) => ViewManager.Instance.OpenWindow(WindowID.Win_WeekLeagueResultView1, [closed]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		next = paras.Get<Action>(0);
		// Who is interrupted here hears it on the league's page.
		Archive.SetNeedShowLeagueImage(1);
		ShowLeague(League.currentLeagueLv.CompareTo(League.lastLeagueLv));
		this.SetText("RankValue", League.lastRank.ToString(CultureInfo.InvariantCulture));
		foreach (var reward in League.GetRewardId(League.lastLeagueLv, League.lastRank))
			Assets.Spawn(Cell, Node.FindChildRecursive("Rewards"))?.Get<CommodityItem>()?.SetCartasGiftInfo((int)reward.Id, reward.Count, reward.IdStr);
		OnStateChanged();
	}

	/// <summary>The letter may come behind the news.</summary>
	public override void OnStateChanged() => SetPrize(EmailManager.Instance.LeagueLetter);

	/// <param name="change">above 0 for a higher league, below for a lower one</param>
	void ShowLeague(int change)
	{
		this.SetShown("ShineImage", change > 0);
		var result = Node.Get<Text>("ResultText")!;
		result.Value = TextManager.Instance[change > 0 ? Texts.Promoted : change == 0 ? Texts.StayInLeague : Texts.Relegated];
		if (change <= 0)
			result.Finish = TextFinish.Silver;
		if (LeagueLevel.Of(League.currentLeagueLv) is not { } league)
			return;
		this.SetText("LeagueLevelText", league.Name);
		this.SetText("CoinText", $"+{league.CoinsAnHour}/{(string)TextManager.Instance[Texts.PerHour]}");
		GiftHelper.Show(Node, "LeagueImage", league.Icon);
	}

	public override void OnClose()
	{
		base.OnClose();
		// Who has moved still sees his way when he looks at the ladder.
		Archive.SetNeedShowLeagueImage(League.currentLeagueLv == League.lastLeagueLv ? 0 : 2);
		next?.Invoke();
	}
}
