/*
 * Plays journeys of a player through the wardrobe and the views around it, such as the hub, the
 * store and a match. Each test creates its own game, registers a player, mostly through
 * RegisterWith with gifts and currencies, and then drives the client by taps, direct calls or
 * messages. Answers and animations take time, so the steps wait with Until for a state, or with
 * Wait for a fixed time, before the next tap or check. Where a test changes the server's data
 * directly, it does so inside RunRequest.
 */
using Engine;
using ZT4.Client;
using Zt4Proto;
using static Tests.WardrobeSteps;

namespace Tests;

public class WardrobeJourneyTests
{
	[Fact]
	public void Upgraded_boots_are_still_worn_after_a_restart()
	{
		using var game = new GameUnderTest("wardrobe");
		game.RegisterWith(player => player.Coins = 5000, (ParkBoots, 40));
		// The later checks only mean something if the boots aren't worn at the start.
		Assert.False(Wears("boot01"));

		game.OpenWardrobe();
		game.SaveScreenshot("equipment");
		PlayerShowView.Instance!.ShowEquip(Part.Boots);
		game.Wait(2);
		game.TapItem(ParkBoots);
		game.SaveScreenshot("boots");
		// The boots are only selected here and not equipped yet, so this texture comes from the
		// preview.
		Assert.True(Wears("boot01"), "The player doesn't try on the boots");
		// The item window must line up with the list. A difference of up to 2 units is accepted.
		Assert.Equal(LeftEdge("EquipsShow"), LeftEdge("EquipShowWindow(Clone)"), 2f);

		game.Tap("UpButton");
		game.Until(() => game.Find("TipText") != null, "the end of the upgrade animation");
		game.SaveScreenshot("better");
		game.Wait(1);
		game.Tap("EquipUpgradeWindow(Clone)");
		game.Tap("SelectButton");
		game.Until(() => Item(ParkBoots).isEquiping, "the boots to be worn");
		game.SaveScreenshot("worn");
		game.Tap("BackButton");
		game.ToHub();
		// The wardrobe has been left, so the boots must now show because they are worn, not
		// because they are selected.
		Assert.True(Wears("boot01"));
		Nothing.In(game.Errors);

		game.Restart();
		game.ToHub();
		Assert.Equal((2, true), (Item(ParkBoots).rank, Item(ParkBoots).isEquiping));
		Assert.True(Wears("boot01"));

		// Converts the left edge from the element's own coordinates to world coordinates, so that
		// elements with different parents can be compared.
		float LeftEdge(string name) => game.Find(name)!.ToWorld(new(game.Find(name)!.Rect!.Min, 0)).X;
	}

	[Fact]
	public void Clicking_the_upgrade_button_of_an_item_twice_buys_only_one_rank()
	{
		using var game = new GameUnderTest("hasty");
		// These are ten times the coins and cards of the test above, so a second upgrade wouldn't
		// fail merely for lack of them.
		game.RegisterWith(static player => player.Coins = 50000, (ParkBoots, 400));
		game.OpenWardrobe();
		PlayerShowView.Instance!.ShowEquip(Part.Boots);
		game.Wait(2);
		game.TapItem(ParkBoots);
		var rank = Item(ParkBoots).rank;
		var button = game.Find("UpButton")!.Get<Button>()!;
		// There is no wait between the clicks, so the second one comes before the first has been
		// answered.
		button.Click();
		button.Click();
		game.Until(() => Item(ParkBoots).rank > rank, "the upgraded boots");
		// The wait above ends with the first upgrade. These three seconds give a second one time
		// to arrive before the ranks are compared.
		game.Wait(3);
		Assert.Equal(rank + 1, Item(ParkBoots).rank);
		Assert.True(button.Interactable);
		Nothing.In(game.Errors);
	}

	[Theory]
	[InlineData(false)]
	[InlineData(true)]
	public void The_new_colour_of_an_item_is_saved_even_if_the_player_quits_or_disconnects_in_the_wardrobe(bool connectionBreaks)
	{
		using var game = new GameUnderTest(connectionBreaks ? "wardrobe-cut-off" : "wardrobe-closed");
		game.RegisterWith(static _ => { }, (ParkBoots, 2));
		game.OpenWardrobe();
		PlayerShowView.Instance!.ShowEquip(Zt4Proto.Part.Boots);
		game.Wait(2);
		game.TapItem(ParkBoots);
		game.Wait(0.5);
		// The item window stays open after this. The hue must therefore be saved by the disconnect
		// or by quitting, not by closing the window.
		game.Find("DyeHueSlider")!.Get<Slider>()!.Value = 200;

		if (connectionBreaks)
		{
			game.Network.Disconnect();
			// The client has to notice the loss itself first. Otherwise ToHub could begin while
			// the client still believes that it is connected.
			game.Until(static () => !Connection.Instance.IsConnected, "the disconnect");
			game.Wait(0.5);
			game.ToHub();
		}
		else
		{
			GameProgram.Stop();
			// After the game has stopped, the server is stepped by hand so that it can process
			// what the client sent while quitting.
			game.Server.Step();
		}
		game.Restart();
		game.ToHub();
		Assert.Equal(200, Item(ParkBoots).DyeHue);
	}

	/// <summary>
	/// The clicks are split at the commas and run in order, half a second apart. For example, "turn
	/// around, hub" with 3 taps FlipButton three seconds after the wardrobe appears, and BackButton
	/// half a second later.
	/// </summary>
	[Theory]
	[InlineData("jerseys, turn around, equipment", 3)]
	[InlineData("turn around", 0.5)]
	[InlineData("another ball", 0.1)]
	[InlineData("turn around, hub", 3)]
	public void The_player_model_stays_next_to_the_ball_after_quick_clicks_in_the_wardrobe(string clicks, double secondsBeforeClicks)
	{
		using var game = new GameUnderTest("wardrobe-quick");
		game.RegisterWith(static _ => { }, (ParkBall, 16));
		// OpenWardrobe isn't used here, because its extra second of waiting would rule out the
		// case that clicks after 0.1 seconds.
		game.Tap("EquipButton");
		game.Until(() => game.Shows("PlayerShowView"), "the wardrobe");
		game.Wait(secondsBeforeClicks);
		foreach (var click in clicks.Split(", "))
		{
			// The last branch taps FlipButton for every word that isn't listed, so a misspelt
			// click would still run, as turning around.
			if (click == "another ball")
				game.TapItem(ParkBall);
			else if (click is "jerseys" or "equipment")
				PlayerShowView.Instance!.Node.GetBelow<TabPageController>()!
					.TaptabButton(click == "jerseys" ? PlayerShowView.JerseyPanelID : PlayerShowView.EquipPanelID);
			else
				game.Tap(click == "hub" ? "BackButton" : "FlipButton");
			game.Wait(0.5);
		}
		Assert.InRange(DistanceToBall(), 0, 1);
		// After leaving the wardrobe, the player model first kicks the ball away. Wait until this animation has ended.
		game.Wait(6);
		// Both values matter: the model could be idle but far from the ball, or near it in the
		// wrong animation.
		Assert.Equal((MenuPlayer.IdleClip, true), (Player.GetMyPlayer()!.CurrentAnimationId, DistanceToBall() < 1));
		Nothing.In(game.Errors);

		static float DistanceToBall() => System.Numerics.Vector3.Distance(Ball.GetBall()!.Node.Position, Player.GetMyPlayer()!.Node.Position);
	}

	[Fact]
	public void A_new_player_can_open_the_face_tab_of_the_wardrobe_but_not_the_equipment_tab()
	{
		using var game = new GameUnderTest("wardrobe-new");
		game.Register("Ana");
		// Register alone gives none of the progress that RegisterWith adds, so the hub has no
		// equipment button and the wardrobe is entered through the player's area.
		Assert.False(game.Shows("EquipButton"));

		game.Tap("PlayerArea");
		game.Until(() => game.Shows("VC_BaseAppearance"), "the tab for the face");
		game.Wait(1);
		game.Tap("Tab(Clone)");
		game.Until(() => game.Shows("Win_TipBox(Clone)"), "the hint about locked equipment");
		// The refused click must leave the face tab open.
		Assert.True(game.Shows("VC_BaseAppearance"));
		Nothing.In(game.Errors);
	}

	/// <summary>The career doesn't bring any fans.</summary>
	[Fact]
	public void If_a_jersey_requires_more_fans_its_Get_button_takes_the_player_from_career_mode_to_online_matches()
	{
		const uint LockedJersey = 60210;
		using var game = new GameUnderTest("locked-shirt");
		game.RegisterWith(static player => player.Fans = 2000);
		game.Tap("SelectStadiumButton");
		game.Touch(GameUnderTest.CenterOf(game.Find("VC_PveMatch(Clone)")!.FindChildRecursive("EnterButton")!));
		game.Until(() => game.CanTap("EquipButton") && Game.Instance.CurrSelectGameType == GAME_TYPE.GAME_PVE, "the hub with the career selected");
		game.OpenWardrobe();
		PlayerShowView.Instance!.Node.GetBelow<TabPageController>()!.TaptabButton(PlayerShowView.JerseyPanelID);
		game.Wait(1);
		// Opens the jersey by its id, so the test doesn't depend on its position in the list.
		VC_JerseyShow.Open(LockedJersey);
		game.Wait(0.5);
		game.Touch(GameUnderTest.CenterOf(game.Find("JerseyShowWindow(Clone)")!.FindChildRecursive("Button")!));
		game.Until(() => ViewManager.Instance.TryGetWindow<FingerGuide>() != null, "the tutorial finger");
		game.SaveScreenshot("hub");
		// The selected mode and the scene name are separate values, and either could be left
		// behind when the other changes.
		Assert.Equal((GAME_TYPE.GAME_QUICK_START, "Art03"), (Game.Instance.CurrSelectGameType, Constants.ArtSceneName));

		// The hint about tasks that require online matches also switches from the career to online matches.
		game.Tap("TaskButton");
		game.Until(() => game.CanTap("BackButton"), "the tasks");
		// The Get button has already switched to online matches. Without going back to the career,
		// the last check would pass even if the hint did nothing.
		Game.Instance.CurrSelectGameType = GAME_TYPE.GAME_PVE;
		ViewManager.Instance.SwitchView(ViewID.MainView);
		// Raises the hint through the client's own dispatcher, so the player needs no matching
		// task.
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgShowTaskGuid).Put("GuidType", 1));
		game.Until(() => ViewManager.Instance.TryGetWindow<FingerGuide>() != null, "the tutorial finger");
		game.SaveScreenshot("task");
		Assert.Equal(GAME_TYPE.GAME_QUICK_START, Game.Instance.CurrSelectGameType);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void A_jersey_keeps_its_number_if_the_new_number_expires_before_the_player_confirms_it()
	{
		const uint LaurelNumber = 65503;
		using var game = new GameUnderTest("number-late");
		game.RegisterWith(static player => player.Diamonds = 20, (WardrobeFixture.SecondJersey, 10), (WardrobeFixture.GreenSeven, 1),
			(LaurelNumber, 1));
		game.OpenWardrobe();
		var equipment = EquipManager.Instance;
		// The jersey gets a number first, so that there is one to keep when the replacement fails.
		equipment.PrintNumber(WardrobeFixture.SecondJersey, WardrobeFixture.GreenSeven);
		game.Wait(1);
		SelectJerseyPanel.Open(LaurelNumber);
		game.Wait(1);
		game.Touch(GameUnderTest.CenterOf(World.All<VC_SelectJersey>().Single(static j => j.JerseyId == WardrobeFixture.SecondJersey).Node));
		// The expiry is moved to the present on the client, after the number and the jersey have
		// been chosen. The wait that follows lets the time pass before the player confirms.
		equipment.GetJerseyNumberRecord(LaurelNumber)!.ExpireTime = (ulong)TimeHelper.utcNow;
		game.Wait(2);
		game.Tap("ConfirmButton");
		game.SaveScreenshot("told");
		// The number is read from the client and the diamonds from the server. All 20 diamonds are
		// still there, so nothing was paid.
		Assert.Equal((WardrobeFixture.GreenSeven, 20L),
			(equipment.GetJerseyRecord(WardrobeFixture.SecondJersey)!.NumberId, game.ServerSession!.Player.Diamonds));
	}

	[Fact]
	public void The_player_model_wears_gloves_in_the_wardrobe_but_not_in_the_hub()
	{
		const string Gloves = "glove_default";
		using var game = new GameUnderTest("gloves");
		game.RegisterWith(static _ => { }, (ParkBoots, 40));
		Assert.False(Wears(Gloves));
		// The message below names this jersey as both source and target. It changes no clothes, so
		// only the client's reaction to it is tested.
		var jersey = EquipManager.Instance.GetUsingJerseyId(Part.Jersey);
		// Simulate a server response that arrives after the player has left the wardrobe.
		Game.Instance.ReciveMessage(new ReplaceJersey { SourceId = jersey, TargetId = jersey });
		Assert.False(Wears(Gloves));

		game.OpenWardrobe();
		Assert.True(Wears(Gloves));
		// The boots are changed while the store covers the wardrobe, so the gloves must be there
		// again after going back even though the equipment has changed meanwhile.
		ViewManager.Instance.OpenView(ViewID.NewStoreView);
		game.Wait(1);
		EquipManager.Instance.ReplaceEquip(ParkBoots, 0);
		game.Until(() => Item(ParkBoots).isEquiping, "the boots to be worn");
		ViewManager.Instance.GoBack();
		game.Wait(1);
		Assert.True(Wears(Gloves));
		Nothing.In(game.Errors);
	}

	[Fact]
	public void Escape_returns_from_the_store_to_the_wardrobe()
	{
		using var game = new GameUnderTest("store-escape");
		game.RegisterWith(static _ => { });
		game.OpenWardrobe();
		game.OpenTab(PlayerShowView.BaseAppearancePanelID);
		game.Tap("VC_GetMoreAppearance(Clone)");
		game.Wait(1);
		// If the store had never opened, the last check would pass without any effect of the
		// Escape key.
		Assert.Equal(ViewID.NewStoreView, ViewManager.Instance.CurrentViewID);
		// The first press only closes the hint about chests.
		game.Press("Escape");
		game.Press("Escape");
		game.Wait(1);
		Assert.Equal(ViewID.PlayerShowView, ViewManager.Instance.CurrentViewID);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void Putting_on_a_hairstyle_or_jersey_from_a_chest_updates_the_players_portrait()
	{
		const uint Hair = 20815;
		using var game = new GameUnderTest("portrait");
		game.RegisterWith(static _ => { }, (Hair, 4), (WardrobeFixture.SecondJersey, 10));
		// The chests are made up on the client. RegisterWith has therefore given the player the
		// same items on the server, where putting them on must be accepted.
		foreach (var chest in new ChestContent[]
		{
			new() { Appearances = { new AppearanceFrag { AppearanceId = Hair, FragCount = 4, IsNew = true } } },
			new() { Jerseys = { new JerseyFrag { JerseyId = WardrobeFixture.SecondJersey, FragCount = 10, IsNew = true } } },
		})
		{
			// This is read again in each round, so the jersey has to change the portrait that
			// already shows the new hair.
			var before = Portrait();
			OpenChestShow.Open(30101, chest);
			game.Tap("OpenButton");
			game.Tap("ImmediatelyEquipButton");
			game.ContinueUntil(() => game.CanTap("MatchButton"), "the hub");
			game.Wait(1);
			Assert.NotEqual(before, Portrait());
		}
		Nothing.In(game.Errors);

		// Describes the portrait by the names of the meshes and textures below two of its nodes,
		// so a changed mesh or texture changes the text. Single requires that exactly one
		// HeadSculpture exists.
		static string Portrait() => string.Join(' ', World.All<HeadSculpture>().Single().Node.Tree()
			.Where(static n => n.Name is "Dummy_hair" or "Dummy_clothup")
			.SelectMany(static n => n.AllBelow<MeshRenderer>())
			.Select(static r => r.Node.Name + r.Texture?.Name));
	}

	[Fact]
	public void One_click_puts_on_a_whole_costume()
	{
		using var game = new GameUnderTest("costume-all");
		// Gives 50 cards for each of the five ids from 50101 to 50105. The stadium becomes 2,
		// because this callback runs after RegisterWith has set it to 3.
		game.RegisterWith(player => (player.Stadium, player.StadiumShown) = (2, 2),
			[.. Enumerable.Range(50101, 5).Select(static part => ((uint)part, 50))]);
		game.OpenWardrobe();
		PlayerShowView.Instance!.Node.GetBelow<TabPageController>()!.TaptabButton(PlayerShowView.CostumePanelID);
		game.Wait(1);
		CostumeShowPanel.Open(EquipManager.PartToCostumeId(50101));
		game.SaveScreenshot("owned");
		// Marks a part as new by hand, so that wearing the costume has a mark to remove.
		Tips.Instance.AddNewCostumePartId(50101);
		Assert.True(Tips.Instance.HaveNewCompCostume());
		game.Tap("WearAllButton");
		game.Until(static () => EquipManager.Instance.getEquipedEntireCostumes().Count == 1, "all parts to be worn");
		game.Wait(0.5);
		game.SaveScreenshot("worn");
		Assert.False(game.CanTap("WearAllButton"));
		Assert.False(Tips.Instance.HaveNewCompCostume());
	}

	[Fact]
	public void Gloves_from_the_wardrobe_preview_are_removed_before_a_friendly_match()
	{
		// Single fails if no hands are visible, and also if gloves and bare hands are visible at
		// once.
		static string VisibleHands() =>
			ZT4.Client.Player.GetMyPlayer()!.GetModel()!.Child("Dummy_hand")!.Children.Single(static c => c.ActiveInTree).Name;

		using var game = new GameUnderTest("wardrobe-friendly");
		game.RegisterWith(static _ => { });
		game.OpenWardrobe();
		Assert.StartsWith("mesh_glove", VisibleHands());
		// The match starts from the store, so no return to the hub can have removed the gloves
		// beforehand.
		ViewManager.Instance.OpenView(ViewID.NewStoreView);
		game.Wait(1);
		// The server sends the start message directly, so no second player has to accept an
		// invitation.
		game.OnServer(static (_, me) => me.Send(new StartInviteMatch { StadiumId = 1, RoundCount = 1 }));
		game.Until(static () => ViewManager.Instance.CurrentViewID == ViewID.MatchView, "the match", 5);
		game.Wait(0.5);
		Assert.StartsWith("mesh_hand", VisibleHands());
	}

	[Fact]
	public void An_expired_costume_can_be_renewed()
	{
		const uint Helmet = 50101, Armour = 50102;
		using var game = new GameUnderTest("costume-over");
		game.RegisterWith(player => player.Diamonds = 20, (Helmet, 10), (Armour, 10));
		// The helmet expires on the server before the restart, so the client receives it as
		// already expired when it loads the player.
		game.Server.World.RunRequest("test",
			() => game.Server.World.Players[DataCenter.Instance.MyId].Wardrobe.Parts[Helmet].EndTime = TimeHelper.utcNow - 10);
		game.Restart();

		game.ContinueUntil(() => game.Shows("CosutmePassDueTipWindow(Clone)"), "the message about the expired costume");
		game.SaveScreenshot("over");
		game.Touch(GameUnderTest.CenterOf(game.Find("CosutmePassDueTipWindow(Clone)")!.FindChildRecursive("Button")!));
		game.Until(() => game.CanTap("RenewalButton"), "the costume in the wardrobe");
		game.SaveScreenshot("costume");
		game.Tap("RenewalButton");
		game.SaveScreenshot("price");
		Assert.Equal("5", game.Find("DiamondCostText")!.Get<Text>()!.DisplayedText);
		// The armour expires while the price window is open. It is changed on both sides, because
		// this direct change on the server isn't sent to the client. The price must then rise from
		// 5 for one part to 10 for two.
		game.Server.World.RunRequest("test",
			() => game.Server.World.Players[DataCenter.Instance.MyId].Wardrobe.Parts[Armour].EndTime = TimeHelper.utcNow - 10);
		EquipManager.Instance.GetCostumePartData(Armour)!.EndTime = TimeHelper.utcNow - 10;
		game.SaveScreenshot("higher-price", 0.1);
		Assert.Equal("10", game.Find("DiamondCostText")!.Get<Text>()!.DisplayedText);
		game.Tap("ConfirmButton");
		game.Until(() => EquipManager.Instance.GetCostumePartData(Helmet)!.EndTime > TimeHelper.utcNow, "the renewal of the helmet");
		game.Until(() => !game.Shows("RenewalButton"), "the renewal of all parts");
		// Of the 20 diamonds, 10 remain, so the player paid exactly the displayed price.
		Assert.Equal(10u, DataCenter.Instance.MyPlayerMsg!.BasicData.Diamond);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void Clicking_the_announcement_of_a_new_jersey_opens_the_wardrobe()
	{
		using var game = new GameUnderTest("new-kit");
		game.Register("Ana");
		var world = game.Server.World;
		var session = world.Online.Values.Single();
		world.RunRequest("test", () =>
		{
			// The fans are set first, because Update is to work with the new number.
			session.Player.Fans = 150;
			world.FanUnlocks.Update(session);
		});
		game.Wait(1);
		ViewManager.Instance.SwitchView(ViewID.MainView);

		game.Until(() => game.CanTap("JumpButton"), "the message about the new jersey");
		game.SaveScreenshot("kit");
		Assert.Contains(TextManager.Instance["TXT_Kit_01"], game.Find("DescText")!.Get<Text>()!.DisplayedText);
		game.Tap("JumpButton");
		game.Until(() => game.Shows("PlayerShowView"), "the wardrobe");

		// The player has seen the jersey. Another message from the server must not mark it as new again.
		var jersey = session.Player.Wardrobe.Kits.Keys.First(Tips.Instance.IsNewJersey);
		Tips.Instance.LookedJersey(jersey);
		// One more card of the same jersey makes the server report an id that the player has
		// already looked at.
		world.RunRequest("test", () => world.Gifts.Give(session.Player, [new(jersey, 1)], "test"));
		game.Wait(1);
		Assert.False(Tips.Instance.IsNewJersey(jersey));
		Nothing.In(game.Errors);
	}
}
