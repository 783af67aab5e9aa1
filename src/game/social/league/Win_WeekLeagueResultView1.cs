using System.Globalization;
using Engine;

namespace ZT4.Client;

/// <summary>
/// Shows the result of a league period: the player's place, their next league and their reward, which they can collect here. The parameter
/// is a callback that runs when the window closes.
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
		// If the game closes before the player has seen this window, the league page shows the result later.
		Archive.SetNeedShowLeagueImage(1);
		ShowLeague(League.currentLeagueLv.CompareTo(League.lastLeagueLv));
		this.SetText("RankValue", League.lastRank.ToString(CultureInfo.InvariantCulture));
		foreach (var reward in League.GetRewardId(League.lastLeagueLv, League.lastRank))
			Assets.Spawn(Cell, Node.FindChildRecursive("Rewards"))?.Get<CommodityItem>()?.SetCartasGiftInfo((int)reward.Id, reward.Count, reward.IdStr);
		OnStateChanged();
	}

	/// <summary>The reward is in a mailbox message, which may arrive after this window has opened.</summary>
	public override void OnStateChanged() => SetPrize(EmailManager.Instance.LeagueRewardMail);

	/// <summary>Shows whether the player was promoted or relegated, and their next league.</summary>
	/// <param name="change">A positive number after a promotion, a negative number after a relegation</param>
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
		// If the player has moved to another league, the next window shows this with an animation.
		Archive.SetNeedShowLeagueImage(League.currentLeagueLv == League.lastLeagueLv ? 0 : 2);
		next?.Invoke();
	}
}
