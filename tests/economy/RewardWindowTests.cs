/*
 * Feeds rewards to the client and checks what the player sees: windows, labels, flying icons and
 * balances. Almost all tests start their own GameUnderTest and register a player first, because
 * they then read client state through shared instances such as ViewManager.Instance and
 * DataCenter.Instance, and server state through game.Server.World. Rewards enter through
 * ReceiveRewardHandler, a window opened directly, or the server's gifts. Time only needs to pass
 * through calls such as Wait and Until, so a check placed before such a call sees the state before
 * the animation or reply.
 */
using System.Numerics;
using Engine;
using Zt4Proto;
using ZT4.Client;

namespace Tests;

public class RewardWindowTests
{
	/// <summary>
	/// Leaves Content unset. Chests that are to be opened in a test need it, which is why one test
	/// below has its own Chest helper.
	/// </summary>
	static PackageItem Item(uint id, uint count) => new() { Id = id, Count = count };

	[Fact]
	public void Every_reward_is_displayed_with_an_image_and_a_name()
	{
		using var game = new GameUnderTest("reward-pictures");
		game.Register("Cem");
		var items = game.Server.World.Catalogues.Items.Message.Indexes;
		// An empty or truncated catalogue would let the checks below pass without testing
		// anything.
		Assert.True(items.Count > 200);
		// Appearances, such as skin colours and beards, need an image but no name.
		var incompleteItems = items.Where(i => GiftLook.Of(i.GlobalId, 1) is var look
			&& (Assets.Load<Sprite>(look.LargeImagePath) == null || look.Name == "" && i.IndexType != ECSIndexes.Types.IndexType.Appearance));
		// The query runs only here. It lists the ID and type of each incomplete item, so that a
		// failure names the items to repair.
		Nothing.In(incompleteItems.Select(i => $"{i.GlobalId} {i.IndexType}"));
		// Deliver each reward, to make sure that the server supports it, too.
		var world = game.Server.World;
		// Grants one of each item, all in a single delivery to the player who is logged in on the
		// client.
		var rewards = items.Select(static i => new Server.Grant(i.GlobalId, 1));
		world.RunRequest("test", () => world.Gifts.Give(world.Players[DataCenter.Instance.MyId], rewards, "test"));
		// Joined into one text, so that the assertion message shows the errors themselves and not
		// just their number.
		var errors = string.Join('\n', game.Errors);
		Assert.True(errors.Length == 0, errors);
	}

	[Fact]
	public void A_double_or_triple_click_on_OK_does_not_click_anything_behind_the_window()
	{
		using var game = new GameUnderTest("double-click");
		game.Register("Cem");
		Win_RecieveGifts.Open([new(10001, 5)], null);
		game.Until(() => game.CanTap("OKButton"), "the reward");
		// The position is saved while the button exists. The later clicks must land on the same
		// spot even after the window has closed.
		var okPosition = GameUnderTest.CenterOf(game.Find("OKButton")!);
		for (var click = 0; click < 3; click++)
		{
			game.Touch(okPosition);
			game.Wait(0.1);
		}
		game.Wait(1);
		// Still in the hub with no window open, so none of the three clicks reached a button of
		// the hub.
		Assert.Equal((ViewID.MainView, 0), (ViewManager.Instance.CurrentViewID, ViewManager.Instance.windowsCount));
		// The counter-check: once the window is gone for a while, a click on the same spot does
		// open something. Without it, the test would also pass if there were nothing behind the OK
		// button.
		game.Touch(okPosition);
		game.Wait(1);
		Assert.NotEqual((ViewID.MainView, 0), (ViewManager.Instance.CurrentViewID, ViewManager.Instance.windowsCount));
	}

	[Fact]
	public void Identical_chests_are_combined_in_the_reward_window()
	{
		using var game = new GameUnderTest("rewards");
		game.Register("Cem");
		var endCount = 0;
		ReceiveRewardHandler.endAction = () => endCount++;

		// The two entries for 30101 become one with 1 + 2 = 3, at the place of the first. The two
		// entries for 10001 stay separate, which gives 1234, 3, 5.
		ReceiveRewardHandler.HandleGiftpackageReward([Item(10001, 1234), Item(30101, 1), Item(30101, 2), Item(10001, 5)]);
		// Arrives while the first list is open. It must wait for its turn and must not be merged
		// with the first list, so its single 30101 later shows 1 and not 4.
		ReceiveRewardHandler.HandleGiftpackageReward([Item(10002, 12500), Item(30101, 1)]);

		Assert.Equal(["1234", "3", "5"], Counts());
		game.SaveScreenshot("gifts");
		game.TakeGifts();
		game.Wait(1);
		Assert.Equal(["12.5K", "1"], Counts());
		game.TakeGifts();
		game.Until(() => !game.Shows("Win_RecieveGifts(Clone)"), "the hub");
		// The end action runs once, after both lists, and not once per list.
		Assert.Equal(1, endCount);

		// Only visible entries count. The text named GiftName holds the displayed amount,
		// shortened for large numbers: 12500 becomes 12.5K, while 1234 is written out.
		static string[] Counts() => [.. World.All<CartasGift>().Where(c => c.Node.ActiveInTree).Select(c => c.Node.Get<Text>("GiftName")!.Value)];
	}

	[Theory]
	[InlineData("the list", "disconnect")]
	[InlineData("the list", "an invitation")]
	[InlineData("the first chest", "disconnect")]
	[InlineData("the first chest", "an invitation")]
	[InlineData("a letter's chest", "disconnect")]
	[InlineData("the list", "another account")]
	public void Rewards_whose_window_was_closed_too_early_are_shown_again_in_the_hub(string shownReward, string interruption)
	{
		using var game = new GameUnderTest("rewards-torn");
		game.Register("Cem");
		PackageItem[] rewards = [Chest(30101), Chest(30201)];
		// This path passes the chest contents directly and skips the list, so the first thing to
		// appear is a chest with an OpenButton and not an OKButton.
		if (shownReward == "a letter's chest")
			ReceiveRewardHandler.OpenChests([.. rewards.Select(static w => w.Content)], static () => { });
		else
			ReceiveRewardHandler.HandleGiftpackageReward(rewards);
		// Confirming the list leads on to the first chest, which is then left unopened when the
		// interruption comes.
		if (shownReward == "the first chest")
			game.Tap("OKButton");
		game.Until(() => game.CanTap(shownReward == "the list" ? "OKButton" : "OpenButton"), shownReward);
		if (interruption == "an invitation")
		{
			MessageDispatcher.Instance.DispatchMessage(new ChallengeMsg { Room = "Bob" });
			game.Tap("JoinButton");
			game.Until(static () => ViewManager.Instance.CurrentViewID == ViewID.MatchView, "matchmaking");
			// Another reward arrives outside the hub. It must not bring the interrupted chest back
			// during matchmaking.
			ReceiveRewardHandler.HandleGiftpackageReward([Item(10001, 5)]);
			game.Wait(0.5);
			Assert.False(ViewManager.Instance.IsWindowOpen(WindowID.Win_OpenChestShow));
			ViewManager.Instance.SwitchView(ViewID.MainView);
		}
		else
		{
			game.Network.Disconnect();
			// Wait for the disconnect view first. The hub may still be the current view just after
			// the connection is cut, so waiting for the hub alone could end too early.
			game.Until(static () => ViewManager.Instance.CurrentViewID == ViewID.DisconnectView, "the disconnect");
			game.Until(static () => ViewManager.Instance.CurrentViewID == ViewID.MainView, "the hub");
		}
		// Changes the account ID before the pending rewards are shown again. They belong to the
		// previous ID and must stay hidden from this one.
		if (interruption == "another account")
			DataCenter.Instance.SetLoginMsg(new() { Id = DataCenter.Instance.MyId + 1 });
		else
		{
			// An interrupted list starts again from the list. If a chest was interrupted, the list
			// was already confirmed or never existed, so the chest comes back directly.
			if (shownReward == "the list")
				game.Tap("OKButton");
			// Both chests are expected in each case, because the interrupted first chest had not
			// been opened yet.
			for (var chest = 0; chest < 2; chest++)
			{
				game.Tap("OpenButton");
				game.OpenChest();
			}
		}
		game.Wait(0.5);
		Assert.Equal(0, ViewManager.Instance.windowsCount);
		if (interruption == "another account")
		{
			// The current ID is one too high since the change above, so subtracting one restores
			// the first account. Its rewards must have been kept, not discarded, while the other
			// account was active.
			DataCenter.Instance.SetLoginMsg(new() { Id = DataCenter.Instance.MyId - 1 });
			ReceiveRewardHandler.Instance.Continue();
			game.Until(() => game.CanTap("OKButton"), "the rewards of the first account", 2);
		}

		static PackageItem Chest(uint id) =>
			new() { Id = id, Count = 1, Content = new() { ChestLvId = ECSIndexHelper.Instance.GetSecondIndex(id), Coin = 100 } };
	}

	[Fact]
	public void Rewards_that_arrive_during_a_match_are_shown_in_the_hub()
	{
		using var game = new GameUnderTest("rewards-match");
		game.Register("Cem");
		game.Tap("MatchButton");
		// One chest arrives during matchmaking and one during the match. Neither may open a window
		// there, so two rewards are waiting at the end.
		foreach (var view in new[] { ViewID.MatchView, ViewID.GameView7 })
		{
			game.Until(() => ViewManager.Instance.CurrentViewID == view, view);
			ReceiveRewardHandler.HandleGiftpackageReward([Item(30101, 1)]);
			game.Wait(0.5);
			Assert.False(game.Shows("Win_RecieveGifts(Clone)"));
		}
		game.Press("Escape");
		game.Tap("GiveUpButton");
		for (var reward = 0; reward < 2; reward++)
		{
			// The && false discards the result of the tap. While there is no OK button, each check
			// clicks a continue button if possible, but only the OK button ends the wait.
			game.Until(() => game.CanTap("OKButton") || game.TapContinueButton() && false, "the reward");
			Assert.Equal(ViewID.MainView, ViewManager.Instance.CurrentViewID);
			game.TakeGifts();
		}
		Nothing.In(game.Errors);
	}

	[Fact]
	public void Equipment_cards_for_the_same_item_from_two_chests_are_shown_together()
	{
		using var game = new GameUnderTest("two-chests");
		game.Register("Cem");
		const uint Gloves = 1302;
		// The second entry continues the first: 1 card owned plus 5 new ones gives the 6 with
		// which it starts.
		var opened = new ChestContent
		{
			Equips =
			{
				new EquipFrag { EquipId = Gloves, LastFragCount = 1, FragCount = 5 },
				new EquipFrag { EquipId = Gloves, LastFragCount = 6, FragCount = 3, IsNew = true },
			},
			Skills = { new SkillItem { SkillId = 1, SkillCount = 1 } },
		};

		var rewards = ChestReward.FromContent(opened);

		// The gloves become one reward of 5 + 3 = 8 cards, followed by the single skill card.
		Assert.Equal([8, 1], rewards.Select(static r => r.Count));
		// The owned count comes from before both chests, so it is 1 and not 6. The item counts as
		// unlocked although only the second entry is marked as new.
		Assert.Equal((1, true), (rewards[0].OwnedCards, rewards[0].UnlocksItem));
	}

	[Fact]
	public void Small_rewards_are_added_to_the_balance_without_opening_a_window()
	{
		using var game = new GameUnderTest("small-gifts");
		game.Register("Cem");
		var endCount = 0;
		ReceiveRewardHandler.endAction = () => endCount++;

		ReceiveRewardHandler.HandleGiftpackageReward([Item(10001, 500), Item(10002, 3)]);
		game.Wait(0.1);
		// The nodes are kept and their positions read again later, so the icon must already exist
		// and still be flying at the second reading.
		var (icon, counter) = (game.Find("Reward")!, game.Find("CoinImage")!);
		var distance = Vector3.Distance(icon.Position, counter.Position);
		game.SaveScreenshot("flying", 0.4);
		Assert.True(Vector3.Distance(icon.Position, counter.Position) < distance / 2, "the coins fly away from their counter");

		// The end action has already run while the icons are in the air. It doesn't wait for the
		// animation.
		Assert.Equal((1, 0), (endCount, ViewManager.Instance.windowsCount));
		Assert.Equal(["+500", "+3"], World.All<Text>().Where(static t => t.Node.Name == "RewardWord(Clone)").Select(static t => t.Value));
		game.Wait(1.5);
		Assert.False(game.Shows("RewardWord(Clone)") || game.Shows("Reward"));
		Nothing.In(game.Errors);
	}

	/// <summary>
	/// Days are numbered from 1 on a page of 14, and day 0 is treated as day 1. Days 15 and 29
	/// start new pages at 14 and 28. After day 42 the page starting at 28 repeats: day 43 is 43 -
	/// 28 = 15, which wraps to 1. The page start is an out value, which is set before the tuple
	/// reads it.
	/// </summary>
	[Theory]
	[InlineData(0, 1, 0)]
	[InlineData(1, 1, 0)]
	[InlineData(14, 14, 0)]
	[InlineData(15, 1, 14)]
	[InlineData(28, 14, 14)]
	[InlineData(29, 1, 28)]
	[InlineData(43, 1, 28)]
	public void After_its_last_day_the_login_calendar_repeats_the_last_page(uint loginDays, int dayOnPage, int pageStart) =>
		Assert.Equal((dayOnPage, pageStart), (Win_DailyLogin.GetLoopDayIndex(loginDays, out var first), first));

	[Fact]
	public void Collecting_the_daily_login_reward_adds_its_coins_and_closes_the_window()
	{
		using var game = new GameUnderTest("daily-login");
		game.Register("Cem");
		var coins = DataCenter.Instance.MyPlayerMsg!.BasicData.CoinCount;
		ViewManager.Instance.OpenWindow(WindowID.Win_DailyLogin);
		game.SaveScreenshot("due", 1.5);
		// Pairs each day's image with its label for the overlap check below. Y grows upwards, so
		// the top edge of the image must not be above the bottom edge of the label.
		var days = World.All<SignRewardItem>()
			.Select(static day => (Icon: day.Node.Get<Image>("RewardIcon")!, Label: day.Node.FindChildRecursive("DateText")!)).ToList();
		// Assert.All accepts an empty list, so make sure that there are days to check.
		Assert.NotEmpty(days);
		// Images of closed chests have empty space at the top, so they may overlap the text.
		Assert.All(days.Where(static day => !day.Icon.Sprite!.Name.Contains("Chest")), static day =>
			Assert.True(day.Icon.Node.ToWorld(new(day.Icon.Node.Rect!.Max, 0)).Y <= day.Label.ToWorld(new(day.Label.Rect!.Min, 0)).Y,
				$"{day.Icon.Sprite!.Name} covers the day"));
		// An attempt to close the window must fail as long as the reward hasn't been collected.
		ViewManager.Instance.CloseTopWindow();
		Assert.True(game.Shows("Win_DailyLogin(Clone)"));

		game.Tap("RewardButton");
		game.SaveScreenshot("taken", 0.3);
		Assert.False(game.Shows("RewardButton"));
		// Nobody closes the window here. It must disappear on its own within the time limit.
		game.Until(() => !game.Shows("Win_DailyLogin(Clone)"), "the hub", 3);

		Assert.Equal(coins + 500, DataCenter.Instance.MyPlayerMsg!.BasicData.CoinCount);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void The_calendar_counts_down_to_the_next_login_reward()
	{
		using var game = new GameUnderTest("next-login");
		game.Register("Cem");
		DataCenter.Instance.Login.MarkLoginRewardSeen();
		Win_ActivitiesGiftBag.Open(showLoginCalendar: true);
		game.Wait(1);
		game.SaveScreenshot("calendar");
		Assert.Equal(["11h 59min", "11h 59min"], DisplayedCountdowns());
		// More than a minute, so that the displayed minutes must change.
		game.Wait(61);
		Assert.Equal(["11h 58min", "11h 58min"], DisplayedCountdowns());

		// The calendar's day labels are also called DateText, so only texts that contain "min" are
		// countdowns.
		static IEnumerable<string> DisplayedCountdowns() => World.All<Text>()
			.Where(static t => t.Node is { ActiveInTree: true, Name: "TimeText" or "DateText" }
				&& t.DisplayedText.Contains("min", StringComparison.Ordinal))
			.Select(static t => t.DisplayedText);
	}

	[Fact]
	public void At_midnight_an_open_calendar_of_login_rewards_shows_the_next_day()
	{
		using var game = new GameUnderTest("midnight-login");
		game.Register("Cem");
		ViewManager.Instance.OpenWindow(WindowID.Win_DailyLogin);
		game.Wait(1.5);
		var mailCount = MailCount();
		Assert.Equal(0, TickedDayCount());

		((ServerClock)Clock.Provider).Set(DateTimeOffset.FromUnixTimeSeconds(game.Server.World.NextMidnight - 1));
		// The clock was set to one second before midnight, so the day changes during this wait,
		// with the window still open.
		game.Wait(3);

		// The first day is now ticked although its button was never clicked, the new day can be
		// collected, and exactly one letter has arrived.
		Assert.Equal(1, TickedDayCount());
		Assert.True(game.CanTap("RewardButton"));
		Assert.Equal(mailCount + 1, MailCount());

		int MailCount() => game.Server.World.Players[DataCenter.Instance.MyId].Mails.Count;
		static int TickedDayCount() => World.All<SignRewardItem>().Count(static day => day.MaskImage!.ActiveInTree);
	}
}
