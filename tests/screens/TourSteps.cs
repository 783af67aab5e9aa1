/*
 * Leads the real client through its views, windows and widgets so that Tour can take a screenshot
 * of each. The entries of All have the shape that Tour.Run takes. Run records a failure, then
 * switches to the hub and closes the windows, so a step can begin by tapping buttons of the hub.
 * To fill a screen, a step changes the player on the server with OnServer, dispatches a message
 * inside the client, or passes sample parameters to a window. RegisterPlayer isn't in the list and
 * has to come first, because the steps need a registered player and the items that the player is
 * given.
 */
using Server;
using Zt4Proto;
using ZT4.Client;
using static Tests.WardrobeFixture;
using World = Engine.World;

namespace Tests;

/// <summary>The steps of the tour through all screens. They provide sample data for screens that would otherwise be empty.</summary>
static class TourSteps
{
	/// <summary>
	/// The steps are named methods because Tour.Run puts the name of the method in front of the
	/// message when one fails. PlayMatch comes before PlayCareerLevel, which makes MatchButton lead
	/// to the career. Disconnect is last because it restarts the server.
	/// </summary>
	public static readonly Action<Tour>[] All =
	[
		VisitTutorialWindows, VisitMessageWindows, VisitSettings, VisitProfile, VisitMailbox, VisitStore, VisitEvents, VisitTasks,
		VisitStreakWindows, VisitLeague, VisitWardrobe, VisitSkills, VisitStadiums, PlayMatch, PlayCareerLevel, VisitDeveloperTools,
		VisitChat, Disconnect,
	];

	static ViewManager Views => ViewManager.Instance;

	static string GetText(string id) => TextManager.Instance[id];

	/// <summary>
	/// Runs a change as a request in the server's world and fails the step if RunRequest returns
	/// false. Single also throws unless exactly one player is online. The half second afterwards
	/// gives messages that the change sends time to reach the client. Server.World is written out
	/// because World alone means Engine.World here.
	/// </summary>
	static void OnServer(this Tour tour, Action<Server.World, Session> change)
	{
		var world = tour.Game.Server.World;
		Assert.True(world.RunRequest("test", () => change(world, world.Online.Values.Single())));
		tour.Game.Wait(0.5);
	}

	/// <summary>
	/// For windows that open with a button. CaptureAndClose waits for the window, so the tap needs
	/// no wait of its own, and closing it uncovers the screen with the next button.
	/// </summary>
	static void TapAndCapture(this Tour tour, string button, string window)
	{
		tour.Game.Tap(button);
		tour.CaptureAndClose(window);
	}

	/// <summary>
	/// The position of a name in pages is the index of its tab, and the name only labels the
	/// screenshot. In the store, for example, "bank" is the fourth name and so belongs to tab 3.
	/// Names in another order than the tabs would label the pictures wrongly. The last tab stays
	/// open afterwards.
	/// </summary>
	static void CaptureTabs(this Tour tour, Action<string> capture, params string[] pages)
	{
		for (var i = 0; i < pages.Length; i++)
		{
			tour.Game.OpenTab(i);
			capture(pages[i]);
		}
	}

	/// <summary>Registers a player, and takes screenshots from the first start to the hub.</summary>
	public static void RegisterPlayer(Tour tour)
	{
		var game = tour.Game;
		// There is no settle time, because the loading view can give way to the next screen within
		// the usual second.
		tour.CaptureView(ViewID.LoadView, settleTime: 0);
		game.ContinueUntil(() => game.CanTap("NameFiled"), "the name window");
		tour.CaptureWindow(WindowID.Win_Register);
		game.RegisterWithEverything();
		tour.CaptureView(ViewID.MainView);
	}

	/// <summary>Registers a player who has a few items of every kind and has finished the tutorial.</summary>
	public static void RegisterWithEverything(this GameUnderTest game)
	{
		// The callback sets up the player's account, and the pairs after it are items with their
		// counts. Later steps rely on them: VisitWardrobe upgrades ParkBoots, prints and combines
		// GreenSeven, and shows the knight's costume.
		game.RegisterWith(static player =>
		{
			(player.Coins, player.Diamonds, player.Fans, player.MaxFans) = (24800, 640, 2000, 2000);
			foreach (var slot in player.Slots.Take(2))
				slot.GrooveState = GrooveState.Opened;
		}, (Tests.WardrobeSteps.ParkBall, 16), (Tests.WardrobeSteps.ParkBoots, 40), (1203, 1), (SecondJersey, 10), (61201, 10),
			(GreenSeven, 8), (BlueSeven, 2), (GreenOne, 1), (KnightHelmet, 10), (KnightArmour, 3), (20815, 4), (20817, 1));
		// The client keeps the progress of its guides in Archive, so it must be marked as finished
		// here as well. Otherwise a guide could open over the hub and cover the buttons that the
		// steps tap.
		Archive.SetGuidLevel(GuidLevel.Over);
		Archive.SetLeagueIsGuideStep(3);
		Archive.SetLeagueReward();
		Archive.SetShowTask(1);
		// The highest int lies past every step number that the chest guide can have.
		Archive.SetChestGuidedStep(int.MaxValue);
		StoreManager.Instance.UpdateChestGuideRecord();
	}

	/// <summary>
	/// PromptBox and TutorialGuide open their windows with their own Show methods, so these are
	/// only captured and closed. VisitWindow would open them as well.
	/// </summary>
	static void VisitTutorialWindows(Tour tour)
	{
		PromptBox.Show("", [GetText(Texts.FirstMatch)], null, static () => { });
		tour.CaptureAndClose(WindowID.Win_PromptBox);
		tour.VisitWindow(WindowID.Win_PromptLine, "", new[] { GetText(Texts.HowToDip) });
		tour.VisitWindow(WindowID.Win_PromptStrip, GetText(Texts.WhatChestsHold));
		TutorialGuide.Show("", TextManager.Instance[Texts.EachWinIsOneStep], null, tour.Game.Find("MatchButton"),
			TutorialGuide.MyDirection.up, true, null, 1);
		tour.CaptureAndClose(WindowID.Win_TutorialGuid);
	}

	/// <summary>
	/// The parameters reach OpenWindow as a plain object array, so the compiler checks neither
	/// their order nor their types. A change to what a window expects has to be repeated here by
	/// hand.
	/// </summary>
	static void VisitMessageWindows(Tour tour)
	{
		tour.VisitWindow(WindowID.Win_ConfirmBox, GetText(Texts.QuitQuestion), "", GetText(Texts.Cancel), GetText("TXT_Quit"));
		tour.VisitWindow(WindowID.Win_PromptTipBox, GetText(Texts.AccountNotLinked), GetText(Texts.Ok), GetText(Texts.Cancel));
		tour.VisitWindow(WindowID.Win_Tip, GetText("TXT_Gambling_Help"));
		Win_TipBox.Open(GetText("TXT_PveLockedTip"));
		tour.CaptureAndClose(WindowID.Win_TipBox, 0.5);
		tour.VisitWindow(WindowID.Win_SystemTip, GetText("TXT_Ads_ConnectionLost"));
		tour.VisitWindow(WindowID.Win_Hint, GetText(Texts.NameRules));
		tour.VisitWindow(WindowID.Win_ChangeHint, GetText(Texts.NameRefused));
		tour.VisitWindow(WindowID.Win_SkipShop, GetText(Texts.NotEnoughDiamonds));
		tour.VisitWindow(WindowID.Win_Help, PveUtility.FillEnergyInterval("TXT_PVE_Energy_Help"));
		tour.VisitWindow(WindowID.Win_LackAssets, GetText(Texts.NotEnoughDiamonds), GetAssetsType.Gem);
		tour.VisitWindow(WindowID.Win_MaintainTip, GetText(Texts.ServerMaintenance));
		MessageBox.ShowAlertBox(GetText("TXT_Ads_ConnectionLost"));
		// CaptureWidget leaves the widget open, unlike CaptureAndClose. The alert box therefore
		// goes away with its own button, and the block window below with Close, or they would stay
		// in front of the next screens.
		tour.CaptureWidget("AlertBox");
		tour.Game.Tap("alertBtn");
		BlockWindow.Show("", "Ana");
		tour.CaptureWidget("BlockWindow");
		BlockWindow.Instacne!.Close();
		FingerGuide.Show(tour.Game.Find("MatchButton")!, null, FingerGuide.MyDirection.down);
		tour.CaptureAndClose(WindowID.Win_FingerGuid);
	}

	static void VisitSettings(Tour tour)
	{
		tour.VisitWindow(WindowID.Win_Province, "");
		// Ignore missing QR codes for the app stores, because they aren't part of the client.
		tour.IgnoreProblems("/images/");
		tour.VisitWindow(WindowID.Win_BoundAccountHint, GetText(Texts.NetworkError));
		// Numbers are boxed as objects here, so their exact type matters: a window that unboxes a
		// uint would throw on a plain 100234, which is an int.
		tour.VisitWindow(WindowID.Win_AskSwithAccount, "", 100234u, 12);
		tour.VisitWindow(WindowID.Win_ConfirmCovertAccount01, BindType.faceBook);
	}

	static void VisitProfile(Tour tour)
	{
		tour.Game.Tap("HeadImage");
		tour.CaptureWindow(WindowID.Win_PlayerInfoView);
		tour.TapAndCapture("UpdateInfoBtn", WindowID.Win_UpdateInfo);
	}

	static void VisitMailbox(Tour tour)
	{
		// The mailbox needs a mail before it is opened, because the step taps an entry and reads
		// the first mail. GetAllEmails()[0] would throw on an empty list.
		tour.OnServer(static (world, me) => world.Mailbox.Post(me.Player, MailKind.MatchReward, [new(10001, 700), new(10002, 5)]));
		tour.Game.Tap("Email");
		tour.CaptureWindow(WindowID.Win_Email);
		// The window is closed without a tap inside it, so the mail is still there for the next
		// taps.
		tour.TapAndCapture("DeleteAllEmailBtn", WindowID.Win_VC_toolTipImageAll);
		tour.Game.Tap("VC_EmailInfo(Clone)");
		tour.CaptureWindow(WindowID.Win_VC_ContentemailBg);
		tour.VisitWindow(WindowID.Win_VC_toolTipImage, EmailManager.Instance.GetAllEmails()[0].Id);
		// The windows of the mailbox have to be gone before the letter icon behind them can be
		// tapped.
		Views.CloseAllWindow();

		tour.OnServer(static (world, me) => world.FanLetters.Deliver(me));
		tour.Game.Tap("LetterIcon");
		tour.CaptureAndClose(WindowID.Win_Cartas, 2.5);
	}

	/// <summary>Opens each of the developer tools once.</summary>
	static void VisitDeveloperTools(Tour tour)
	{
		var game = tour.Game;
		// Run only switches the view and closes windows afterwards, so the step puts the tools
		// away itself with a second F1 at its end.
		game.Press("F1");
		tour.CaptureWidget(WidgetID.GW_DeveloperTools);
		game.Tap("Match");
		tour.CaptureWidget(WidgetID.FrameManageWiget);
		// The second tap takes the match widget away again before the next tool opens.
		game.Tap("Match");
		game.Tap("Values");
		game.Tap("Open");
		tour.CaptureWidget(WidgetID.GW_ParasArea);
		game.Press("Escape");
		game.Tap("Objects");
		tour.CaptureWindow(WindowID.Win_TestObjects);
		tour.TapAndCapture("Account", WindowID.Win_SwitchAccount);
		game.Tap("Range");
		tour.CaptureView(ViewID.LocalLoopGameView7);
		game.Tap("DivesOnly");
		tour.CaptureView(ViewID.LocalLoopGameView8);
		game.Tap("Hub");
		// The way back runs through the tools' own button, so the step waits until MatchButton can
		// be tapped, which shows that the hub is ready.
		game.Until(() => game.CanTap("MatchButton"), "the hub");
		game.Tap("Levels");
		game.Until(() => game.CanTap("ApplyBox"), "the level editor", 20);
		tour.CaptureWidget(WidgetID.GW_PveDebugMode);
		game.Tap("Hub");
		game.Until(() => game.CanTap("MatchButton"), "the hub");
		game.Press("F1");
	}

	static void VisitChat(Tour tour)
	{
		var game = tour.Game;
		game.Tap("ChatButton");
		// The change runs on the server but reads the player's looks from the client's
		// HeadSculpture. This works because both run in the same process.
		tour.OnServer(static (world, _) => world.SendToAll(new ChatMsg
		{
			UserId = 5,
			Name = "Golden Keeper",
			ClubName = "Windy Gulls",
			MessageContent = "Did you see that? In off both posts!",
			SendTime = world.Now,
			Nation = "DE",
			Appearances = HeadSculpture.Instance!.GetMyAppearanceData(),
		}));
		game.Tap("Massege_InputField");
		game.Type("Who has a keeper that dives to the left as fast as mine?");
		game.Tap("SendButton");
		game.Wait(5);
		game.Tap("Vs");
		tour.CaptureWindow(WindowID.Win_InviteFightSetting);
		game.Tap("SureButton");
		// This message has a ClubId but no Name, so the chat also shows an entry that comes from a
		// club instead of a player.
		tour.OnServer(static (world, _) => world.SendToAll(new ChatMsg
		{
			UserId = 6,
			ClubId = 1,
			ClubName = "Rusty Anchors",
			MessageContent = "Rusty Anchors is looking for new members!",
			SendTime = world.Now,
		}));
		tour.CaptureWindow(WindowID.Win_Chat);

		// Both messages go straight to the client, so the server knows nothing of this club. The
		// membership comes first, because the club chat is opened for a player who has a club.
		MessageDispatcher.Instance.DispatchMessage(new MyClubDataMsg { State = ClubState.HaveClub, Club = new() { ClubName = "Windy Gulls" } });
		MessageDispatcher.Instance.DispatchMessage(
			new ClubChatSysMsg { Type = ClubBroadCastType.CctJoinUs, OperatorName = "Ana", TargetName = "Ana", SendTime = TimeHelper.utcNow });
		Win_Chat.Open(ChatType.Club);
		tour.CaptureWindow(WindowID.Win_Chat, "club");
	}

	static void VisitStore(Tour tour)
	{
		var game = tour.Game;
		Views.SwitchView(ViewID.NewStoreView);
		tour.CaptureTabs(page => tour.CaptureView(ViewID.NewStoreView, page), "chests", "daily", "weekly", "bank", "skills");
		// CaptureTabs ended on "skills", so this item is tapped on tab 4. The calls of OpenTab
		// below go to the tabs with the next items: 3 for the gem pack and 0 for the chests.
		tour.TapAndCapture("VC_ItemShopping(Clone)", WindowID.Win_ItemBuy);
		game.OpenTab(3);
		tour.TapAndCapture("VC_GemPack(Clone)", WindowID.Win_GemOrCoinBuy);
		game.OpenTab(0);
		tour.TapAndCapture("VC_ShoppingChest(Clone)", WindowID.Win_FreeChest);
		tour.TapAndCapture("VC_DiscountItem(Clone)", WindowID.Win_DiscountItemBuy);
		game.Tap("VC_BestChest(Clone)");
		tour.CaptureWindow(WindowID.Win_ChestBuy);
		game.Tap("BuyBtn");
		// The same window is captured three times, each time after a tap that moves it on. The
		// page names keep the pictures apart: two files end in "-closed" and "-card", and the last
		// one has no suffix.
		tour.CaptureWindow(WindowID.Win_OpenChestShow, "closed");
		game.Tap("OpenButton");
		tour.CaptureWindow(WindowID.Win_OpenChestShow, "card", 2.5);
		game.Tap("SkipButton");
		tour.CaptureAndClose(WindowID.Win_OpenChestShow, 2);

		Views.SwitchView(ViewID.StoreView);
		tour.CaptureView(ViewID.StoreView);
		tour.TapAndCapture("AttributeBtn", StoreSingleEquipAttributeShow.Id);
		// ToArray fixes the list of buttons before the first touch, since a touch may change the
		// menu while the loop runs.
		foreach (var button in game.Find("ShoppingMenuBtns")!.Children.Where(static k => k.Active).ToArray())
		{
			game.Touch(GameUnderTest.CenterOf(button));
			tour.CaptureView(ViewID.StoreView, $"{button.Get<ShoppingItemButton>()!.part}");
		}

		// The window needs an offer that is still running, so the record for type 0 ends one hour
		// (3600 seconds) from now. The window is then opened with the same type.
		MessageDispatcher.Instance.DispatchMessage(
			new IapPackRecordUpdateMsg { Record = new() { Type = 0, Id = 1, EndTime = TimeHelper.utcNow + 3600 } });
		tour.VisitWindow(WindowID.Win_IapPack, (IapPackType)0);
	}

	static void VisitEvents(Tour tour)
	{
		List<VC_GiftItem> gifts = [new(10001, 1200), new(10002, 15), new(30101, 1), new((int)Tests.WardrobeSteps.ParkBoots, 4)];
		tour.VisitWindow(WindowID.Win_RecieveGifts, gifts);
		tour.VisitWindow(WindowID.Win_RewardResult, null, gifts);
		Win_ActivitiesGiftBag.Open();
		tour.CaptureTabs(page => tour.CaptureWindow(WindowID.Win_ActivitiesGiftBag, page), "bets", "tickets", "wheel", "login", "hat");
	}

	static void VisitTasks(Tour tour)
	{
		// Changing the player on the server doesn't update the client, so the tasks are sent
		// again. The high progress finishes a task, so that GetButton has a reward to collect at
		// the end of the step.
		tour.OnServer(static (world, me) =>
		{
			me.Player.Tasks.Slots[1].Progress = 1000;
			me.Send(world.Tasks.PlayerTasks(me.Player));
		});
		Views.SwitchView(ViewID.Daily_TaskView);
		tour.CaptureTabs(page => tour.CaptureView(ViewID.Daily_TaskView, page), "daily", "streak", "golden");
		tour.TapAndCapture("RefreshButton", WindowID.Win_Reconfirm1);
		tour.VisitWindow(WindowID.Win_Reconfirm2, "Score 10 goals", 0);
		tour.Game.Tap("GetButton");
		tour.CaptureView(ViewID.GameRewardView, settleTime: 2.5);
	}

	/// <summary>
	/// Each window belongs to one state of the streak: broken after 5 wins, intact with 5, and
	/// intact with 15. The windows get no parameters, so the state must have reached the client
	/// before they open. OnServer's wait leaves time for that.
	/// </summary>
	static void VisitStreakWindows(Tour tour)
	{
		(int, bool, string)[] streaks = [(5, true, Win_StreakLost.Id), (5, false, WindowID.Win_StreakReward), (15, false, WindowID.win_streakResult)];
		foreach (var (wins, lost, window) in streaks)
		{
			tour.OnServer((world, me) =>
			{
				(me.Player.Streak.Count, me.Player.Streak.IsBroken) = (wins, lost);
				me.Send(world.Streaks.Record(me.Player));
			});
			tour.VisitWindow(window);
		}
	}

	static void VisitLeague(Tour tour)
	{
		tour.OnServer(static (world, me) =>
		{
			world.Leagues.AddPoints(me.Player, 300);
			me.Send(new LeagueCoinAward { LastSettleTime = world.Now - 5 * 3600, NextSettleRemainTime = 28800 });
		});
		Game.Instance.SendExternalMsg(new LeagueGroupMsg());
		// Gives the client a league result as if the server had sent it, with the players of the
		// group taken from the login data.
		DataCenter.Instance.ReciveMessage(
			new LeagueGroupMsg { LeagueLv = 1, LastLeagueLv = 1, LastPlace = 2, Players = { DataCenter.Instance.Login.leagueGroupDataList } });
		tour.VisitWindow(WindowID.Win_WeekLeagueResultView1);
		Views.SwitchView(ViewID.RankingView1);
		// Windows can open over the ranking by themselves. The three seconds let them appear
		// first, so that CloseAllWindow catches them before the tabs are captured.
		tour.Game.Wait(3);
		Views.CloseAllWindow();
		tour.Game.Wait(4);
		tour.CaptureTabs(page => tour.CaptureView(ViewID.RankingView1, page), "league", "players", "clubs", "legends", "streaks");
		// CaptureTabs ended on "streaks", but the players of the league are listed on tab 0.
		tour.Game.OpenTab(0);
		tour.TapAndCapture("LeaguePlayerItem(Clone)", WindowID.Win_ClubMemberInfo);
		tour.TapAndCapture("GroupBtn", WindowID.WeekLeagueResultView4);
		tour.VisitWindow(WindowID.Win_LeagueReward, "Ranking");
	}

	static void VisitWardrobe(Tour tour)
	{
		var equipment = EquipManager.Instance;
		// The outer brackets make the array of jerseys a single parameter. Without them, C# could
		// take an array of objects as the parameter list itself, and the window would get two
		// separate jerseys.
		tour.VisitWindow(WindowID.Win_GetNewJersey,
			[new[] { equipment.GetJerseyBaseData(SecondJersey)!, equipment.GetJerseyBaseData(61201)! }]);
		tour.Game.OpenWardrobe();
		tour.CaptureTabs(page => tour.CaptureView(ViewID.PlayerShowView, page), "equipment", "kits", "numbers", "costumes", "looks");

		tour.Game.OpenTab(0);
		tour.VisitWindow(WindowID.Win_PlayerAttribute);
		EquipShowWindow.Open(Tests.WardrobeSteps.ParkBoots);
		tour.CaptureWindow(WindowID.Win_EquipShowWindow);
		tour.Game.Tap("UpButton");
		tour.CaptureAndClose(WindowID.Win_EquipUpgrade, 4);
		Views.CloseAllWindow();

		tour.Game.OpenTab(1);
		tour.VisitWindow(WindowID.Win_JerseyShow, SecondJersey);
		tour.VisitWindow(WindowID.Win_SelectNumber, SecondJersey);
		tour.VisitWindow(WindowID.Win_SelectJersey, GreenSeven);
		tour.VisitWindow(WindowID.Win_PrintNumberConfirm, GreenSeven, SecondJersey);
		// The order matters: the windows above are for a jersey without a number, and the next two
		// need one that has a number. GreenSeven is printed here so that BlueSeven can replace it.
		equipment.PrintNumber(SecondJersey, GreenSeven);
		tour.Game.Wait(0.5);
		tour.VisitWindow(WindowID.Win_ReplaceNumberConfirm, BlueSeven, SecondJersey);
		tour.VisitWindow(WindowID.Win_TakeDownNumberConfirm, SecondJersey);
		tour.Game.OpenTab(2);
		VC_NumberShow.Open(GreenSeven);
		tour.CaptureWindow(WindowID.Win_VC_NumberShow);
		tour.Game.Tap("CombineButton");
		tour.CaptureAndClose(WindowID.Win_CombineNumberResult, 4);
		Views.CloseAllWindow();

		tour.Game.OpenTab(3);
		var knight = EquipManager.PartToCostumeId(KnightHelmet);
		tour.VisitWindow(WindowID.Win_CostumeShow, knight);
		tour.VisitWindow(WindowID.Win_CostumePartShow, KnightHelmet);
		// Lets the helmet expire ten seconds ago, only in the client's data, so that the next two
		// windows have an expired part to show. The windows for a valid costume therefore come
		// before this line.
		equipment.GetCostumePartData(KnightHelmet)!.EndTime = TimeHelper.utcNow - 10;
		tour.VisitWindow(WindowID.Win_ConfirmCostumeRenewalFeeAll, knight);
		tour.VisitWindow(WindowID.Win_CosutmePassDueTip);
	}

	static void VisitSkills(Tour tour)
	{
		tour.VisitView(ViewID.SkillView);
		// First throws if no skill item is active, and Run then records the step as failed. The
		// popup can stay open, because Run closes all windows afterwards.
		tour.Game.Touch(GameUnderTest.CenterOf(World.All<VC_SkillItem>().First(static i => i.Active).Node));
		tour.CaptureWindow(WindowID.Win_SkillPopup);
	}

	static void VisitStadiums(Tour tour)
	{
		Views.OpenWindow(WindowID.Win_StadiumUpdate);
		tour.CaptureAndClose(WindowID.Win_StadiumUpdate, 3);
		Views.SwitchView(ViewID.StadiumsView);
		tour.CaptureView(ViewID.StadiumsView, settleTime: 5);
	}

	/// <summary>
	/// The captures follow the order in which a match shows its screens, and each one waits for its
	/// own. The step makes no shot or save, so it counts on a defeat: Win_Lose has to open at the
	/// end.
	/// </summary>
	static void PlayMatch(Tour tour)
	{
		var game = tour.Game;
		game.Tap("MatchButton");
		tour.CaptureView(ViewID.MatchView);
		tour.CaptureView(ViewID.CourtPreview);
		tour.WaitForView(ViewID.RoundPreviewView);
		tour.CaptureView(ViewID.GameView7);
		tour.CaptureWidget(WidgetID.ScoreBoard, 0);
		tour.CaptureView(ViewID.RoundResultView, settleTime: 0.5);
		tour.CaptureWidget(WidgetID.GW_Emotion, 0);
		(string, GoalResultText.GoalResult)[] results =
			[("GameResult_Text", GoalResultText.GoalResult.Goal), ("GameResult_TextSad", GoalResultText.GoalResult.Out)];
		// The texts are shown directly, because the step can't rely on the match to bring both
		// results.
		foreach (var (widget, result) in results)
		{
			GoalResultText.Show(result);
			tour.CaptureWidget(widget, 0.4);
		}
		game.Until(() => Views.CurrentViewID == ViewID.ResultView, "the end of the match", 900);
		tour.CaptureView(ViewID.ResultView);
		tour.CaptureWindow(WindowID.Win_Lose, settleTime: 3);
		tour.VisitWindow(WindowID.Win_LoseFriendly);
		game.ContinueUntil(() => game.CanTap("MatchButton"), "the hub");
	}

	static void PlayCareerLevel(Tour tour)
	{
		var game = tour.Game;
		tour.VisitView(ViewID.GameSelectView);
		tour.VisitWindow(WindowID.Win_PVELevelSelect);
		// The search for EnterButton starts at one level's entry, as other entries can have a
		// button with the same name. After this choice, MatchButton leads to PvePrepareView and
		// not to MatchView as in PlayMatch.
		game.Touch(GameUnderTest.CenterOf(game.Find("VC_PveMatch(Clone)")!.FindChildRecursive("EnterButton")!));
		game.ToHub();
		game.Tap("MatchButton");
		tour.CaptureView(ViewID.PvePrepareView, settleTime: 0.6);
		// The page name keeps this picture from overwriting the one that PlayMatch took of the
		// same view.
		tour.CaptureView(ViewID.GameView7, "career");
		tour.CaptureWidget(WidgetID.GW_PveBoard, 0);
		game.Swipe(0.25, new(597, 86), new(1200, 700));
		tour.CaptureView(ViewID.PveLevelResultView, settleTime: 4);
		tour.VisitWindow(WindowID.Win_PveEnergy);
		Views.SwitchView(ViewID.PveBackView);
		tour.WaitForView(ViewID.PveBackView);
		game.ToHub();
	}

	/// <summary>
	/// The ignored texts are compared when Problems is read, so they are hidden for the whole tour
	/// and not just for this step. Both captures do without a settle time, because the screens can
	/// vanish as soon as the client reconnects. ToHub then brings the client back before Run
	/// switches the view.
	/// </summary>
	static void Disconnect(Tour tour)
	{
		tour.IgnoreProblems("Broadcast shutdown message", "ShutDown");
		tour.Game.RestartServer(0.2);
		tour.CaptureView(ViewID.DisconnectView, settleTime: 0);
		tour.CaptureWidget(WidgetID.GW_ShowLoading, 0);
		tour.Game.ToHub();
	}
}
