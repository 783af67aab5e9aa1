/*
 * Tests how players get energy back: by waiting, with diamonds or by watching a video. The tests
 * set balances, counters and times on the server and push them to the client, since changing the
 * player's data alone sends nothing. They then use the energy window and compare the numbers that
 * the client holds. Two of them also move the ServerClock to skip hours or to get close to
 * midnight.
 */
using ZT4.Client;

namespace Tests;

public class EnergyTests
{
	/// <summary>While a computer sleeps, the monotonic clock continues on some systems and stops on others.</summary>
	[Theory]
	[InlineData(true)]
	[InlineData(false)]
	public void Energy_regenerates_while_the_computer_is_asleep(bool timestampAdvances)
	{
		using var game = new GameUnderTest("slept");
		game.Register("Fee");
		var world = game.Server.World;
		world.RunRequest("test", () =>
		{
			var session = world.Online.Values.Single();
			(session.Player.Energy, session.Player.EnergyRefillStart) = (0, world.Now);
			(session.Player.UsedInvites, session.Player.InvitesFullAt) = (10, world.Now + 8 * 3600);
			world.Profiles.Push(session, PLAYER_DATA.PpEnergy);
			world.Invites.SendAllowance(session);
		});
		game.Wait(1);
		Assert.Equal((0u, false), (DataCenter.Instance.MyPlayerMsg!.BasicData.Energy, ChatManager.CanChallenge(ChatType.World)));

		var clock = (ServerClock)Engine.Clock.Provider;
		// Advance also moves the monotonic timestamp, while Set changes only the time of day. Nine
		// hours are longer than the eight after which the invitations are full again, and enough
		// to fill the energy to 15.
		if (timestampAdvances)
			clock.Advance(9 * 3600);
		else
			clock.Set(clock.GetUtcNow().AddHours(9));
		game.Wait(5);
		Assert.Equal((15u, true), (DataCenter.Instance.MyPlayerMsg!.BasicData.Energy, ChatManager.CanChallenge(ChatType.World)));
		Nothing.In(game.Errors);
	}

	[Fact]
	public void Energy_can_be_refilled_with_diamonds_or_by_watching_a_video()
	{
		using var game = new GameUnderTest("energy");
		game.Register("Fee");
		var world = game.Server.World;
		var session = world.Online.Values.Single();
		// A full refill of 15 points costs 30 diamonds, so 20 aren't enough and the shop must
		// offer more.
		SetBalance(energy: 0, diamonds: 20);

		game.Tap("MatchButton");
		game.SaveScreenshot("out", 1);
		game.Tap("ShopButton");
		game.Until(() => game.Shows("Win_SkipShop(Clone)"), "the message that there aren't enough diamonds");
		game.Tap("EnsureButton");
		game.Until(() => game.Shows("Win_LackAssets_MainMeun(Clone)"), "the offers for more diamonds");
		game.Tap("confirmBtn");
		SetBalance(energy: 0, diamonds: 40);
		game.Tap("ShopButton");
		game.Until(() => !game.Shows("Win_Energy(Clone)"), "the hub");
		// The later assertions read this same object again, so they rely on the client updating it
		// in place when new balances arrive.
		var me = DataCenter.Instance.MyPlayerMsg!.BasicData;
		Assert.Equal((15u, 10u), (me.Energy, me.Diamond));

		// Players who still have some energy only pay for the missing points.
		SetBalance(energy: 5, diamonds: 40);
		ViewManager.Instance.OpenWindow(WindowID.Win_Energy);
		game.Tap("ShopButton");
		game.Until(() => !game.Shows("Win_Energy(Clone)"), "the hub");
		// Ten points are missing at two diamonds each, so 20 of the 40 diamonds remain.
		Assert.Equal((15u, 20u), (me.Energy, me.Diamond));

		SetBalance(energy: 0, diamonds: 10);
		game.Tap("MatchButton");
		game.Tap("WatchVideoButton");
		game.TakeGifts();
		Assert.Equal(1u, me.Energy);
		Nothing.In(game.Errors);

		// Changes the balance on the server, pushes both values and waits until the client has
		// received them. Without the wait, the next tap could still act on the old balance.
		void SetBalance(int energy, int diamonds)
		{
			world.RunRequest("test", () =>
			{
				(session.Player.Energy, session.Player.Diamonds) = (energy, diamonds);
				world.Profiles.Push(session, PLAYER_DATA.PpEnergy, PLAYER_DATA.PpDiamond);
			});
			game.Wait(0.5);
		}
	}

	[Fact]
	public void The_video_button_for_energy_is_disabled_when_the_daily_limit_is_reached()
	{
		using var game = new GameUnderTest("energy-films");
		game.Register("Fee");
		var world = game.Server.World;
		((ServerClock)Engine.Clock.Provider).Set(DateTimeOffset.FromUnixTimeSeconds(world.NextMidnight - 40));
		game.Wait(1);
		var session = world.Online.Values.Single();
		world.RunRequest("test", () =>
		{
			session.Player.Energy = 0;
			// Leaves exactly one video for today. If 5 remain, the counter becomes 4, and the
			// video watched below uses up the last one.
			world.DailyCounters(session.Player)[$"ad {AdsManager.TicketAdsId}"] =
				world.AdOffers.RemainingToday(session.Player, AdsManager.TicketAdsId) - 1;
			session.Send(world.AdOffers.Message(session.Player));
			world.Profiles.Push(session, PLAYER_DATA.PpEnergy);
		});
		game.Wait(0.5);
		game.Tap("MatchButton");
		game.Tap("WatchVideoButton");
		game.TakeGifts();
		ViewManager.Instance.OpenWindow(WindowID.Win_Energy);
		game.SaveScreenshot("used-up", 1);
		Assert.False(IsReady());

		// Midnight comes about 40 seconds after the clock was set. The window stays open all the
		// time, so the button must become active by itself.
		game.Until(IsReady, "the new day", 80);
		game.SaveScreenshot("new-day");
		Nothing.In(game.Errors);

		bool IsReady() => game.Find("WatchVideoButton")!.Get<Engine.Button>()!.Interactable;
	}
}
