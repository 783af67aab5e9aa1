using ZT4.Client;
using Zt4Proto;

namespace Tests;

public class NewsTests
{
	static string Windows => string.Join(' ', new[] { WindowID.Win_WeekLeagueResultView1, WindowID.Win_WeekLeagueResultView2, WindowID.Win_WeekLeagueResultView3, WindowID.Win_LeagueReward, WindowID.Win_RecieveGifts, WindowID.Win_DailyLogin }
		.Where(ViewManager.Instance.IsWindowOpen).Select(static id => id[(id.IndexOf('/') + 1)..]));

	[Fact]
	public void Each_piece_of_news_waits_for_the_last_one_and_none_follows_into_a_match()
	{
		using var game = new GameUnderTest("news");
		game.Register("Nia");
		var (world, data) = (game.Server.World, DataCenter.Instance);
		var session = world.Online.Values.Single();
		world.Do("test", () =>
		{
			(session.Player.Stadium, session.Player.StadiumShown) = (2, 2);
			session.Player.League.LastLevel = 2;
			session.Player.League.BonusAt = world.Now - 9 * 3600;
			session.Send(new LeagueCoinAward { LastSettleTime = world.Now - 9 * 3600, NextSettleRemainTime = 28800 });
		});
		Game.Instance.SendExternalMsg(new LoadStadiumsMsg());
		game.Wait(1);
		Archive.SetLeagueReward();
		data.LeagueBonusOffered = false;
		ViewManager.Instance.SwitchView(ViewID.MainView);
		data.ReciveMessage(new ShowLoginReward());
		data.ReciveMessage(new LeagueSettledMsg { Group = new() { LeagueLv = 1, LastLeagueLv = 2, LastPlace = 2 } });

		game.Until(() => game.CanTap("EnsureBtn"), "the league's result");
		game.Wait(3);
		Assert.Equal("Win_WeekLeagueResultView1", Windows);
		game.Tap("EnsureBtn");
		game.Until(() => game.CanTap("ConfirmButton"), "the league he plays in now");
		Assert.Equal("Win_WeekLeagueResultView2", Windows);
		game.Wait(0.6);
		game.Tap("ConfirmButton");
		game.Until(() => game.Shows("Win_WeekLeagueResultView3(Clone)"), "his way there");

		game.Until(() => game.CanTap("GetRewardButton"), "the league's bonus");
		Assert.Equal("Win_LeagueReward", Windows);
		Assert.Equal(0, Archive.GetNeedShowLeagueImage());
		game.Tap("GetRewardButton");
		game.TakeGifts();

		game.Until(() => game.Shows("Win_DailyLogin(Clone)"), "the daily login");
		EquipManager.Instance.numberExpired = true;
		ViewManager.Instance.SwitchView(ViewID.MatchView);
		game.Wait(1);
		Assert.Equal(0, ViewManager.Instance.windowsCount);
		Assert.True(EquipManager.Instance.numberExpired, "It counts as told");
	}
}
