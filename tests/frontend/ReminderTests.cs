/*
 * Checks that the notification for the league bonus appears only while the game is unfocused, and
 * only once per bonus.
 */
using Engine;
using ZT4.Client;
using Zt4Proto;

namespace Tests;

public class ReminderTests
{
	[Fact]
	public void A_desktop_notification_appears_once_when_the_league_bonus_can_be_collected()
	{
		using var game = new GameUnderTest("reminders");
		game.Register("Rea");
		Archive.SetLeagueReward();
		var world = game.Server.World;
		// Ten seconds remain: after waits of 2 + 5 = 7 there's no notice yet, and after 8 more,
		// 15, there is.
		var bonus = new LeagueCoinAward { LastSettleTime = world.Now - 8 * 3600 + 10, NextSettleRemainTime = 10 };
		world.RunRequest("test", () => world.Online.Values.Single().Send(bonus));
		game.Wait(2);

		World.Focus(false);
		game.Wait(5);
		Assert.Equal("", Device.Shell.Notice);
		game.Wait(8);
		Assert.Equal("Your league bonus is ready.", Device.Shell.Notice);

		World.Focus(true);
		Assert.Equal("", Device.Shell.Notice);
		World.Focus(false);
		game.Wait(3);
		Assert.Equal("", Device.Shell.Notice);
	}
}
