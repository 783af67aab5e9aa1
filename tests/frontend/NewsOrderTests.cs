/*
 * Makes every entry of the news dictionary due in a shuffled order, then opens the hub from
 * different views and counts the windows that appear. A handler of the Drawing event records the
 * windows while the test goes through six rounds of closing news, pressing Play and coming back.
 * In the end, the recorded ids must match the keys of the dictionary exactly.
 */
using Server;
using Zt4Proto;
using ZT4.Client;

namespace Tests;

/// <summary>Lets the player return to the hub while many pieces of news and a friend's invitation are waiting there.</summary>
public class NewsOrderTests
{
	const uint WoodenChest = 30101;

	/// <summary>How to send each piece of news, by the id of the window that shows it.</summary>
	static readonly Dictionary<string, Action<Server.World, Session>> news = new()
	{
		[WindowID.Win_StadiumUpdate] = static (world, me) =>
		{
			// Raises the fans from 950 to 1600, which unlocks stadium 3, the one that matchmaking
			// must use later.
			me.Player.Fans = 1600;
			world.FanUnlocks.Update(me);
		},
		[Win_StreakLost.Id] = static (world, me) =>
		{
			(me.Player.Streak.Count, me.Player.Streak.IsBroken) = (4, true);
			me.Send(world.Streaks.Record(me.Player));
		},
		[WindowID.Win_WeekLeagueResultView1] = static (_, me) =>
			me.Send(new LeagueSettledMsg { Group = new() { LeagueLv = 3, LastLeagueLv = 2, LastPlace = 2 } }),
		[WindowID.Win_ClubResultView] = static (_, me) => me.Send(new ClubMatchSettledMsg { LastPlace = 2, LastClubFans = 300 }),
		[WindowID.Win_DailyLogin] = static (world, me) =>
		{
			world.DailyCounters(me.Player).Clear();
			me.Send(new ShowLoginReward());
		},
		[WindowID.Win_Tip] = static (_, me) => me.Send(new RefreshExpiredNumberMsg()),
		[WindowID.Win_OpenChestShow] = static (world, me) => world.Gifts.GiveAndShow(me, [new(WoodenChest, 1)], "test"),
	};

	[Theory]
	[InlineData(ViewID.ResultView)]
	[InlineData(ViewID.PveBackView)]
	[InlineData(ViewID.NewStoreView)]
	[InlineData(ViewID.GameSelectView)]
	[InlineData(ViewID.DisconnectView)]
	public void All_news_appears_once_and_the_next_match_takes_place_in_the_new_stadium(string startView)
	{
		using GameUnderTest game = new("news-order");
		game.RegisterWith(static player => (player.Stadium, player.StadiumShown, player.Fans) = (2, 2, 950));
		Archive.SetShowTask(1);
		// Leaves the hub before the news is sent. For PveBackView, the test waits in
		// GameSelectView and opens the actual start view afterwards; for DisconnectView, it stays
		// in the hub until the connection is cut.
		if (startView == ViewID.ResultView)
			game.PlayUntil(game.MatchIsOver, "the end of the match");
		else if (startView != ViewID.DisconnectView)
			ViewManager.Instance.SwitchView(startView == ViewID.PveBackView ? ViewID.GameSelectView : startView);
		string[] shuffledNews = [.. news.Keys];
		// The seed depends only on the length of the view's id, so a failing order can be
		// repeated.
		new Random(startView.Length).Shuffle(shuffledNews);
		foreach (var item in shuffledNews)
			game.OnServer(news[item]);
		game.Wait(0.3);

		HashSet<UIWindowBase> windows = [];
		List<string> shownNews = [];
		// Attached before the hub opens, so that no window is missed. A window drawn in many
		// frames is recorded once, but a second window object with the same id adds another entry
		// and makes the final comparison fail.
		game.Drawing += () =>
		{
			if (ViewManager.Instance.GetTopWindow() is { } window && news.ContainsKey(window.WindowId) && windows.Add(window))
				shownNews.Add(window.WindowId);
		};
		if (startView == ViewID.DisconnectView)
		{
			game.Network.Disconnect();
			game.Until(() => ViewManager.Instance.CurrentViewID == startView, "the end of the connection");
		}
		else
			ViewManager.Instance.SwitchView(startView == ViewID.PveBackView ? startView : ViewID.MainView);

		// After a disconnect, the hub alone isn't enough: OnServer needs the new session.
		game.Until(() => ViewManager.Instance.CurrentViewID == ViewID.MainView && game.ServerSession != null, "the hub");
		game.OnServer(static (_, me) => me.Send(new ChallengeMsg { Room = "Ben" }));
		game.Until(static () => FriendToast.IsOpen, "the friend's invitation", 2);

		for (var match = 0; match < 6; match++)
		{
			CloseNewsWindows(game);
			game.Tap("MatchButton");
			game.ContinueUntil(static () => ViewManager.Instance.CurrentViewID == ViewID.MatchView, "matchmaking");
			Assert.Equal(3, DataCenter.Instance.enterStadiumId);
			// Makes the following visit to the hub count as one after a match, which allows
			// further news to appear.
			DataCenter.Instance.ReciveMessage(new StartGameMsg());
			ViewManager.Instance.SwitchView(ViewID.MainView);
		}
		Assert.Equal(news.Keys.Order(), shownNews.Order());
		Nothing.In(game.UnexpectedErrors);
	}

	/// <summary>Closes all windows and declines the invitation, until nothing has appeared for a while.</summary>
	static void CloseNewsWindows(GameUnderTest game)
	{
		// Six quiet seconds end the loop at the start. After a window was closed, the counter goes
		// from 0 to 1 before the next wait, so five more are enough. A moment in which Play can't
		// be tapped counts as activity too.
		for (var idleSeconds = 0; idleSeconds < 6; idleSeconds++)
		{
			game.Wait(1);
			if (FriendToast.IsOpen && game.CanTap("LaterButton"))
				game.Tap("LaterButton");
			else if (ViewManager.Instance.windowsCount > 0)
				game.TapContinueButton();
			else if (game.CanTap("MatchButton"))
				continue;
			idleSeconds = 0;
		}
	}
}
