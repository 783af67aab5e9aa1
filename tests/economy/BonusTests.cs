/*
 * Follows two rewards from the server to the player's screen and back: a coin bonus for watching a
 * video, and a pack for logging in on three days. Each test prepares the player's data on the
 * server through RunRequest, claims the reward with taps, and then checks the state of both sides.
 */
using Engine;
using ZT4.Client;

namespace Tests;

public class BonusTests
{
	[Fact]
	public void Watching_a_video_activates_a_coin_bonus_for_the_next_win()
	{
		using var game = new GameUnderTest("bonus");
		game.Register("Ana");
		var world = game.Server.World;
		var session = world.Online.Values.Single();
		var bonus = session.Player.Bonus;
		// Sets the offer and sends it to the client in one request, because the button for the
		// bonus depends on that message.
		world.RunRequest("test", () =>
		{
			bonus.OfferedBonus = 1;
			session.Send(world.Bonuses.Next(session.Player));
		});
		game.Wait(1);
		Win_ActivitiesGiftBag.Open();
		game.SaveScreenshot("events");
		game.Tap("BonusButton");
		Assert.False(game.Shows("CloseButton"));
		game.SaveScreenshot("offer");
		game.Tap("AdsButton");
		game.Until(() => bonus.NextWinBonus == 1, "the bonus");
		game.SaveScreenshot("told");
		Assert.False(ViewManager.Instance.IsWindowOpen(WindowID.Win_CircleLoading));
		Assert.False(game.Shows("BonusButton"));

		ClickStatistics.Instance.ReportToServer();
		game.Wait(1);
		// Exactly one row is expected, so of all the taps above, only the one on the video button
		// is counted.
		Assert.Equal(["gift/film|1"], world.Store.Query("SELECT button, count FROM click", static r => $"{r.GetString(0)}|{r.GetInt64(1)}"));
		Nothing.In(game.Errors);
	}

	[Fact]
	public void Logging_in_on_three_days_earns_the_hat_trick_pack_once()
	{
		using var game = new GameUnderTest("hat-days");
		game.Register("Ana");
		var session = game.Server.World.Online.Values.Single();
		game.Server.World.RunRequest("test", () =>
		{
			(session.Player.Stadium, session.Player.StadiumShown) = (2, 2);
			(session.Player.Shop.HatPackLoginDays, session.Player.Shop.HatPackLastLoginDay) = (1, 0);
		});
		((ServerClock)Engine.Clock.Provider).Set(DateTimeOffset.FromUnixTimeSeconds(game.Server.World.NextMidnight - 60));
		// The clock now stands 60 seconds before the server's midnight. With one login day already
		// stored, this login makes the second, and the third begins during the wait of up to 90
		// seconds below.
		game.Restart();
		game.ToHub();
		Win_ActivitiesGiftBag.Open();
		game.Wait(1);
		game.Touch(GameUnderTest.CenterOf(Engine.ClickTargets.Visible().First(static n => n.Get<Text>()?.DisplayedText == "Hat-trick pack")));
		game.SaveScreenshot("second");
		Assert.False(game.Find("ClaimButton")!.Get<Button>()!.Interactable);
		game.Until(() => game.Find("ClaimButton")!.Get<Button>()!.Interactable, "the reward of the third day", 90);
		game.SaveScreenshot("third");
		game.Tap("ClaimButton");
		game.Tap("OKButton");
		game.Until(() => ViewManager.Instance.IsWindowOpen(WindowID.Win_OpenChestShow), "the chest");
		Assert.True(game.Server.World.Online.Values.Single().Player.Shop.HatPackTaken);
		Assert.Null(VC_HatDays.Record);
		Nothing.In(game.Errors);
	}
}
