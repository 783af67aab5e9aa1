using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The view with the league table and the rankings of players and clubs.</summary>
public sealed class VC_Ranking : ViewComponetBase
{
	enum Page { None = -1, League, Players, Clubs, Legends, Streak }

	const int TabWidth = 240;

	readonly List<Page> pages = [];
	Page page = Page.None;
	uint playerRanking = Rankings.League;
	TabPageController tabs = null!;

	static DataCenter Data => DataCenter.Instance;

	RankingBoard Board => Node.GetBelow<RankingBoard>()!;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		Data.Login.HideArrow();
		Rankings.Instance.Clear();
		Data.Login.ClearDetails();
		tabs = TabPageController.Init(Node);
		tabs.SetCaption(TextManager.Instance[Texts.League]);
		tabs.GetHelpButton()?.SetClick(static () => ViewManager.Instance.OpenWindow(WindowID.Win_LeagueInstruction));
		AddTab(Page.League, "UI/Leaderboard/tab_block_League", Texts.LeagueRankingTab, timed: true);
		AddTab(Page.Players, "UI/Leaderboard/tab_block_star", Texts.PlayerRankingTab);
		AddTab(Page.Clubs, "UI/Leaderboard/tab_block_Club", Texts.ClubRankingTab);
		AddTab(Page.Legends, "UI/Leaderboard/tab_block_Legend", Texts.LegendRankingTab);
		if (ActivityManager.Instance.enableWinningStreak)
			AddTab(Page.Streak, "UI/Tab/tab_block_Streak", Texts.WinningStreak);
		BindRankingButton("LvRankButton", Rankings.League);
		BindRankingButton("GlobalRankButton", Rankings.All);
		tabs.TaptabButton(0);
	}

	void AddTab(Page target, string icon, string caption, bool timed = false)
	{
		pages.Add(target);
		var tab = tabs.AddTabButton(icon, TextManager.Instance[caption], () => Choose(target), timed);
		tab.Node.Rect!.Width = TabWidth;
	}

	void BindRankingButton(string button, uint ranking) => Node.Get<Button>(button)?.SetClick(() =>
	{
		playerRanking = ranking;
		Choose(Page.Players);
	});

	void Choose(Page target)
	{
		if (target == Page.Clubs && Data.UnlockedMaxStaNum < ClubHelper.RequiredStadium)
		{
			ClubHelper.ShowUnlockHint(closeOther: true);
			tabs.OnTabChanged(pages.IndexOf(page));
			return;
		}
		page = target;
		if (tabs.GetHelpButton() is { } help)
			help.Node.Active = page == Page.League;
		Node.FindChildRecursive("VC_League")!.Active = page == Page.League;
		Board.Node.Active = page != Page.League;
		if (page == Page.League)
			return;
		Node.FindChildRecursive("Kinds")!.Active = page == Page.Players;
		Show();
	}

	void Show()
	{
		var rankings = Rankings.Instance;
		if (rankings.IsOutdated)
			rankings.Clear();
		var score = page switch { Page.Streak => Texts.WinningStreak, Page.Legends => "TXT_League_Titlte_MVP", _ => Texts.Points };
		Board.Node.ReplaceText("ScoreTitle",
			TextManager.Instance[score] + (page is Page.Players or Page.Streak ? $"  {FormatWeek()}" : ""));
		Board.Node.ReplaceText("NameTitle", TextManager.Instance[page == Page.Clubs ? Texts.ClubColumn : Texts.PlayerColumn]);
		Board.Node.ReplaceText("ClubTitle", TextManager.Instance[page == Page.Clubs ? Texts.ClubMembers : Texts.ClubColumn]);
		switch (page)
		{
			case Page.Players:
				ShowKinds();
				var league = playerRanking == Rankings.League ? (uint)Data.Login.playerLeagueLevel : 0;
				if (rankings.Board(playerRanking) is not { } board)
					Request(new LeaderBoardMsg { NewMethod = true, Type = playerRanking, LeagueLv = league });
				else if (Rankings.SortByPoints(board) is var (sorted, own))
					Board.Fill(sorted, own, (int)(board.MyLeaderboardInfo?.Rank ?? 0));
				break;
			case Page.Clubs:
				if (rankings.Clubs is not { } clubs)
					Request(new ClubLeaderBoardMsg());
				else
					Board.Fill([.. clubs.AllClubsRanks.Select(RankingEntry.Of)],
						clubs.MyClubLeaderboardInfo is { ClubId: > 0 } club ? RankingEntry.Of(club) : null, clubs.MyRank);
				break;
			case Page.Legends:
				var me = CreateOwnEntry(Data.Login.myDetailedInfo);
				if (me == null)
					Game.Instance.SendExternalMsg(new MyDetailedInfo { UserId = Data.MyId });
				// Update the local player's trophies in the ranking, because the server only sends the trophy ranking at login.
				var entries = Data.Login.IntegralDataList.Select(RankingEntry.Of).Select(l => l.Id == me?.Id ? me : l);
				var legends = entries.OrderByDescending(static l => l.Score).ToList();
				Board.Fill(legends, me, 0);
				if (me != null)
					ReportLegendRank(legends.FindIndex(static l => l.Id == Data.MyId), me.Score);
				break;
			case Page.Streak:
				if (rankings.Board(Rankings.Streak) is not { } streaks)
					Request(new LeaderBoardMsg { NewMethod = true, Type = Rankings.Streak, Region = Data.MyPlayerMsg?.BasicData?.Province ?? "" });
				else
				{
					var ownCell = streaks.MyLeaderboardInfo ?? streaks.LeaderboardInfo.FirstOrDefault(static c => c.UserId == Data.MyId);
					Board.Fill([.. streaks.LeaderboardInfo.Select(static c => RankingEntry.Of(c))],
						ownCell == null ? null : RankingEntry.Of(ownCell), (int)(ownCell?.Rank ?? 0));
				}
				break;
		}
	}

	/// <summary>Returns the dates of the current week as text.</summary>
	static string FormatWeek()
	{
		var monday = Rankings.StartOfWeek;
		return string.Create(CultureInfo.InvariantCulture, $"{monday:M'/'d} – {monday.AddDays(7):M'/'d}");
	}

	/// <summary>Reports the player's place in the trophy ranking to analytics when it changes.</summary>
	static void ReportLegendRank(int index, long trophies)
	{
		const string ReportedKey = "legendRank";
		var place = index < 0 ? -1 : index + 1;
		if (SavedSettings.GetInt(ReportedKey) == place)
			return;
		SavedSettings.Set(ReportedKey, place);
		SdkLogManager.LogRankLegendEvent(place, (int)trophies);
	}

	static RankingEntry? CreateOwnEntry(MyDetailedInfo? me) =>
		me == null ? null : new(Data.MyId, me.Nickname, me.Nation, me.HistoryIntegral, Club: Data.Login.myClubDataMsg?.Club);

	void ShowKinds()
	{
		var league = Data.Login.GetLeagueName(Data.Login.playerLeagueLevel);
		Label("LvRankButton", Rankings.League, TextManager.Instance.Fill(Texts.RankingOfLeague, league));
		Label("GlobalRankButton", Rankings.All, TextManager.Instance[Texts.AllPlayersRanking]);

		void Label(string name, uint ranking, string text)
		{
			if (Node.Get<Button>(name) is not { } button)
				return;
			button.Get<Image>()!.Sprite =
				ResourceManager.Instance.Load<Sprite>(ranking == playerRanking ? "UI/kit/tile-on" : "UI/kit/tile");
			button.Label!.Value = text;
			button.Label.Colour = ranking == playerRanking ? Styles.Colour("night") : Styles.Colour("white");
		}
	}

	void Request(IMessage request)
	{
		Board.Fill([], null, 0);
		ViewManager.Instance.OpenCircleLoadingWindow();
		Game.Instance.SendExternalMsg(request);
	}

	public override void ReciveMessage(IMessage message)
	{
		switch (message)
		{
			case LeaderBoardMsg or ClubLeaderBoardMsg:
				Rankings.Instance.Store(message);
				ViewManager.Instance.CloseCircleLoadingWindow();
				if (page != Page.League)
					Show();
				break;
			case MyDetailedInfo when page == Page.Legends:
				Show();
				break;
			case PlayerDetailedInfoMsg player when !ViewManager.Instance.IsWindowOpen(WindowID.Win_ClubMemberInfo):
				Win_ClubMemberInfo.Open(player, true);
				break;
		}
	}

	/// <summary>Updates the ranking if it's outdated, for example because a new week has begun.</summary>
	public override void OnStateChanged()
	{
		if (page != Page.League && Rankings.Instance.IsOutdated)
			Show();
	}

	public override void OnClose()
	{
		base.OnClose();
		HeadSculpture.Instance?.CheckUnloadTexture();
	}
}
