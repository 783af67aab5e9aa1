/*
 * Tests the store, the chest window and the offer to equip new boots, mostly by clicking like a
 * player and comparing balances, prices and visible nodes. Each test starts its own game, with a
 * player prepared through Register or RegisterWith. Some steps skip the usual route: they open a
 * chest window, pass a message to a client handler or change the player in the server's world
 * directly. Node names such as BuyBtn identify the buttons, so renaming a node breaks these tests.
 * Balances come from the client's copy of the player, which changes only after the server's reply.
 */
using Engine;
using ZT4.Client;
using Zt4Proto;

namespace Tests;

public class StoreTests
{
	[Fact]
	public void Boots_from_a_chest_are_still_in_the_wardrobe_after_a_restart()
	{
		using var game = new GameUnderTest("chest");
		game.RegisterWith(static player => player.Diamonds = 150);
		game.Tap("VC_StoreButton");
		game.Tap("VC_BestChest(Clone)");
		game.SaveScreenshot("price");
		game.Tap("BuyBtn");
		game.Until(() => game.CanTap("OpenButton"), "the chest");
		game.SaveScreenshot("closed");
		// The chest costs 140 of the 150 diamonds. They are gone before the chest is opened.
		Assert.Equal(10u, DataCenter.Instance.MyPlayerMsg!.BasicData.Diamond);

		game.Tap("OpenButton");
		game.SaveScreenshot("open", 0.3);
		game.Until(() => game.CanTap("ImmediatelyEquipButton"), "a new item");
		game.SaveScreenshot("new");
		game.Tap("ImmediatelyEquipButton");
		game.Until(() => game.Shows("InfoPanel"), "the next card");
		game.SaveScreenshot("next-card", 0.1);
		game.Tap("SkipButton");
		game.ContinueUntil(() => game.CanTap("Button"), "the list of rewards");
		game.SaveScreenshot("result");
		// The rewards of a large chest fill more than one page.
		game.ContinueUntil(() => game.CanTap("VC_BestChest(Clone)"), "the store");
		Nothing.In(game.Errors);

		// Taken as texts before the restart, so that they don't depend on objects which the
		// restart replaces.
		var (worn, owned) = (WornItems(), OwnedItems());
		// Without a new item the comparison after the restart would prove nothing.
		Assert.NotEmpty(owned);
		game.Restart();
		// The client must have logged in again before its equipment can be compared.
		game.ToHub();
		Assert.Equal((worn, owned), (WornItems(), OwnedItems()));
		game.OpenWardrobe();
		game.SaveScreenshot("wardrobe");
		// Items in the wardrobe are nodes named after their ID. One visible item is enough,
		// because not all of them need to fit on the screen.
		Assert.Contains(owned.Split(), id => game.Shows(id));

		static string WornItems() => string.Join(' ', AllEquipment().Where(static e => e.isEquiping).Select(static e => e.id));
		// Basic equipment is left out, so that only better items, such as those from the chest,
		// can satisfy the check for new ones.
		static string OwnedItems() =>
			string.Join(' ', AllEquipment().Where(static e => e.alreadyHave && e.rarity != Rarity.BASIC).Select(static e => e.id));
		// Tries the IDs 1000 to 1999. OfType drops the null results for IDs without equipment.
		static IEnumerable<Equipment> AllEquipment() =>
			Enumerable.Range(1000, 1000).Select(static id => EquipManager.Instance.GetEquipment((uint)id)).OfType<Equipment>();
	}

	[Fact]
	public void The_Enter_key_only_equips_boots_from_a_chest_if_they_are_better()
	{
		const uint NightComets = 1205, GrassRunners = 1202;
		using var game = new GameUnderTest("chest-weaker");
		game.RegisterWith(static _ => { }, (NightComets, 2), (GrassRunners, 2));
		// The order matters. The first round must put on the better boots with Enter, and the
		// second must keep them on when the weaker boots are offered. In both rounds NightComets
		// have to be worn at the end.
		foreach (var boots in new[] { NightComets, GrassRunners })
		{
			// Opens the window with made-up contents, without a purchase. The boots themselves
			// were given to the player at registration.
			OpenChestShow.Open(30101, new() { Equips = { new EquipFrag { EquipId = boots, FragCount = 2, IsNew = true } } });
			game.Tap("OpenButton");
			game.Until(() => game.CanTap("ImmediatelyEquipButton"), "the new boots");
			game.SaveScreenshot(WardrobeSteps.Item(boots).name);
			game.Press("Enter");
			game.Until(() => game.CanTap("Button"), "the list of rewards");
			game.Tap("Button");
			game.Wait(1);
			Assert.True(WardrobeSteps.Item(NightComets).isEquiping, $"after {WardrobeSteps.Item(boots).name}");
		}
	}

	/// <summary>
	/// In stadium 1 the wardrobe is still locked, so the chest window must offer the boots itself.
	/// In stadium 2 it only shows that they are better.
	/// </summary>
	[Theory]
	[InlineData(1, true)]
	[InlineData(2, false)]
	public void Better_boots_from_a_chest_are_highlighted_even_if_the_animation_is_skipped(int stadium, bool offersToEquip)
	{
		const uint GrassRunners = 1202;
		using var game = new GameUnderTest("chest-skipped");
		game.RegisterWith(player => (player.Stadium, player.StadiumShown) = (stadium, stadium), (GrassRunners, 2));
		OpenChestShow.Open(30101, new() { Equips = { new EquipFrag { EquipId = GrassRunners, FragCount = 2, IsNew = true } } });
		game.Tap("SkipButton");
		// Accepts either outcome, so that a wrong one fails at the assertions below and not as a
		// timeout.
		game.Until(() => game.CanTap("ImmediatelyEquipButton") || game.CanTap("Button"), "the offered boots or the list of rewards");
		game.SaveScreenshot($"stadium-{stadium}");
		Assert.Equal(offersToEquip, game.CanTap("ImmediatelyEquipButton"));
		// Players who have unlocked the wardrobe can equip the boots there, so the chest window only marks them as better.
		Assert.Equal(!offersToEquip, game.Shows("BetterImage"));
	}

	[Fact]
	public void Accepting_all_offered_equipment_from_a_chest_equips_the_best_boots()
	{
		const uint NightComets = 1205, GrassRunners = 1202;
		using var game = new GameUnderTest("chest-two-boots");
		game.RegisterWith(static player => (player.Stadium, player.StadiumShown) = (1, 1), (NightComets, 2), (GrassRunners, 2));
		// The better boots come first. If each accepted offer simply replaced the last one, the
		// player would end up in the weaker GrassRunners.
		OpenChestShow.Open(30101, new()
		{
			Equips =
			{
				new EquipFrag { EquipId = NightComets, FragCount = 2, IsNew = true },
				new EquipFrag { EquipId = GrassRunners, FragCount = 2, IsNew = true },
			},
		});
		game.OpenChest();
		Assert.True(WardrobeSteps.Item(NightComets).isEquiping);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void Better_boots_are_equipped_automatically_while_the_wardrobe_is_locked()
	{
		const uint NightComets = 1205, GrassRunners = 1202;
		using var game = new GameUnderTest("boots-without-chest");
		game.RegisterWith(static player => (player.Stadium, player.StadiumShown) = (1, 1), (NightComets, 2), (GrassRunners, 2));
		// Hands the client a successful purchase without asking the server. The player already
		// owns the boots from registration.
		new PurchaseResultHandler().ReciveMessage(new BuyEquip { Id = NightComets, ShopedCount = 2, IsSucceed = true });
		game.Tap("OKButton");
		game.Until(() => game.CanTap("ImmediatelyEquipButton"), "the bought boots");
		game.SaveScreenshot("offer");
		game.Wait(1);
		// The player misses the button and clicks outside the window.
		game.Touch(new(100, 360));
		// The click outside the window must not lose the boots: they are put on even though the
		// button was missed.
		game.Until(() => WardrobeSteps.Item(NightComets).isEquiping, "the equipped boots");
		Assert.False(ViewManager.Instance.IsWindowOpen(WindowID.Win_OpenChestShow));
		Nothing.In(game.Errors);
	}

	[Fact]
	public void The_chest_window_offers_to_equip_the_players_best_boots()
	{
		const uint NightComets = 1205, GrassRunners = 1202;
		using var game = new GameUnderTest("boots-unworn");
		game.RegisterWith(static player => (player.Stadium, player.StadiumShown) = (1, 1), (NightComets, 2), (GrassRunners, 2));
		// The chest contains only GrassRunners, but the player also owns the better NightComets
		// and wears neither. Accepting the offer must put on NightComets.
		OpenChestShow.Open(30101, new() { Equips = { new EquipFrag { EquipId = GrassRunners, FragCount = 2, IsNew = true } } });
		game.Tap("SkipButton");
		game.Tap("ImmediatelyEquipButton");
		game.Until(() => WardrobeSteps.Item(NightComets).isEquiping, "the equipped boots");
		Nothing.In(game.Errors);
	}

	[Fact]
	public void Repeated_clicks_speed_up_the_chest_animation()
	{
		using var game = new GameUnderTest("chest-hurry");
		game.Register("Sam");
		// Diamonds, coins and one skill make three cards.
		OpenChestShow.Open(30101, new() { Diamond = 3, Coin = 500, Skills = { new SkillItem { SkillId = 1, SkillCount = 2 } } });
		game.Tap("OpenButton");
		game.Until(() =>
		{
			// The click is part of the condition, so it is repeated at each check until the result
			// appears. The limit of 5 seconds is what makes this a test of speed.
			game.Touch(new(640, 360));
			return game.Shows("ResultRoot");
		}, "all three cards", 5);
	}

	[Theory]
	[InlineData(false)]
	[InlineData(true)]
	public void Buttons_that_lead_to_the_store_open_the_right_store_page(bool duringTutorial)
	{
		using var game = new GameUnderTest("store-parts");
		game.Register("Sam");
		if (duringTutorial)
		{
			// Puts the client into the chest tutorial, which has a chest of its own to point to.
			// The requested pages must open nevertheless.
			Archive.SetChestGuideLevel(1);
			StoreManager.Instance.GuidingChestItem = new(60, 30201, false);
		}
		// Each entry holds the requested page, a button that proves its items are there, and the
		// index of the tab that must be selected.
		foreach (var (part, itemButton, tab) in new (StorePart, string, int?)[]
		{
			(StorePart.GemAndCoinStore, "VC_GemPack(Clone)", 3),
			(StorePart.DailyPackStore, "FreeButton", 1),
			(StorePart.ChestStore, "VC_BestChest(Clone)", 0),
		})
		{
			ViewManager.Instance.SwitchView(ViewID.NewStoreView, part);
			game.Wait(0.5);
			game.Until(() => game.CanTap(itemButton), $"the items of {part}", 3);
			var tabs = game.Find("NewStoreView")!.GetBelow<TabPageController>()!.TabButtons;
			// FindIndex returns -1 if no tab is selected, which differs from each expected index.
			Assert.Equal(tab, tabs.ToList().FindIndex(static t => t._selectedLine!.Active));
		}
		// The skills are requested with an explicit tab number, and only their items are checked.
		ViewManager.Instance.SwitchView(ViewID.NewStoreView, StorePart.ItemStore, false, 4);
		game.Until(() => game.CanTap("VC_ItemShopping(Clone)"), "the skills", 3);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void The_store_stays_on_the_same_page_when_a_purchase_is_delivered_late()
	{
		using var game = new GameUnderTest("late-goods", sandbox: true);
		game.Register("Sam");
		ViewManager.Instance.SwitchView(ViewID.NewStoreView, StorePart.GemAndCoinStore);
		game.Until(() => game.Shows("DoubleTip"), "the bank page");
		// Leaves the bank page before the purchases are delivered.
		game.OpenTab(4);
		game.Until(() => game.CanTap("VC_ItemShopping(Clone)"), "the skills", 3);
		// Delivers each gem pack as if the server had just confirmed it. ToArray makes a copy,
		// because handling a delivery may change the list during the loop.
		foreach (var pack in StoreManager.Instance.gemStoreData.GemPacks.ToArray())
			MessageDispatcher.Instance.DispatchMessage(new GemOrCoinDealMsg
			{
				Packid = pack.Id,
				Succeeded = true,
				PackageContent = { new PackageItem { Id = 10002, Count = 1 } },
			});
		game.Wait(2);
		Assert.True(game.CanTap("VC_ItemShopping(Clone)"));

		game.OpenTab(3);
		game.SaveScreenshot("bank", 1);
		// Each pack has now been bought once, so the bank page no longer advertises the double
		// amount.
		Assert.False(game.Shows("DoubleTip"));
		Nothing.In(game.Errors);
	}

	[Theory]
	[InlineData("equipment")]
	[InlineData("chest")]
	public void At_midnight_the_open_store_shows_the_offers_of_the_new_day(string offer)
	{
		const uint DailyFreeChest = 30201;
		using var game = new GameUnderTest("midnight");
		game.Register("Mia");
		game.OnServer(static (world, me) =>
		{
			// Uses up today's free chests. Otherwise the chest would be free at the end even if
			// midnight had changed nothing.
			while (world.FreeChests.RemainingToday(me.Player, DailyFreeChest) > 0)
				world.FreeChests.CountOpened(me.Player, DailyFreeChest);
			// The client doesn't see the changed count until it receives this message.
			me.Send(world.FreeChests.Message(me.Player));
		});
		var midnight = AdsManager.Instance.GetAdsNextResetTime(1);
		((ServerClock)Clock.Provider).Set(DateTimeOffset.FromUnixTimeSeconds(midnight - 75));
		// After a clock change, the server sends the daily offers again within a minute.
		game.Wait(62);
		// About 13 seconds are left until midnight, enough to open an offer while it still belongs
		// to the old day.
		game.ToHub();
		game.Tap("VC_StoreButton");
		game.Until(() => game.CanTap("VC_DiscountItem(Clone)"), "today's offers");
		// Keeps the offer object itself. The comparison at the end relies on the new day's offers
		// arriving as another object.
		var oldOffers = StoreManager.Instance.dailyStoreData.Equip;
		// Both branches end in a window with a BuyBtn, but for different kinds of offers, which
		// are refreshed separately.
		if (offer == "chest")
			ChestBuyView.Open(StoreManager.Instance.chestStoreData.ChestsData.First(static c => c.ChestLvId == DailyFreeChest));
		else
			game.Tap("VC_DiscountItem(Clone)");
		game.Until(() => game.CanTap("BuyBtn"), "the price");

		// Nothing is clicked here. The window with the outdated price must close by itself after
		// midnight.
		game.Until(() => !game.Shows("BuyBtn"), "the new day's offers", 90);
		game.SaveScreenshot("after");
		Assert.NotEqual(oldOffers.LastRefreshTime, StoreManager.Instance.dailyStoreData.Equip.LastRefreshTime);
		Assert.True(StoreManager.Instance.IsFree(DailyFreeChest));
		Nothing.In(game.Errors);
	}

	[Fact]
	public void The_price_of_a_daily_offer_rises_after_a_purchase_even_if_the_player_leaves_the_store_immediately()
	{
		using var game = new GameUnderTest("left-store");
		game.RegisterWith(static player => player.Diamonds = 100);
		game.Tap("VC_StoreButton");
		game.Until(() => game.CanTap("VC_DiscountItem(Clone)"), "today's offers");
		// Read before the purchase, since the daily offer and its price vary.
		var price = Price();
		game.Tap("VC_DiscountItem(Clone)");
		game.Until(() => game.CanTap("BuyBtn"), "the price");
		// Added only now, while the price window is open. With no window open, LeaveStore would
		// leave the store on the next frame, before anything was bought.
		game.Drawing += LeaveStore;
		game.Tap("BuyBtn");
		game.Until(() => game.CanTap("VC_StoreButton"), "the hub");
		// Must be removed before the store is opened again, or the player would be sent straight
		// back to the hub.
		game.Drawing -= LeaveStore;
		game.TakeGifts();
		game.Tap("VC_StoreButton");
		game.Until(() => game.CanTap("VC_DiscountItem(Clone)"), "today's offers again");
		// The higher price must have reached the store's data although the reply came when its
		// page was no longer open.
		Assert.Equal(price + 1, Price());

		int Price() => int.Parse(game.Find("VC_DiscountItem(Clone)")!.Get<Text>("CurrentPriceText")!.DisplayedText);

		// The click on the buy button closes the window. Leave the store before the server's response arrives.
		void LeaveStore()
		{
			// The store without any window means that the price window has just closed, which is
			// the moment between the request and the reply.
			if (ViewManager.Instance is { CurrentViewID: ViewID.NewStoreView, windowsCount: 0 })
				ViewManager.Instance.SwitchView(ViewID.MainView);
		}
	}

	/// <summary>
	/// With the short pause the eight clicks take about 0.8 seconds, with the long one about 4. So
	/// the clicks fall both during and well after the closing of the window.
	/// </summary>
	[Theory]
	[InlineData(0.1)]
	[InlineData(0.5)]
	public void Clicking_several_times_on_a_price_buys_only_one_pack(double pause)
	{
		using var game = new GameUnderTest("hasty-purchase");
		game.RegisterWith(static player => player.Diamonds = 500);
		ViewManager.Instance.SwitchView(ViewID.NewStoreView, StorePart.GemAndCoinStore);
		game.Tap("VC_GemPack(Clone)");
		game.Until(() => game.CanTap("BuyBtn"), "the price");
		// Clicks go to this fixed spot even when the button has gone, as those of an impatient
		// player would.
		var buyButtonPosition = GameUnderTest.CenterOf(game.Find("BuyBtn")!);
		for (var click = 0; click < 8; click++)
		{
			game.Touch(buyButtonPosition);
			game.Wait(pause);
		}
		game.Wait(1.5);
		// One pack costs 10 of the 500 diamonds. Two purchases would leave 480.
		Assert.Equal(490u, Me.Diamond);
		// Depending on the pause, the last clicks may have opened a price again. Open one only if
		// there is none.
		if (!game.CanTap("BuyBtn"))
			game.Tap("VC_GemPack(Clone)");
		game.Tap("BuyBtn");
		// The protection against repeated clicks must end: a deliberate purchase afterwards has to
		// work.
		game.Until(static () => Me.Diamond < 490, "a second purchase", 2);
	}

	[Fact]
	public void Another_pack_can_be_bought_shortly_after_a_purchase()
	{
		using var game = new GameUnderTest("next-purchase");
		game.RegisterWith(static player => player.Diamonds = 500);
		ViewManager.Instance.SwitchView(ViewID.NewStoreView, StorePart.GemAndCoinStore);
		game.Tap("VC_GemPack(Clone)");
		game.Tap("BuyBtn");
		game.Wait(0.5);
		Assert.Equal(490u, Me.Diamond);
		// Takes the last pack on the page and touches it only half a second after the first
		// purchase.
		game.Touch(GameUnderTest.CenterOf(game.FindClickables().Last(static node => node.Name == "VC_GemPack(Clone)")));
		game.Until(() => game.CanTap("BuyBtn"), "the price");
		var buyButtonPosition = GameUnderTest.CenterOf(game.Find("BuyBtn")!);
		// Early clicks may be ignored so soon after a purchase, but at least one of the five has
		// to buy the pack.
		for (var click = 0; click < 5; click++)
		{
			game.Touch(buyButtonPosition);
			game.Wait(0.5);
		}
		Assert.True(Me.Diamond < 490);
	}

	[Fact]
	public void Equipment_cards_are_not_sold_if_the_player_no_longer_needs_them()
	{
		using var game = new GameUnderTest("useless-cards");
		game.RegisterWith(player =>
		{
			// Enough diamonds, so that a refusal can't be due to the price.
			player.Diamonds = 500;
			// Raises each piece of equipment to its last rank. Existing entries are copied with
			// their other values, and missing ones are created with their ID.
			foreach (var (id, ranks) in game.Server.World.Catalogues.Wear.Ranks)
				player.Wardrobe.Equips[id] =
					new(player.Wardrobe.Equips.GetValueOrDefault(id) ?? new() { EquipId = id }) { Rank = ranks.Count };
		});
		game.Tap("VC_StoreButton");
		game.Until(() => game.Shows("VC_DiscountItem(Clone)"), "today's offers");
		game.SaveScreenshot("store", 1);
		var offer = game.Find("VC_DiscountItem(Clone)")!;
		Assert.Equal(("Max rank", false), (offer.Get<Text>("boughtShowText")!.DisplayedText, offer.Get<Button>()!.Interactable));

		// Sends the purchase past the disabled button, to check that the server refuses it as
		// well. The balance must remain 500.
		Game.Instance.SendExternalMsg(new BuyEquip { Id = StoreManager.Instance.dailyStoreData.Equip.CommonEquipId });
		game.Wait(0.5);
		Assert.Equal(500u, Me.Diamond);
		// The older store view sells the same equipment and must not offer it either.
		ViewManager.Instance.SwitchView(ViewID.StoreView, StorePart.DailyStore);
		game.SaveScreenshot("outfitter", 1);
		Assert.False(game.CanTap("BuyBtn"));
	}

	[Fact]
	public void Unlocking_a_stadium_immediately_raises_the_prices_in_the_store()
	{
		using var game = new GameUnderTest("new-prices");
		game.RegisterWith(static player => (player.Stadium, player.StadiumShown, player.Fans, player.Coins) = (2, 2, 950, 20000));
		game.Server.World.RunRequest("test", () =>
		{
			// Single requires exactly one player online. The new fans reach the client through the
			// update of this session.
			var session = game.Server.World.Online.Values.Single();
			session.Player.Fans = 2050;
			game.Server.World.FanUnlocks.Update(session);
		});
		ViewManager.Instance.SwitchView(ViewID.MainView);
		// Wait until the client knows of the stadium. Before that, the old prices would be
		// correct.
		game.Until(() => DataCenter.Instance.HasNewStadium, "the new stadium");
		ViewManager.Instance.SwitchView(ViewID.NewStoreView);
		game.Wait(1);
		// The stadium still counts as new, so the player hasn't been shown it yet. The prices of
		// stadium 3 must apply even so.
		Assert.True(DataCenter.Instance.HasNewStadium);
		Assert.Equal(game.Server.World.Catalogues.Chests.CoinPrice(3), StoreManager.Instance.CoinPrice);
	}

	[Fact]
	public void Purchases_and_free_gifts_are_delivered_on_every_page_of_the_store()
	{
		using var game = new GameUnderTest("store");
		game.Register("Sam");
		// The balances at the start. The checks below add each gain and cost to them, so the order
		// of the purchases matters.
		var (diamonds, coins) = (Me.Diamond, Me.CoinCount);
		game.Tap("VC_StoreButton");
		game.SaveScreenshot("chests", 1.5);
		game.Tap("VC_BestChest(Clone)");
		game.Tap("BuyBtn");
		game.SaveScreenshot("lack", 1);
		// The player can't afford the chest and is offered ways to get diamonds. This one gives 3.
		game.Tap("GetMoreBtn_Left");
		game.TakeGifts();
		Assert.Equal(diamonds + 3, Me.Diamond);

		game.OpenTab(3);
		game.SaveScreenshot("bank", 1);
		game.Tap("VC_GemPack(Clone)");
		game.SaveScreenshot("coins", 1);
		game.Tap("BuyBtn");
		game.TakeGifts();
		// The pack exchanges 10 diamonds for 2500 coins.
		Assert.Equal((diamonds + 3 - 10, coins + 2500), (Me.Diamond, Me.CoinCount));

		game.Tap("HelpButton");
		game.SaveScreenshot("regular", 1);
		game.Tap("RightButton");
		game.SaveScreenshot("more-regular", 1);
		Assert.Equal("2", World.All<Win_VipReward>().Single().Node.Get<Text>("VipNextLevelText")!.Value);
		game.Tap("CloseButton");

		game.OpenTab(1);
		game.SaveScreenshot("daily", 1);
		game.Tap("FreeButton");
		game.TakeGifts();
		game.SaveScreenshot("daily-taken", 1);
		Assert.Equal(coins + 2500 + 500, Me.CoinCount);

		game.OpenTab(0);
		game.Tap("VC_ShoppingChest(Clone)");
		game.SaveScreenshot("free-chests", 1);
		game.Tap("AdsButton");
		game.OpenChest();
		game.SaveScreenshot("one-taken", 1);
		// The client must know that one free chest has been used today.
		Assert.Equal(1, StoreManager.Instance.ChestFreeInfo!.FreeChestGotCount);
		game.Tap("CloseButton");
		game.Tap("VC_DiscountItem(Clone)");
		game.SaveScreenshot("equipment", 1);
		game.Tap("BuyBtn");
		game.TakeGifts();
		// The second 10 is the price of the daily equipment.
		Assert.Equal(diamonds + 3 - 10 - 10, Me.Diamond);

		// The opened chest may have contained coins, so the earlier balance can't be used for the
		// price of the skill.
		coins = Me.CoinCount;
		game.OpenTab(4);
		game.SaveScreenshot("skills", 1);
		game.Tap("VC_ItemShopping(Clone)");
		game.SaveScreenshot("skill", 1);
		game.Tap("BuyBtn");
		game.TakeGifts();
		Assert.Equal(coins - 300, Me.CoinCount);
		Nothing.In(game.Errors);
	}

	/// <summary>
	/// Looks up the client's current data at each use, so values are never left over from before a
	/// reply. Only valid once a player is logged in.
	/// </summary>
	static Zt4Proto.PlayerData Me => DataCenter.Instance.MyPlayerMsg!.BasicData;
}
