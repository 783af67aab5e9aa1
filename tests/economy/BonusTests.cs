using Engine;
using ZT4.Client;

namespace Tests;

public class BonusTests
{
	[Fact]
	public void After_five_minutes_the_hub_offers_a_bonus_for_a_film_and_presses_of_keys_are_counted()
	{
		using var game = new GameUnderTest("bonus");
		game.Register("Ana");
		var world = game.Server.World;
		var session = world.Online.Values.Single();
		var bonus = session.Player.Bonus;
		world.Do("test", () =>
		{
			bonus.Next = 1;
			session.Send(world.Bonuses.Next(session.Player));
		});
		game.Wait(302);
		ViewManager.Instance.SwitchView(ViewID.MainView);
		game.Until(() => game.Shows("RandRewardText"), "the offer");
		Assert.False(game.Shows("CloseButton"));
		game.Picture("offer");
		game.Tap("AdsButton");
		game.Until(() => bonus.Riding == 1, "the bonus");
		game.Picture("told");
		Assert.False(ViewManager.Instance.IsWindowOpen(WindowID.Win_CircleLoading));

		// He is asked once, not at every return.
		ViewManager.Instance.SwitchView(ViewID.MainView);
		game.Wait(5);
		Assert.False(game.Shows("RandRewardText"));

		ClickStatistics.Instance.ReportToServer();
		game.Wait(1);
		Assert.Equal(["gift/film|1"], world.Store.Query("SELECT button, count FROM click", static r => $"{r.GetString(0)}|{r.GetInt64(1)}"));
		Assert.Empty(game.Errors);
	}
}
