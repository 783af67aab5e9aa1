/*
 * Plays the lucky wheel and places bets through the client's real windows, then compares what's on
 * the screen with the client's managers. Each test starts its own game and opens the activities
 * window, either directly or with the button in the hub. The wheel tests cover the prize, the
 * payment for a spin and leaving early; the betting tests cover the stake and the badge.
 */
using Engine;
using ZT4.Client;

namespace Tests;

public class LotteryAndBetTests
{
	[Fact]
	public void The_lucky_wheel_stops_at_the_prize_that_the_player_receives()
	{
		using var game = new GameUnderTest("wheel");
		game.Register("Lou");
		Win_ActivitiesGiftBag.Open();
		game.SaveScreenshot("wheel", 1);
		game.Tap("StartLotteryButton");
		game.SaveScreenshot("turning", 1);
		game.Until(() => game.CanTap("OKButton"), "the prize");
		game.SaveScreenshot("prize");
		var wheelFace = World.All<TurntableController>().Single().Node.FindChildRecursive("Face")!;
		// Each sector spans 45 degrees, so an angle of 90 means two sectors.
		var turnedSectors = (int)MathF.Round(wheelFace.LocalEuler.Z / 45);
		// A remainder in C# keeps its sign. Adding the number of sectors first turns -2 into a
		// valid index, two before the end.
		var topSector = wheelFace.Children[(turnedSectors + TurntableController.SectorCount) % TurntableController.SectorCount];
		// The prize window uses the large version of the sprite on the wheel, so the names match
		// only without the suffix.
		Assert.Equal(game.Find("GiftIcon")!.Get<Image>()!.Sprite!.Name.Replace("_large", ""), topSector.Get<Image>("Icon")!.Sprite!.Name);
		Assert.Equal(2, LotteryManager.Instance.FreeGemLotteryCounts);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void A_spin_of_the_lucky_wheel_is_paid_for_with_chips_or_by_watching_a_video()
	{
		using var game = new GameUnderTest("wheel-chips");
		game.RegisterWith(static player => player.Chips = 100);
		Win_ActivitiesGiftBag.Open();
		game.Until(() => game.CanTap("StartLotteryButton"), "the wheel");
		game.Touch(GameUnderTest.CenterOf(game.Find("ButtonContent")!.Children[1]));
		game.SaveScreenshot("wheel", 1);
		// The first spin uses up the 100 chips and leaves three free spins. The second one costs a
		// free spin instead, which leaves two.
		foreach (var (button, freeSpins) in new[] { ("StartLotteryButton", 3), ("FilmButton", 2) })
		{
			game.Tap(button);
			game.Until(() => game.CanTap("OKButton"), "the prize");
			game.Tap("OKButton");
			// The "&& false" keeps the wait going after a tap on a continue button, so only the
			// start button ends it.
			game.Until(() => game.CanTap("StartLotteryButton") || game.TapContinueButton() && false, "the wheel after the spin");
			Assert.Equal((0, freeSpins), (LotteryManager.Instance.chipCount, LotteryManager.Instance.canFreeLottery));
		}

		game.Tap("StartLotteryButton");
		game.SaveScreenshot("no-chips", 0.3);
		Nothing.In(game.Errors);
	}

	[Theory]
	[InlineData(0, false)]
	[InlineData(1.5, false)]
	[InlineData(1.5, true)]
	public void Leaving_the_lucky_wheel_while_it_spins_still_shows_the_prize(double secondsBeforeLeaving, bool hasAds)
	{
		using var game = new GameUnderTest("wheel-left", sandbox: hasAds);
		game.Register("Lou");
		Win_ActivitiesGiftBag.Open();
		game.Tap("StartLotteryButton");
		game.Wait(secondsBeforeLeaving);
		ViewManager.Instance.CloseAllWindow();
		if (hasAds)
		{
			game.Wait(1);
			// The video must be the only window, and the prize must wait until it's closed.
			Assert.Equal((true, 1), (game.Shows("Win_Video(Clone)"), ViewManager.Instance.windowsCount));
			Assert.False(game.Shows("RewardWord(Clone)"));
			game.Tap("CloseButton");
		}

		// Either form of the prize will do, because it depends on what the wheel gives.
		game.Until(() => game.Shows("RewardWord(Clone)") || game.Shows("GiftIcon"), "the prize", seconds: 3);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void The_stake_for_a_bet_is_charged_immediately()
	{
		using var game = new GameUnderTest("bets");
		game.RegisterWith(static player => player.Coins = 12000);
		Win_ActivitiesGiftBag.Open();
		game.OpenTab(0);
		game.SaveScreenshot("bets", 1);
		var coins = DataCenter.Instance.MyPlayerMsg!.BasicData.CoinCount;
		Assert.False(game.CanTap("BuyButton"), "No team has been chosen yet.");
		game.Tap("TeamB-Win");
		// The Y coordinate grows upwards, so the bottom of the upper button must lie above the top
		// of the lower one.
		Assert.True(BottomEdge(game.Find("TeamB-Win")!) > TopEdge(game.Find("++")!), "the bet covers the odds");
		game.Tap("++");
		game.SaveScreenshot("stake");
		game.Tap("BuyButton");
		game.Until(() => game.Shows("MyBet"), "the bet");
		game.SaveScreenshot("placed");
		// One tap on "++" raised the stake to 10000, which the 12000 coins cover.
		Assert.Equal(coins - 10000, DataCenter.Instance.MyPlayerMsg!.BasicData.CoinCount);
		Assert.False(game.Shows("BuyButton"));
		Nothing.In(game.Errors);

		static float BottomEdge(Node node) => GameUnderTest.CenterOf(node).Y - HalfHeight(node);
		static float TopEdge(Node node) => GameUnderTest.CenterOf(node).Y + HalfHeight(node);
		// Converts canvas units to pixels: a height of 100 on a canvas of 1000 is 50 pixels on a
		// screen of 500, and half of that is 25.
		static float HalfHeight(Node node) => node.Rect!.Height / Canvas.Main!.Node.Rect!.Height * Screen.Height / 2;
	}

	[Fact]
	public void Opening_the_betting_page_removes_its_badge_from_the_hub()
	{
		using var game = new GameUnderTest("bets-seen");
		// Choose a time without free energy, because free energy would also add a badge to the button.
		((ServerClock)Clock.Provider).Set(new(2026, 3, 4, 10, 0, 0, TimeSpan.Zero));
		game.RegisterWith(static _ => { });
		LotteryManager.Instance.ReciveMessage(new Zt4Proto.LoteryMsg { LoteryType = Zt4Proto.LoteryType.GemLotery });
		// Without this check, the test would also pass if the badge had never appeared.
		Assert.True(game.Shows("ActivityNotificationTip"));
		game.Tap("ActivitiesButton");
		game.Wait(1);
		game.OpenTab(0);
		game.Wait(1);
		game.Press("Escape");
		game.Until(() => game.CanTap("ActivitiesButton"), "the hub");
		Assert.False(game.Shows("ActivityNotificationTip"));
	}
}
