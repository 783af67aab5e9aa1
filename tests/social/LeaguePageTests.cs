/*
 * Plays through the league pages with a newly registered player and compares the tables on screen
 * with the client's data. Points, settlements and bonuses are produced on the server, or passed
 * directly to the client, because waiting for a real league period would take too long. Each test
 * creates its own game and disposes of it at the end.
 */
using Engine;
using Zt4Proto;
using ZT4.Client;

namespace Tests;

public class LeaguePageTests
{
	[Fact]
	public void League_points_improve_the_players_place_in_the_league_table()
	{
		using var game = new GameUnderTest("league");
		game.Register("Lea");
		game.Tap("RankingButton");
		// A new player first sees the name of the league and has to confirm it before the table
		// appears.
		game.Until(() => game.CanTap("JoinConfirmButton"), "the name of the league");
		game.SaveScreenshot("welcome");
		game.Tap("JoinConfirmButton");
		game.Wait(2);
		game.SaveScreenshot("table");
		// The player in 12th place of the league table isn't promoted, but still gets a reward.
		Assert.Equal("600",
			World.All<VC_LeaguePlayerItem>().ElementAt(11).Node.FindChildRecursive("RewardContent")!.Children[0].GetBelow<Text>()!.DisplayedText);
		var place = DataCenter.Instance.Login.CurrentPlayerRank;
		// Single also makes sure that the player is listed exactly once. ShownPlace takes the last
		// character of the medal's name for the first three places and the number in the row for
		// the others.
		Assert.Equal($"{place}", ShownPlace(Rows<VC_LeaguePlayerItem>().Single(static r => r.Get<Text>("PlayerName")!.DisplayedText == "Lea")));
		game.Tap("GroupBtn");
		game.Wait(2);
		game.SaveScreenshot("ladder");
		game.Tap("BackBtn");
		game.Tap("BackButton");
		game.ToHub();

		var world = game.Server.World;
		world.RunRequest("test", () => world.Leagues.AddPoints(world.Online.Values.Single().Player, 300));
		// The points were added on the server without telling the client, so this empty message
		// requests the current group.
		Game.Instance.SendExternalMsg(new LeagueGroupMsg());
		game.Wait(0.5);
		// A smaller number is a better place, so moving from 12 to 5 passes and staying at 12
		// fails.
		Assert.True(DataCenter.Instance.Login.CurrentPlayerRank < place, $"from place {place} to {DataCenter.Instance.Login.CurrentPlayerRank}");
		game.Tap("RankingButton");
		game.SaveScreenshot("before", 0.4);
		game.SaveScreenshot("on-the-way", 0.8);
		game.SaveScreenshot("after", 3);
		// The rankings from the server still contain the player's old country.
		DataCenter.Instance.MyPlayerMsg!.BasicData.Nation = "FR";
		// The list of legends dates from the last login, so it doesn't contain the player's new points.
		DataCenter.Instance.Login.IntegralDataList.Add(new() { UserId = (int)DataCenter.Instance.MyId, Nickname = "Lea" });
		foreach (var tab in new[] { "Players", "Legends", "Clubs" })
		{
			var button = World.All<TabButton>().Single(t => t._titleText!.Value == tab);
			game.Touch(GameUnderTest.CenterOf(button.Node));
			game.SaveScreenshot(tab.ToLowerInvariant(), 2);
			var list = game.Find("List")!.Rect!;
			// The order of the components says nothing about their order on screen, so rows are
			// sorted by height from the top. Rows scrolled out of the list's rectangle are left
			// out.
			var places = Rows<RankingRow>().Where(r => list.Contains(r.Position)).OrderByDescending(static r => r.Position.Y)
				.Select(ShownPlace).ToList();
			Assert.NotEmpty(places);
			// With seven visible rows, the places must read 1 to 7 without gaps or repeats.
			Assert.Equal(Enumerable.Range(1, places.Count).Select(static n => $"{n}"), places);
			// The nation set locally above must win over the one in the server's ranking.
			if (tab == "Players")
				Assert.EndsWith("France",
					Rows<RankingRow>().First(static r => r.Get<Text>("PlayerName")!.DisplayedText == "Lea").Get<Image>("Nation")!.Sprite!.Name);
			if (tab != "Legends")
				continue;
			// The entry added above has no points, so 300 can only come from the player's current
			// data.
			Assert.Equal("300", game.Find("OwnRow")!.Get<Text>("InteGralNum")!.DisplayedText);
			var second = Rows<RankingRow>().Where(r => list.Contains(r.Position)).OrderByDescending(static r => r.Position.Y).ElementAt(1);
			game.Touch(GameUnderTest.CenterOf(second));
			game.Until(() => ViewManager.Instance.IsWindowOpen(WindowID.Win_ClubMemberInfo), "the card of the second player");
			game.Tap("CloseButton");
		}
		Nothing.In(game.Errors);

		// Skips rows that exist but are hidden, such as those of a page that isn't shown.
		static IEnumerable<Node> Rows<T>() where T : Component => World.All<T>().Select(static r => r.Node).Where(static r => r.ActiveInTree);

		// The first three places of a ranking have medals instead of numbers.
		static string ShownPlace(Node row) =>
			row.Get<Image>("RankImage") is { Node.ActiveInTree: true, Sprite: { } medal } ? medal.Name[^1..] : row.Get<Text>("Rank")!.DisplayedText;
	}

	/// <summary>The new league and its table arrive in separate messages, possibly with a delay between them.</summary>
	[Fact]
	public void The_league_page_shows_the_new_table_after_a_league_period()
	{
		using var game = new GameUnderTest("league-end");
		game.Register("Lea");
		game.Tap("RankingButton");
		game.Tap("JoinConfirmButton");
		game.Wait(2);

		// The settlement arrives first and the table 0.5 later, so for a moment the page knows the
		// new league but still has the old players.
		DispatchMessage(new LeagueSettledMsg { Group = new() { LeagueLv = 2, LastLeagueLv = 1, LastPlace = 3 } });
		LeagueSameOfGroupPlayerData me = new() { UserId = DataCenter.Instance.MyId, Place = 1 };
		// The new table has a single player, so a count of 1 below proves that the old rows are
		// gone.
		DispatchMessage(new LeagueGroupMsg { LeagueLv = 2, LastLeagueLv = 1, CurrentPlace = 1, Players = { me } });
		Assert.Equal((LeagueLevel.Of(2)!.Name, 1),
			(game.Find("LeagueNameText")!.Get<Text>()!.DisplayedText, World.All<VC_LeaguePlayerItem>().Count()));
		Nothing.In(game.Errors);

		// Sends through the player's session, so the message takes the normal way from server to
		// client. Single requires exactly one player online.
		void DispatchMessage(Google.Protobuf.IMessage message)
		{
			game.Server.World.RunRequest("test", () => game.Server.World.Online.Values.Single().Send(message));
			game.Wait(0.5);
		}
	}

	[Fact]
	public void Watching_a_video_doubles_the_league_bonus()
	{
		using var game = new GameUnderTest("league-bonus");
		game.Register("Lea");
		var world = game.Server.World;
		var session = world.Online.Values.Single();
		// The first round collects the plain bonus of 288 coins, the second one the doubled bonus
		// of 576.
		foreach (var (button, factor) in new[] { ("GetRewardButton", 1u), ("WatchVedioButton", 2u) })
		{
			var coins = DataCenter.Instance.MyPlayerMsg!.BasicData.CoinCount;
			world.RunRequest("test", () =>
			{
				// Moves the last payout back by 9 * 3600 = 32400 seconds, or nine hours. The
				// message gives the client the same time, so both sides calculate the same bonus.
				session.Player.League.BonusTakenAt = world.Now - 9 * 3600;
				session.Send(new LeagueCoinAward { LastSettleTime = world.Now - 9 * 3600, NextSettleRemainTime = 28800 });
			});
			game.Wait(0.5);
			ViewManager.Instance.OpenWindow(WindowID.Win_LeagueReward);
			game.ContinueUntil(() => game.CanTap(button), "the league bonus");
			game.SaveScreenshot("full");
			game.Tap(button);
			game.TakeGifts();
			Assert.Equal(coins + factor * 288, DataCenter.Instance.MyPlayerMsg!.BasicData.CoinCount);
			// Halving in whole numbers accepts 0 or 1, since a coin may already have accumulated
			// again after the payout.
			Assert.Equal(0, LeagueBonus.Coins / 2);
			game.Wait(2);
		}

		// Reuses the players of the current group and adds only the last place that the result
		// window needs.
		DataCenter.Instance.ReciveMessage(
			new LeagueGroupMsg { LeagueLv = 1, LastLeagueLv = 1, LastPlace = 2, Players = { DataCenter.Instance.Login.leagueGroupDataList } });
		ViewManager.Instance.OpenWindow(WindowID.Win_WeekLeagueResultView1);
		game.SaveScreenshot("result");
		game.Tap("EnsureBtn");
		ViewManager.Instance.OpenWindow(WindowID.Win_LeagueInstruction);
		game.SaveScreenshot("rules");
		Nothing.In(game.Errors);
	}
}
