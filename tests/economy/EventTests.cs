using Engine;
using ZT4.Client;

namespace Tests;

public class EventTests
{
	[Fact]
	public void At_noon_the_player_can_collect_free_energy_by_watching_a_video()
	{
		using var game = new GameUnderTest("events");
		game.Register("Gil");
		Win_ActivitiesGiftBag.Open(showLoginCalendar: true);
		game.SaveScreenshot("login", 1);
		Win_ActivitiesGiftBag.Open();
		game.OpenTab(1);
		game.Until(() => TimeHelper.LocalTime is { Hour: 12, Minute: > 0 }, "noon", 3600);
		game.SaveScreenshot("open", 1);
		var (energy, diamonds) = (DataCenter.Instance.MyPlayerMsg!.BasicData.Energy, DataCenter.Instance.MyPlayerMsg.BasicData.Diamond);
		game.Tap("GetDoubleButton");
		game.TakeGifts();
		game.SaveScreenshot("claimed", 1);
		Assert.False(game.CanTap("GetDoubleButton"));
		Assert.Equal((energy + 8, diamonds + 2),
			(DataCenter.Instance.MyPlayerMsg.BasicData.Energy, DataCenter.Instance.MyPlayerMsg.BasicData.Diamond));
		game.Tap("BackButton");
		game.ToHub();
		Nothing.In(game.Errors);
	}

	[Fact]
	public void Free_energy_is_offered_again_at_noon_on_the_next_day()
	{
		using var game = new GameUnderTest("events-evening");
		var clock = (ServerClock)Clock.Provider;
		// In this time zone, the server's day ends at seven in the evening. After that, the server sends no updates about free energy for
		// 24 hours, so the client must notice the player's next day itself.
		clock.Zone = TimeZoneInfo.CreateCustomTimeZone("New York", TimeSpan.FromHours(-5), null, null);
		game.Register("Gil");
		Win_ActivitiesGiftBag.Open();
		game.OpenTab(1);
		var today = new DateTimeOffset(TimeHelper.LocalTime.Date, TimeSpan.FromHours(-5));
		SetHour(12.1);
		ClaimReward("Day");
		SetHour(18.1);
		ClaimReward("Night");
		game.SaveScreenshot("evening", 1);
		Assert.Equal((false, true), (IsClaimed("Day"), IsClaimed("Night")));

		SetHour(18.999);
		game.Wait(10);
		SetHour(24 + 12.1);
		Assert.True(ActivityManager.Instance.HaveEnergyCanGet());
		ClaimReward("Day");

		// The player doesn't collect the free energy in the evening and leaves the game running overnight. Restore the old data, because
		// the server has only sent new data in response to the test's clock change.
		var energyOffer = ActivityManager.Instance.DailyEnergyData!;
		SetHour(48 + 12.1);
		ActivityManager.Instance.ReciveMessage(energyOffer);
		Assert.True(ActivityManager.Instance.HaveEnergyCanGet());
		game.Wait(1.5);
		ClaimReward("Day");
		Nothing.In(game.Errors);

		void SetHour(double hour)
		{
			clock.Set(today.AddHours(hour).ToUniversalTime());
			game.Wait(1.5);
		}

		void ClaimReward(string panel)
		{
			game.Touch(GameUnderTest.CenterOf(game.Find(panel)!.FindChildRecursive("GetDoubleButton")!));
			game.TakeGifts();
			game.Until(() => IsClaimed(panel), "the check mark", 5);
		}

		bool IsClaimed(string panel) => game.Find(panel)!.FindChildRecursive("GettedText")!.Active;
	}
}
