/*
 * Leads a running game past its screens, one stretch after another, while the tour looks at each.
 * A stretch first creates what its screens need, by changing the server, handing messages to the
 * client or tapping buttons, and then has the view, window or widget seen. The stretches in All
 * act on the game of the tour they get, so changes made by one remain for the next. Arrive covers
 * the way from the loading view to the hub, and RegisterWithEverything supplies the items and
 * progress that the stretches count on.
 */
using Server;
using Zt4Proto;
using ZT4.Client;
using static Tests.WardrobeGame;
using World = Engine.World;

namespace Tests;

/// <summary>The way past all screens that need something to show, for a player who has a little of everything.</summary>
static class Stretches
{
	/// <summary>
	/// The order matters. Match, Career and Workshop finish in the hub, where the next stretch
	/// finds its first button. LostLink restarts the server, so it comes last.
	/// </summary>
	public static readonly Action<Tour>[] All = [Guidance, Boxes, Settings, Cards, Mail, Store, Events, Tasks, Streak, League, Wardrobe, Skills, Stadiums, Match, Career, Workshop, Chat, LostLink];

	static ViewManager Views => ViewManager.Instance;

	static string Words(string id) => TextManager.Instance[id];

	/// <summary>
	/// Changes the server's world from within its own Do call and fails the test if Do returns
	/// false. Single throws unless exactly one session is online, so the change can't hit the wrong
	/// player. The wait afterwards gives the client time to receive what the change has sent.
	/// </summary>
	static void OnServer(this Tour tour, Action<Server.World, Session> change)
	{
		var world = tour.Game.Server.World;
		Assert.True(world.Do("test", () => change(world, world.Online.Values.Single())));
		tour.Game.Wait(0.5);
	}

	static void TapAndSee(this Tour tour, string button, string window)
	{
		tour.Game.Tap(button);
		tour.SeeAndClose(window);
	}

	/// <summary>
	/// Matches names to tabs by position: with "chests", "daily" tab 0 is seen as "chests" and tab
	/// 1 as "daily". The caller passes the way of seeing, because tabs occur in views and in
	/// windows. The last tab stays open afterwards.
	/// </summary>
	static void Pages(this Tour tour, Action<string> see, params string[] pages)
	{
		for (var i = 0; i < pages.Length; i++)
		{
			tour.Game.OpenTab(i);
			see(pages[i]);
		}
	}

	/// <summary>From the first start to the hub of somebody who has played for weeks.</summary>
	public static void Arrive(Tour tour)
	{
		var game = tour.Game;
		tour.SeeView(ViewID.LoadView, settle: 0);
		game.GoOn(() => game.CanTap("NameFiled"), "the name window");
		tour.SeeWindow(WindowID.Win_Register);
		game.RegisterWithEverything();
		tour.SeeView(ViewID.MainView);
	}

	/// <summary>A player who has a little of everything, and needs no guide any more.</summary>
	public static void RegisterWithEverything(this GameUnderTest game)
	{
		// The Wardrobe stretch upgrades, prints, replaces and combines some of these items, and it
		// reads the data of KnightHelmet without a null check. Look there before removing an item.
		game.RegisterWith(static player =>
		{
			(player.Coins, player.Diamonds, player.Fans, player.MaxFans) = (24800, 640, 2000, 2000);
			foreach (var slot in player.Slots.Take(2))
				slot.GrooveState = GrooveState.Opened;
		}, (Tests.Wardrobe.ParkBall, 16), (Tests.Wardrobe.ParkBoots, 40), (1203, 1), (SecondShirt, 10), (61201, 10), (GreenSeven, 8), (BlueSeven, 2), (GreenOne, 1),
			(KnightHelmet, 10), (KnightArmour, 3), (20815, 4), (20817, 1));
		Archive.SetGuidLevel(GuidLevel.Over);
		Archive.SetLeagueIsGuideStep(3);
		Archive.SetLeagueReward();
		Archive.SetShowTask(1);
		// No step number can be higher than int.MaxValue, so the chest guide counts as finished.
		// The step is stored before StoreManager updates its record from it.
		Archive.SetChestGuidedStep(int.MaxValue);
		StoreManager.Instance.UpdateChestGuideRecord();
	}

	static void Guidance(Tour tour)
	{
		PromptBox.Show("", [Words(Texts.FirstMatch)], null, static () => { });
		tour.SeeAndClose(WindowID.Win_PromptBox);
		tour.Window(WindowID.Win_PromptLine, "", new[] { Words(Texts.HowToDip) });
		tour.Window(WindowID.Win_PromptStrip, Words(Texts.WhatChestsHold));
		TutorialGuide.Show("", TextManager.Instance[Texts.EachWinIsOneStep], null, tour.Game.Find("MatchButton"), TutorialGuide.MyDirection.up, true, null, 1);
		tour.SeeAndClose(WindowID.Win_TutorialGuid);
	}

	static void Boxes(Tour tour)
	{
		tour.Window(WindowID.Win_ConfirmBox, Words(Texts.QuitQuestion), "", Words(Texts.Ok), Words(Texts.Cancel));
		tour.Window(WindowID.Win_PromptTipBox, Words(Texts.AccountNotLinked), Words(Texts.Ok), Words(Texts.Cancel));
		tour.Window(WindowID.Win_Tip, Words("TXT_Gambling_Help"));
		Win_TipBox.Open(Words("TXT_PveLockedTip"));
		tour.SeeAndClose(WindowID.Win_TipBox, 0.5);
		tour.Window(WindowID.Win_SystemTip, Words("TXT_Ads_ConnectionLost"));
		tour.Window(WindowID.Win_Hint, Words(Texts.NameRules));
		tour.Window(WindowID.Win_ChangeHint, Words(Texts.NameRefused));
		tour.Window(WindowID.Win_SkipShop, Words(Texts.NotEnoughDiamonds));
		tour.Window(WindowID.Win_Help, PveUtility.TellPace("TXT_PVE_Energy_Help"));
		tour.Window(WindowID.Win_LackAssets, Words(Texts.NotEnoughDiamonds), GetAssetsType.Gem);
		tour.Window(WindowID.Win_MaintainTip, Words(Texts.ServerMaintenance));
		MessageBox.ShowAlertBox(Words("TXT_Ads_ConnectionLost"));
		// Widgets aren't closed by looking at them here. The alert box goes away through its
		// button, and the block window through Close.
		tour.SeeWidget("AlertBox");
		tour.Game.Tap("alertBtn");
		BlockWindow.Show("", "Ana");
		tour.SeeWidget("BlockWindow");
		BlockWindow.Instacne!.Close();
		// The finger needs a node to point at, so the hub with its MatchButton must still exist
		// behind the boxes.
		FingerGuide.Show(tour.Game.Find("MatchButton")!, null, FingerGuide.MyDirection.down);
		tour.SeeAndClose(WindowID.Win_FingerGuid);
	}

	static void Settings(Tour tour)
	{
		tour.Window(WindowID.Win_Province, "");
		// The server has no codes of shops to hand out.
		tour.Expect("/images/");
		tour.Window(WindowID.Win_BoundAccountHint, Words(Texts.NetworkError));
		tour.Window(WindowID.Win_AskSwithAccount, "", 100234u, 12);
		tour.Window(WindowID.Win_ConfirmCovertAccount01, BindType.faceBook);
	}

	static void Cards(Tour tour)
	{
		tour.Game.Tap("HeadImage");
		tour.SeeWindow(WindowID.Win_PlayerInfoView);
		// This button belongs to the player window, which is why that window was only seen and not
		// closed.
		tour.TapAndSee("UpdateInfoBtn", WindowID.Win_UpdateInfo);
	}

	static void Mail(Tour tour)
	{
		// The mail must exist before the window opens, because the tap on a mail and the index 0
		// below need at least one.
		tour.OnServer(static (world, me) => world.Mailbox.Post(me.Player, MailKind.MatchReward, [new(10001, 700), new(10002, 5)]));
		tour.Game.Tap("Email");
		tour.SeeWindow(WindowID.Win_Email);
		// The question is closed without an answer, so the mail is still there for the next tap.
		tour.TapAndSee("DeleteAllEmailBtn", WindowID.Win_VC_toolTipImageAll);
		tour.Game.Tap("VC_EmailInfo(Clone)");
		tour.SeeWindow(WindowID.Win_VC_ContentemailBg);
		tour.Window(WindowID.Win_VC_toolTipImage, EmailManager.Instance.GetAllEmails()[0].Id);
		// Clears the mail windows away, because the letter icon is tapped next.
		Views.CloseAllWindow();

		tour.OnServer(static (world, me) => world.FanLetters.Deliver(me));
		tour.Game.Tap("LetterIcon");
		tour.SeeAndClose(WindowID.Win_Cartas, 2.5);
	}

	/// <summary>The developers' tools, each once.</summary>
	static void Workshop(Tour tour)
	{
		var game = tour.Game;
		// F1 opens the tools here, and the last line presses it again to put them away.
		game.Press("F1");
		tour.SeeWidget(WidgetID.GW_Workshop);
		game.Tap("Match");
		tour.SeeWidget(WidgetID.FrameManageWiget);
		game.Tap("Match");
		game.Tap("Values");
		game.Tap("Open");
		tour.SeeWidget(WidgetID.GW_ParasArea);
		game.Press("Escape");
		game.Tap("Objects");
		tour.SeeWindow(WindowID.Win_TestObjects);
		tour.TapAndSee("Account", WindowID.Win_SwitchAccount);
		game.Tap("Range");
		tour.SeeView(ViewID.LocalLoopGameView7);
		game.Tap("DivesOnly");
		tour.SeeView(ViewID.LocalLoopGameView8);
		game.Tap("Hub");
		// Changing views takes time. Waiting for the MatchButton makes sure that the hub has
		// arrived before the next tool is used.
		game.Until(() => game.CanTap("MatchButton"), "the hub");
		game.Tap("Levels");
		game.Until(() => game.CanTap("ApplyBox"), "a level's form", 20);
		tour.SeeWidget(WidgetID.GW_PveDebugMode);
		game.Tap("Hub");
		game.Until(() => game.CanTap("MatchButton"), "the hub");
		game.Press("F1");
	}

	static void Chat(Tour tour)
	{
		var game = tour.Game;
		game.Tap("ChatButton");
		// Server and client run in the same process, so a message from an invented player can
		// borrow the appearance of the client's own player.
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
		// The tap selects the input field, which has to happen before typing.
		game.Tap("Massege_InputField");
		game.Type("Who has a keeper that dives to the left as fast as mine?");
		game.Tap("SendButton");
		game.Wait(5);
		game.Tap("Vs");
		tour.SeeWindow(WindowID.Win_InviteFightSetting);
		game.Tap("SureButton");
		tour.OnServer(static (world, _) => world.SendToAll(new ChatMsg
		{
			UserId = 6,
			ClubId = 1,
			ClubName = "Rusty Anchors",
			MessageContent = "Rusty Anchors is looking for new members!",
			SendTime = world.Now,
		}));
		tour.SeeWindow(WindowID.Win_Chat);

		// Both messages go straight to the client's dispatcher, and the server knows nothing of
		// this club. The club state goes first, so that the player has a club when the club
		// message arrives and the club chat opens.
		MessageDispatcher.Instance.DispatchMessage(new MyClubDataMsg { State = ClubState.HaveClub, Club = new() { ClubName = "Windy Gulls" } });
		MessageDispatcher.Instance.DispatchMessage(new ClubChatSysMsg { Type = ClubBroadCastType.CctJoinUs, OperatorName = "Ana", TargetName = "Ana", SendTime = TimeHelper.utcNow });
		Win_Chat.Open(ChatType.Club);
		tour.SeeWindow(WindowID.Win_Chat, "club");
	}

	static void Store(Tour tour)
	{
		var game = tour.Game;
		Views.SwitchView(ViewID.NewStoreView);
		tour.Pages(page => tour.SeeView(ViewID.NewStoreView, page), "chests", "daily", "weekly", "bank", "skills");
		// Needs no OpenTab, because Pages has left the last tab, "skills", open.
		tour.TapAndSee("VC_ItemShopping(Clone)", WindowID.Win_ItemBuy);
		game.OpenTab(3);
		tour.TapAndSee("VC_GemPack(Clone)", WindowID.Win_GemOrCoinBuy);
		game.OpenTab(0);
		tour.TapAndSee("VC_ShoppingChest(Clone)", WindowID.Win_FreeChest);
		tour.TapAndSee("VC_DiscountItem(Clone)", WindowID.Win_DiscountItemBuy);
		game.Tap("VC_BestChest(Clone)");
		tour.SeeWindow(WindowID.Win_ChestBuy);
		game.Tap("BuyBtn");
		// One window shows the whole opening of the chest. It's seen closed, then with a card, and
		// finally with the result after skipping, so the first two states get names of their own.
		tour.SeeWindow(WindowID.Win_OpenChestShow, "closed");
		game.Tap("OpenButton");
		tour.SeeWindow(WindowID.Win_OpenChestShow, "card", 2.5);
		game.Tap("SkipButton");
		tour.SeeAndClose(WindowID.Win_OpenChestShow, 2);

		Views.SwitchView(ViewID.StoreView);
		tour.SeeView(ViewID.StoreView);
		tour.TapAndSee("AttributeBtn", StoreSingleEquipAttributeShow.Id);
		// ToArray fixes the list of active buttons before the first touch, so nodes that change
		// during the loop can't disturb it.
		foreach (var key in game.Find("ShoppingMenuBtns")!.Children.Where(static k => k.Active).ToArray())
		{
			game.Touch(GameUnderTest.Middle(key));
			tour.SeeView(ViewID.StoreView, $"{key.Get<ShoppingItemButton>()!.part}");
		}

		// The record must arrive before the window opens. Its type 0 matches the parameter below,
		// and its end is 3600 seconds ahead, so the pack is still running.
		MessageDispatcher.Instance.DispatchMessage(new IapPackRecordUpdateMsg { Record = new() { Type = 0, Id = 1, EndTime = TimeHelper.utcNow + 3600 } });
		tour.Window(WindowID.Win_IapPack, (IapPackType)0);
	}

	static void Events(Tour tour)
	{
		List<VC_GiftItem> gifts = [new(10001, 1200), new(10002, 15), new(30101, 1), new((int)Tests.Wardrobe.ParkBoots, 4)];
		tour.Window(WindowID.Win_RecieveGifts, gifts);
		tour.Window(WindowID.Win_RewardResult, null, gifts);
		Win_ActivitiesGiftBag.Open();
		tour.Pages(page => tour.SeeWindow(WindowID.Win_ActivitiesGiftBag, page), "bets", "tickets", "wheel", "login", "hat");
	}

	static void Tasks(Tour tour)
	{
		// The progress makes the second task ready for the GetButton at the end of this stretch.
		// Changing the player doesn't inform the client, so the tasks are sent as well.
		tour.OnServer(static (world, me) =>
		{
			me.Player.Tasks.Slots[1].Progress = 1000;
			me.Send(world.Tasks.PlayerTasks(me.Player));
		});
		Views.SwitchView(ViewID.Daily_TaskView);
		tour.Pages(page => tour.SeeView(ViewID.Daily_TaskView, page), "daily", "streak", "golden");
		tour.TapAndSee("RefreshButton", WindowID.Win_Reconfirm1);
		tour.Window(WindowID.Win_Reconfirm2, "Score 10 goals", 0);
		tour.Game.Tap("GetButton");
		tour.SeeView(ViewID.GameRewardView, settle: 2.5);
	}

	static void Streak(Tour tour)
	{
		// Each round puts a streak on the server, sends the record and then opens the matching
		// window: 5 wins but lost, 5 wins kept, and 15 wins kept.
		foreach (var (wins, lost, window) in new[] { (5, true, Win_StreakLost.Id), (5, false, WindowID.Win_StreakReward), (15, false, WindowID.win_streakResult) })
		{
			tour.OnServer((world, me) =>
			{
				(me.Player.Streak.Count, me.Player.Streak.Lost) = (wins, lost);
				me.Send(world.Streaks.Record(me.Player));
			});
			tour.Window(window);
		}
	}

	static void League(Tour tour)
	{
		tour.OnServer(static (world, me) =>
		{
			world.Leagues.AddPoints(me.Player, 300);
			me.Send(new LeagueCoinAward { LastSettleTime = world.Now - 5 * 3600, NextSettleRemainTime = 28800 });
		});
		Game.Instance.SendExternalMsg(new LeagueGroupMsg());
		// Builds a weekly result from the group that the client got at login. Both levels are 1,
		// so the player finished second and stayed in the same league.
		DataCenter.Instance.ReciveMessage(new LeagueGroupMsg { LeagueLv = 1, LastLeagueLv = 1, LastPlace = 2, Players = { DataCenter.Instance.Login.leagueGroupDataList } });
		tour.Window(WindowID.Win_WeekLeagueResultView1);
		Views.SwitchView(ViewID.RankingView1);
		tour.Game.Wait(3);
		// Closes windows that have opened over the ranking, so that they don't cover the tabs.
		Views.CloseAllWindow();
		tour.Game.Wait(4);
		tour.Pages(page => tour.SeeView(ViewID.RankingView1, page), "league", "players", "clubs", "legends", "streaks");
		// Pages ended on "streaks", but the player items tapped next are in the first tab.
		tour.Game.OpenTab(0);
		tour.TapAndSee("LeaguePlayerItem(Clone)", WindowID.Win_ClubMemberInfo);
		tour.TapAndSee("GroupBtn", WindowID.WeekLeagueResultView4);
		tour.Window(WindowID.Win_LeagueReward, "Ranking");
	}

	static void Wardrobe(Tour tour)
	{
		var equipment = EquipManager.Instance;
		// The outer brackets make the array a single parameter. Without them, array covariance
		// would turn the two jerseys into two separate parameters.
		tour.Window(WindowID.Win_GetNewJersey, [new[] { equipment.GetJerseyBaseData(SecondShirt)!, equipment.GetJerseyBaseData(61201)! }]);
		tour.Game.OpenWardrobe();
		tour.Pages(page => tour.SeeView(ViewID.PlayerShowView, page), "equipment", "kits", "numbers", "costumes", "looks");

		tour.Game.OpenTab(0);
		tour.Window(WindowID.Win_PlayerAttribute);
		EquipShowWindow.Open(Tests.Wardrobe.ParkBoots);
		tour.SeeWindow(WindowID.Win_EquipShowWindow);
		tour.Game.Tap("UpButton");
		tour.SeeAndClose(WindowID.Win_EquipUpgrade, 4);
		Views.CloseAllWindow();

		tour.Game.OpenTab(1);
		tour.Window(WindowID.Win_JerseyShow, SecondShirt);
		tour.Window(WindowID.Win_SelectNumber, SecondShirt);
		tour.Window(WindowID.Win_SelectJersey, GreenSeven);
		tour.Window(WindowID.Win_PrintNumberConfirm, GreenSeven, SecondShirt);
		// The window above was only looked at, so the number is printed here directly. Replacing
		// and taking down a number need a shirt that already has one, so this must come first.
		equipment.PrintNumber(SecondShirt, GreenSeven);
		tour.Game.Wait(0.5);
		tour.Window(WindowID.Win_ReplaceNumberConfirm, BlueSeven, SecondShirt);
		tour.Window(WindowID.Win_TakeDownNumberConfirm, SecondShirt);
		tour.Game.OpenTab(2);
		VC_NumberShow.Open(GreenSeven);
		tour.SeeWindow(WindowID.Win_VC_NumberShow);
		tour.Game.Tap("CombineButton");
		tour.SeeAndClose(WindowID.Win_CombineNumberResult, 4);
		Views.CloseAllWindow();

		tour.Game.OpenTab(3);
		var knight = EquipManager.PartToCostumeId(KnightHelmet);
		tour.Window(WindowID.Win_CostumeShow, knight);
		tour.Window(WindowID.Win_CostumePartShow, KnightHelmet);
		// Ten seconds in the past make the helmet expired, as the last two windows require. The
		// ordinary costume windows come before this, while it's still valid.
		equipment.GetCostumePartData(KnightHelmet)!.EndTime = TimeHelper.utcNow - 10;
		tour.Window(WindowID.Win_ConfirmCostumeRenewalFeeAll, knight);
		tour.Window(WindowID.Win_CosutmePassDueTip);
	}

	static void Skills(Tour tour)
	{
		tour.View(ViewID.SkillView);
		// Touches the node itself, because all skill items are made from one template. First
		// throws if none is active.
		tour.Game.Touch(GameUnderTest.Middle(World.All<VC_SkillItem>().First(static i => i.Active).Node));
		tour.SeeWindow(WindowID.Win_SkillPopup);
	}

	static void Stadiums(Tour tour)
	{
		Views.OpenWindow(WindowID.Win_StadiumUpdate);
		tour.SeeAndClose(WindowID.Win_StadiumUpdate, 3);
		Views.SwitchView(ViewID.StadiumsView);
		tour.SeeView(ViewID.StadiumsView, settle: 5);
	}

	static void Match(Tour tour)
	{
		var game = tour.Game;
		game.Tap("MatchButton");
		tour.SeeView(ViewID.MatchView);
		tour.SeeView(ViewID.CourtPreview);
		tour.PassView(ViewID.RoundPreviewView);
		tour.SeeView(ViewID.GameView7);
		tour.SeeWidget(WidgetID.ScoreBoard, 0);
		tour.SeeView(ViewID.RoundResultView, settle: 0.5);
		tour.SeeWidget(WidgetID.GW_Emotion, 0);
		// Shows both results by hand, so they're seen whatever happens in the match.
		foreach (var (word, result) in new[] { ("GameResult_Text", GoalResultText.GoalResult.Goal), ("GameResult_TextSad", GoalResultText.GoalResult.Out) })
		{
			GoalResultText.Show(result);
			tour.SeeWidget(word, 0.4);
		}
		// The match has to be played to its end, hence the high limit of 900.
		game.Until(() => Views.CurrentViewID == ViewID.ResultView, "the end of the match", 900);
		tour.SeeView(ViewID.ResultView);
		// Nothing in this stretch takes a shot, and it relies on the match being lost.
		tour.SeeWindow(WindowID.Win_Lose, settle: 3);
		tour.Window(WindowID.Win_LoseFriendly);
		game.GoOn(() => game.CanTap("MatchButton"), "the hub");
	}

	static void Career(Tour tour)
	{
		var game = tour.Game;
		tour.View(ViewID.GameSelectView);
		tour.Window(WindowID.Win_PVELevelSelect);
		// Looks for the button below one particular match item, not in the whole screen. After
		// this choice the MatchButton leads to PvePrepareView instead of MatchView.
		game.Touch(GameUnderTest.Middle(game.Find("VC_PveMatch(Clone)")!.FindChildRecursive("EnterButton")!));
		game.ToHub();
		game.Tap("MatchButton");
		tour.SeeView(ViewID.PvePrepareView, settle: 0.6);
		tour.SeeView(ViewID.GameView7, "career");
		tour.SeeWidget(WidgetID.GW_PveBoard, 0);
		// This one swipe has to finish the level, since the result view is expected next. The
		// positions are fixed, so they depend on the layout of the pitch.
		game.Swipe(0.25, new(597, 86), new(1200, 700));
		tour.SeeView(ViewID.PveLevelResultView, settle: 4);
		tour.Window(WindowID.Win_PveEnergy);
		Views.SwitchView(ViewID.PveBackView);
		tour.PassView(ViewID.PveBackView);
		game.ToHub();
	}

	static void LostLink(Tour tour)
	{
		// The messages must be announced before the restart that causes them, or the tour would
		// count them as problems.
		tour.Expect("Broadcast shutdown message", "ShutDown");
		tour.Game.RestartServer(0.2);
		// Looks without settling, because the server is soon back and the view may not last.
		tour.SeeView(ViewID.DisconnectView, settle: 0);
		tour.SeeWidget(WidgetID.GW_ShowLoading, 0);
		tour.Game.ToHub();
	}
}
