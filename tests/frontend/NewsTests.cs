/*
 * Checks when the hub opens windows with news or tutorial hints, in which order, and what makes
 * them wait. A test makes news due through actions on the server or messages given directly to the
 * client, then visits the hub and compares OpenWindows with the expected name. A plain ReturnToHub
 * is only another visit, whereas fromMatch first reports the start of a match, which some news and
 * hints need before they may appear. Absence is checked by waiting several seconds, so these waits
 * must be longer than the hub's own delays.
 */
using Engine;
using ZT4.Client;
using Zt4Proto;

namespace Tests;

public class NewsTests
{
	/// <summary>
	/// OpenWindows reports only the windows listed here, in this order. Win_StreakLost isn't among
	/// them, so its tests ask ViewManager directly.
	/// </summary>
	static readonly string[] newsWindows =
	[
		WindowID.Win_StadiumUpdate,
		WindowID.Win_WeekLeagueResultView1,
		WindowID.Win_ClubResultView,
		WindowID.Win_LeagueReward,
		WindowID.Win_RecieveGifts,
		WindowID.Win_DailyLogin,
		WindowID.Win_GetNewJersey,
		WindowID.Win_Tip,
	];

	/// <summary>
	/// Gives the names of the open news windows without the part of the id up to the first slash,
	/// or an empty string if none is open. Two windows give two names with a space between them, so
	/// comparing with one name also proves that no other listed window is open. An id without a
	/// slash stays whole, because IndexOf returns -1 and the cut then starts at 0.
	/// </summary>
	static string OpenWindows =>
		string.Join(' ', newsWindows.Where(ViewManager.Instance.IsWindowOpen).Select(static id => id[(id.IndexOf('/') + 1)..]));

	/// <summary>Opens the hub again.</summary>
	/// <param name="fromMatch">Whether the player has played a match since their last visit</param>
	static void ReturnToHub(bool fromMatch = false)
	{
		// Must come before the switch, so that the hub already knows about the match when it
		// opens.
		if (fromMatch)
			DataCenter.Instance.ReciveMessage(new StartGameMsg());
		ViewManager.Instance.SwitchView(ViewID.MainView);
	}

	[Fact]
	public void The_hub_opens_only_one_news_window_per_visit()
	{
		using var game = new GameUnderTest("news");
		game.Register("Nia");
		var (world, data) = (game.Server.World, DataCenter.Instance);
		var session = world.Online.Values.Single();
		world.RunRequest("test", () =>
		{
			(session.Player.Stadium, session.Player.StadiumShown) = (2, 2);
			session.Player.League.LastLevel = 2;
			// Nine hours ago, as 9 * 3600 = 32,400 seconds.
			session.Player.League.BonusTakenAt = world.Now - 9 * 3600;
			session.Send(new LeagueCoinAward { LastSettleTime = world.Now - 9 * 3600, NextSettleRemainTime = 28800 });
		});
		Game.Instance.SendExternalMsg(new LoadStadiumsMsg());
		game.Wait(1);
		Archive.SetLeagueReward();
		ViewManager.Instance.SwitchView(ViewID.MainView);
		data.ReciveMessage(new ShowLoginReward());
		// Read before the league reward is posted, so that the exact gain of 400 can be checked
		// later.
		var coins = session.Player.Coins;
		world.RunRequest("test", () =>
		{
			world.Mailbox.Post(session.Player, Server.MailKind.LeagueReward, [new((uint)ECSIndexHelper.Instance.GetCoinGlobalId(), 400)]);
			session.Send(new LeagueSettledMsg { Group = new() { LeagueLv = 3, LastLeagueLv = 2, LastPlace = 2 } });
		});

		// While the player is clicking, no news window may open.
		for (var i = 0; i < 5; i++)
		{
			// Five touches, 1.5 seconds apart, keep the player busy for 7.5 seconds although
			// several pieces of news are due.
			game.Touch(new(900, 600));
			game.Wait(1.5);
			Assert.Equal("", OpenWindows);
		}
		game.Until(() => game.CanTap("EnsureBtn"), "the league result");
		game.SaveScreenshot("league");
		game.Wait(3);
		// The daily reward is due as well, but must not open on top of the league result.
		Assert.Equal("Win_WeekLeagueResultView1", OpenWindows);
		game.Tap("EnsureBtn");

		game.Wait(4);
		// Closing the first window must not bring up the next one during the same visit.
		Assert.Equal("", OpenWindows);
		ReturnToHub();
		game.Until(() => game.Shows("Win_DailyLogin(Clone)"), "the daily reward");
		// These are the coins on the server, so the reward was really granted and not just
		// displayed.
		Assert.Equal(coins + 400, session.Player.Coins);
		Assert.Equal("Win_DailyLogin", OpenWindows);
		EquipManager.Instance.ReciveMessage(new RefreshExpiredNumberMsg());
		ViewManager.Instance.SwitchView(ViewID.MatchView);
		game.Wait(1);
		// Leaving the hub closes the daily reward. The expired number had no chance to be
		// announced, so its flag must survive for a later visit.
		Assert.Equal(0, ViewManager.Instance.windowsCount);
		Assert.True(EquipManager.Instance.numberExpired, "The announcement of the expired number was lost");
	}

	[Fact]
	public void The_daily_reward_is_shown_later_if_a_challenge_or_invitation_interrupts_it()
	{
		using var game = new GameUnderTest("news-challenge");
		game.RegisterWith(static _ => { });
		DataCenter.Instance.ReciveMessage(new ShowLoginReward());
		ViewManager.Instance.SwitchView(ViewID.MainView);
		// The invitation is still waiting for the inviter's confirmation, which must hold back the
		// daily reward for the whole eight seconds.
		ChatManager.Instance.ReciveMessage(new InviteFightMsg
		{
			Sucess = true,
			MessageId = "1",
			InviterId = 5,
			InviterName = "Ben",
			ResponseUserId = DataCenter.Instance.MyId,
			InviteFightGameState = new() { FightPhase = InviteFightPhase.WaitInviterConfirm },
		});
		game.Wait(8);
		Assert.Equal("", OpenWindows);
		ViewManager.Instance.OpenWindow(WindowID.Win_Settings);
		game.Tap("CancelButton");
		ViewManager.Instance.CloseAllWindow();

		// The hub wasn't opened again since the interruption, so the reward must appear by itself
		// once the windows are closed.
		game.Until(() => game.CanTap("RewardButton"), "the daily reward", 15);
		// Interrupts a second time, now while the reward is already on the screen but not
		// collected.
		MessageDispatcher.Instance.DispatchMessage(new ChallengeMsg { Room = "Cem" });
		game.Tap("JoinButton");
		game.Until(static () => ViewManager.Instance.CurrentViewID == ViewID.MatchView, "matchmaking");
		ViewManager.Instance.SwitchView(ViewID.MainView);
		// Withdraws the challenge, so that it no longer stands in the way of the reward.
		MessageDispatcher.Instance.DispatchMessage(new CancelChallengeMsg());
		game.Tap("RewardButton");
		// The flag is cleared only when the server has answered, so this shows that the tap on the
		// button reached it.
		game.Until(static () => !DataCenter.Instance.Login.isShowLoginReward, "the server's reply");
		Nothing.In(game.Errors);
	}

	[Fact]
	public void The_daily_reward_can_be_collected_after_a_look_at_the_calendar()
	{
		using var game = new GameUnderTest("calendar");
		game.RegisterWith(static player => (player.Stadium, player.StadiumShown) = (2, 2));
		ReturnToHub(fromMatch: true);
		// Marks this visit as interrupted, which is why the daily reward stays away for the next
		// eight seconds.
		DataCenter.Instance.MarkInterrupted();
		DataCenter.Instance.ReciveMessage(new ShowLoginReward());
		game.Wait(8);
		Assert.Equal("", OpenWindows);

		game.Tap("ActivitiesButton");
		game.OpenTab(3);
		game.SaveScreenshot("calendar");
		game.Tap("BackButton");
		// Coming back from the calendar counts as a new visit, so the reward must follow within
		// three seconds.
		game.Until(() => game.CanTap("RewardButton"), "the daily reward", 3);
		game.SaveScreenshot("reward");
		game.Tap("RewardButton");
		game.Until(static () => !DataCenter.Instance.Login.isShowLoginReward, "the server's reply");
		Nothing.In(game.Errors);
	}

	[Fact]
	public void A_new_stadium_is_announced_before_all_other_news()
	{
		using var game = new GameUnderTest("new-stadium");
		game.RegisterWith(static player => (player.Stadium, player.StadiumShown, player.Fans) = (2, 2, 950));
		GameConfigurations.Instance.SetMyGlobalConfig("SkipCartasGuid", false);
		Archive.SetGuidLevel(GuidLevel.Over);
		Archive.SetTaskGuideDue(false);
		SavedSettings.Set("HaveReceiveFirstDailyReward", 1);
		game.Server.World.RunRequest("test", () =>
		{
			var session = game.Server.World.Online.Values.Single();
			// The rise from 950 to 2050 fans makes a new stadium due. Together with the daily
			// reward and the expired number, it is waiting before the hub opens, so the hub has to
			// choose.
			session.Player.Fans = 2050;
			game.Server.World.FanUnlocks.Update(session);
			game.Server.World.DailyCounters(session.Player).Clear();
		});
		DataCenter.Instance.ReciveMessage(new ShowLoginReward());
		EquipManager.Instance.ReciveMessage(new RefreshExpiredNumberMsg());
		ViewManager.Instance.SwitchView(ViewID.MainView);

		game.Until(() => game.CanTap("RewardButton"), "the new stadium");
		game.SaveScreenshot("stadium");
		Assert.Equal("Win_StadiumUpdate", OpenWindows);
		game.Tap("RewardButton");
		game.Wait(4);
		// The other news must wait for the next visit, even though the player has closed the first
		// window.
		Assert.Equal(0, ViewManager.Instance.windowsCount);

		ReturnToHub();
		game.Until(() => game.CanTap("RewardButton"), "the daily reward");
		Assert.Equal("Win_DailyLogin", OpenWindows);
		game.Tap("RewardButton");
		game.Wait(4);
		Assert.Equal(0, ViewManager.Instance.windowsCount);

		ReturnToHub();
		game.Until(() => ViewManager.Instance.TryGetWindow<FingerGuide>() != null, "the hint about clubs");

		ReturnToHub(fromMatch: true);
		game.Until(() => OpenWindows == "Win_GetJersey", "the message about the new jersey");
		game.Tap("CloseButton");
		game.Wait(5);
		Assert.Equal("", OpenWindows);
		// The message about the jersey has used up this visit, so the expired number must still be
		// waiting.
		Assert.True(EquipManager.Instance.numberExpired, "Two windows opened during one visit to the hub");
		Nothing.In(game.Errors);
	}

	/// <summary>Registers a player, unlocks a new stadium for them, and returns to the hub after a new level was celebrated.</summary>
	static GameUnderTest StartWithNewStadium(string name)
	{
		// The caller owns the returned game and must dispose of it. When it is returned, the
		// client knows about the new stadium, but the announcement is still being held back.
		GameUnderTest game = new(name);
		game.RegisterWith(static player => (player.Stadium, player.StadiumShown, player.Fans) = (1, 1, 690));
		game.OnServer(static (world, me) =>
		{
			// The step from 690 to 720 fans is enough to unlock stadium 2.
			me.Player.Fans = 720;
			world.FanUnlocks.Update(me);
			world.Profiles.Push(me, PLAYER_DATA.PpFans);
		});
		// Takes the place of the celebration of a new level. Without it, the hub could announce
		// the stadium at once, and the callers couldn't test what happens before.
		DataCenter.Instance.MarkInterrupted();
		ReturnToHub();
		game.Until(static () => DataCenter.Instance.HasNewStadium, "the new stadium", 1);
		return game;
	}

	[Theory]
	[InlineData(false)]
	[InlineData(true)]
	public void A_new_stadium_is_announced_even_after_a_new_level(bool restartsGame)
	{
		using var game = StartWithNewStadium("later-stadium");
		game.Until(static () => StoreManager.Instance.StartPackData?.Sucess == true, "the start pack", 0.5);
		// The buttons must already be usable while the announcement is pending.
		Assert.True(game.CanTap("EquipButton") && game.CanTap("ActivitiesButton"), game.Describe());
		// Selecting the new stadium doesn't count as having seen the announcement.
		ZT4.StadiumManager.Instance.SetSelectedStadiumId(2);
		if (restartsGame)
			game.Restart();
		// After a restart, the game must first find its way back to the hub, so the limit is 30
		// seconds and not 3.
		game.Until(static () => OpenWindows == "Win_StadiumUpdate", "the announcement", restartsGame ? 30 : 3);
	}

	[Theory]
	[InlineData("NextStadium", ViewID.MainView)]
	[InlineData("MatchButton", ViewID.MatchView)]
	public void Clicking_on_a_new_stadium_or_on_Play_announces_the_stadium_first(string button, string nextView)
	{
		using var game = StartWithNewStadium("new-stadium-" + button);
		game.Tap(button);
		// Checked directly after the tap, because the tap itself must bring up the announcement.
		Assert.Equal("Win_StadiumUpdate", OpenWindows);
		game.Tap("RewardButton");
		game.Wait(3);
		// After the announcement, Play goes on to matchmaking as the player wanted, while
		// NextStadium leaves them in the hub.
		Assert.Equal((nextView, ""), (ViewManager.Instance.CurrentViewID, OpenWindows));
		if (nextView == ViewID.MatchView)
			Assert.Equal(2, DataCenter.Instance.enterStadiumId);
		else
		{
			// The stadium has now been announced, so the same button must do its usual work and
			// open the choice of stadiums.
			game.Tap(button);
			game.Until(static () => ViewManager.Instance.CurrentViewID == ViewID.GameSelectView, "the choice of stadiums", 2);
		}
		Nothing.In(game.Errors);
	}

	[Fact]
	public void Announcing_a_new_stadium_does_not_replace_the_scene_of_the_career()
	{
		using var game = StartWithNewStadium("stadium-career");
		// Set before the hub opens, so that it loads the scene of the career, which must still be
		// there after the announcement.
		Game.Instance.CurrSelectGameType = GAME_TYPE.GAME_PVE;
		ReturnToHub();
		game.Tap("NextStadium");
		game.Tap("RewardButton");
		game.Wait(1);
		Assert.Equal((int)GameSceneManager.SceneName.Pve, GameSceneManager.CurrentScene);
	}

	[Fact]
	public void A_friends_invitation_can_be_accepted_while_a_new_stadium_is_announced()
	{
		using var game = StartWithNewStadium("stadium-friend");
		// Opens the announcement and leaves the wish to play pending, which the friend's challenge
		// must then replace.
		game.Tap("MatchButton");
		MessageDispatcher.Instance.DispatchMessage(new ChallengeMsg { Room = "Ben" });
		game.Tap("JoinButton");
		game.Until(static () => ViewManager.Instance.CurrentViewID == ViewID.MatchView, "matchmaking", 3);
		game.Wait(1);
		// Matchmaking alone would also follow from the tap on Play. Only the name shows that the
		// game is waiting for the friend.
		Assert.Equal("Ben", Game.Instance.Session.AwaitedOpponent);
		Nothing.In(game.Errors);
	}

	[Theory]
	[InlineData(WindowID.Win_StadiumUpdate)]
	[InlineData(Win_StreakLost.Id)]
	public void News_that_affects_the_next_match_appears_again_if_the_connection_breaks(string window)
	{
		using var game = StartWithNewStadium("news-link");
		// Both cases begin with an unseen stadium. The streak of four is broken only in the case
		// that tests the offer, so that the offer doesn't disturb the other one.
		game.OnServer((world, me) =>
		{
			(me.Player.Streak.Count, me.Player.Streak.IsBroken) = (4, window == Win_StreakLost.Id);
			me.Send(world.Streaks.Record(me.Player));
		});
		// The second pass is the real test: the window was closed by the disconnect and not by the
		// player, so it must come back after reconnecting.
		for (var i = 0; i < 2; i++)
		{
			game.ContinueUntil(() => ViewManager.Instance.IsWindowOpen(window), window);
			game.Wait(0.5);
			game.Network.Disconnect();
			game.Until(() => !ViewManager.Instance.IsWindowOpen(window), "the end of the connection", 5);
		}
		// The test cuts the connection itself, so the errors that this is expected to cause are
		// left out.
		Nothing.In(game.UnexpectedErrors);
	}

	/// <summary>The offer can't wait for the next visit to the hub, because the next match ends it.</summary>
	[Fact]
	public void The_offer_to_restore_a_winning_streak_appears_even_after_other_news()
	{
		using var game = new GameUnderTest("lost-streak");
		game.RegisterWith(static player => (player.Stadium, player.StadiumShown, player.Fans) = (2, 2, 950));
		game.OnServer(static (world, me) =>
		{
			(me.Player.Streak.Count, me.Player.Streak.IsBroken) = (4, true);
			me.Send(world.Streaks.Record(me.Player));
		});
		game.Wait(0.5);
		// Only one window with news may appear, so act as if the player had already seen another one.
		DataCenter.Instance.MarkInterrupted();
		ReturnToHub();
		game.Until(() => ViewManager.Instance.IsWindowOpen(Win_StreakLost.Id), "the offer", 10);
		game.SaveScreenshot("offer");
		game.Tap("CloseButton");
		ReturnToHub();
		game.Wait(5);
		// The player has declined the offer, so another visit must not repeat it.
		Assert.Equal(0, ViewManager.Instance.windowsCount);

		// The player plays again without returning to the hub, and loses another winning streak.
		ViewManager.Instance.SwitchView(ViewID.MatchView);
		// The client first hears of a streak of three and then of its loss, all outside the hub,
		// so the offer must be remembered until the hub opens.
		game.OnServer(static (_, me) =>
		{
			me.Send(new WinningStreakUpdateMsg { WinningStreakCnt = 3 });
			me.Send(new WinningStreakUpdateMsg { WinningStreakCnt = 3, Lose = true });
		});
		game.Wait(0.5);
		ReturnToHub(fromMatch: true);
		// The offer also appears if the player presses Play before the hub has shown it.
		game.Tap("MatchButton");
		Assert.True(ViewManager.Instance.IsWindowOpen(Win_StreakLost.Id));
		game.Tap("CloseButton");
		// Closing the offer must continue with the match that the player asked for, without a
		// second tap on Play.
		game.Until(static () => ViewManager.Instance.CurrentViewID == ViewID.MatchView, "matchmaking", 3);
	}

	/// <summary>A friend who cancels an invitation may send a new one immediately.</summary>
	[Fact]
	public void A_friends_invitation_delays_news_windows_until_the_next_visit_to_the_hub()
	{
		using var game = new GameUnderTest("news-friend");
		game.RegisterWith(static player => (player.Stadium, player.StadiumShown, player.Fans, player.Streak.Count) = (2, 2, 950, 3));
		Archive.SetShowTask(1);
		DataCenter.Instance.ReciveMessage(new ShowLoginReward());
		// Arrives before the hub opens, so the daily reward and the challenge compete from the
		// start of the visit.
		MessageDispatcher.Instance.DispatchMessage(new ChallengeMsg { Room = "Ben" });
		ViewManager.Instance.SwitchView(ViewID.MainView);
		game.Wait(8);
		Assert.Equal("", OpenWindows);
		MessageDispatcher.Instance.DispatchMessage(new CancelChallengeMsg());
		game.Wait(7);
		// Even with the challenge withdrawn, this visit stays free of news, because a new
		// challenge may follow at any moment.
		Assert.Equal("", OpenWindows);
		game.Tap("MatchButton");
		game.Until(static () => ViewManager.Instance.CurrentViewID == ViewID.MatchView, "matchmaking", 3);

		// Going back from matchmaking is the next visit, in which the delayed reward may finally
		// appear.
		game.Tap("ChallengeBackButton");
		game.Until(static () => OpenWindows == "Win_DailyLogin", "the daily reward", 15);
		Nothing.In(game.Errors);
	}

	/// <summary>
	/// Hints come in three kinds of window, and one of them is enough. They aren't part of
	/// OpenWindows, so tests for hints need this check.
	/// </summary>
	static bool IsHintVisible() => ViewManager.Instance.TryGetWindow<PromptBox>() != null
		|| ViewManager.Instance.TryGetWindow<PromptStrip>() != null
		|| ViewManager.Instance.TryGetWindow<FingerGuide>() != null;

	/// <summary>
	/// Registers a player with the given number of matches and puts the tutorial at the given
	/// level. The hub is opened a second time because these settings are made only after the first
	/// arrival there. The caller must dispose of the returned game.
	/// </summary>
	static GameUnderTest StartBeforeTutorialHint(string name, int matchesPlayed = 0, GuidLevel level = GuidLevel.SelectTourMatch)
	{
		var game = new GameUnderTest(name);
		game.RegisterWith(player => (player.Stadium, player.StadiumShown, player.Fans, player.Matches.Played) = (2, 2, 950, matchesPlayed));
		GameConfigurations.Instance.SetMyGlobalConfig("SkipCartasGuid", false);
		Archive.SetGuidLevel(level);
		ViewManager.Instance.SwitchView(ViewID.MainView);
		return game;
	}

	static void SendLeagueResult(GameUnderTest game) => game.Server.World.RunRequest("test", () =>
		game.Server.World.Online.Values.Single().Send(new LeagueSettledMsg { Group = new() { LeagueLv = 3, LastLeagueLv = 2, LastPlace = 1 } }));

	static void SendClubResult(GameUnderTest game) => game.Server.World.RunRequest("test", () =>
		game.Server.World.Online.Values.Single().Send(new ClubMatchSettledMsg { LastPlace = 2, LastClubFans = 300 }));

	/// <summary>
	/// Both result windows have a button of this name, so the comparison after the wait tells which
	/// one is open. The name must be in the short form that OpenWindows returns.
	/// </summary>
	static void ConfirmWindow(GameUnderTest game, string window)
	{
		game.Until(() => game.CanTap("EnsureBtn"), window, 15);
		Assert.Equal(window, OpenWindows);
		game.Tap("EnsureBtn");
	}

	[Fact]
	public void Results_and_daily_rewards_are_shown_before_tutorial_hints()
	{
		using var game = StartBeforeTutorialHint("monday");
		DataCenter.Instance.ReciveMessage(new ShowLoginReward());
		// The news arrives in the reverse of the expected order: daily reward, club result, league
		// result. The windows must therefore follow their importance and not their arrival.
		SendClubResult(game);
		SendLeagueResult(game);

		ConfirmWindow(game, "Win_WeekLeagueResultView1");
		ReturnToHub();
		ConfirmWindow(game, "Win_ClubResultView");
		ReturnToHub();
		game.Until(() => OpenWindows == "Win_DailyLogin", "the daily reward", 10);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void The_league_results_window_waits_for_the_next_match_after_a_tutorial_hint()
	{
		using var game = StartBeforeTutorialHint("after-the-coach");
		game.Until(() => game.CanTap("SkipGuideButton"), "the tutorial hint");
		game.Tap("SkipGuideButton");
		game.Wait(1);
		SendLeagueResult(game);
		ReturnToHub();
		// The skipped hint has used up the time until the next match, so a plain visit must not
		// show the league result.
		game.Wait(8);
		Assert.Equal("", OpenWindows);

		ReturnToHub(fromMatch: true);
		ConfirmWindow(game, "Win_WeekLeagueResultView1");
	}

	[Theory]
	[InlineData(GuidLevel.GetDiamond, ViewID.MainView)]
	[InlineData(GuidLevel.GotoBuyChest, ViewID.NewStoreView)]
	[InlineData(GuidLevel.SelectTourMatch, ViewID.MainView)]
	public void Skipping_a_hint_before_the_first_match_ends_all_hints_until_then(GuidLevel level, string view)
	{
		using var game = StartBeforeTutorialHint("skip", level: level);
		// The hint about buying a chest belongs to the store, so that case has to leave the hub
		// first.
		if (view != ViewID.MainView)
			ViewManager.Instance.SwitchView(view);
		game.Until(() => game.CanTap("SkipGuideButton"), "the tutorial hint");
		game.Tap("SkipGuideButton");
		// Two visits without a match in between, eight seconds each, must both stay free of hints.
		for (var visit = 0; visit < 2; visit++)
		{
			ReturnToHub();
			game.Wait(8);
			Assert.False(IsHintVisible());
		}

		// The number of matches stays 0, so this flag records that the player has taken part in a
		// friendly match.
		Archive.SetHasPlayedFriendly();
		ReturnToHub(fromMatch: true);
		game.Until(IsHintVisible, "the hint about the league", 15);
		Nothing.In(game.Errors);
	}

	/// <summary>A match that the opponent has left doesn't count towards the player's level.</summary>
	[Theory]
	[InlineData(0, false, Texts.FirstMatch)]
	[InlineData(1, false, Texts.InLeagueNow)]
	[InlineData(0, true, Texts.InLeagueNow)]
	public void The_coach_only_announces_the_first_match_to_players_who_have_never_played(
		int matchesPlayed, bool hasPlayedFriendly, string textId)
	{
		using var game = StartBeforeTutorialHint("first-match", matchesPlayed);
		// Covers a player whose match count is still 0 but who has played against a friend. They
		// must get the same hint as a player with one match, and it must still be right after a
		// disconnect.
		if (hasPlayedFriendly)
		{
			Game.Instance.BeginMatch(new() { IsInviteFight = true });
			ReturnToHub(fromMatch: true);
			game.Wait(0.2);
			game.Network.Disconnect();
		}
		// The text is a list of lines, of which the coach shows the first one to begin with. As
		// long as the label doesn't exist, the comparison is false and the wait goes on.
		game.Until(() => game.Find("TipText")?.Get<Text>()?.Value == ((List<string>)TextManager.Instance[textId])[0], "the tutorial hint", 10);
	}

	[Fact]
	public void The_league_bonus_and_the_career_are_announced_before_the_tutorial_begins_a_new_topic()
	{
		using var game = StartBeforeTutorialHint("topics", matchesPlayed: 5);
		game.OnServer(static (world, me) => me.Send(new LeagueCoinAward { LastSettleTime = world.Now - 9 * 3600 }));
		Archive.SetPVEGuide(0);
		Archive.SetGuidLevel(GuidLevel.TaskGuidPart1);
		ReturnToHub(fromMatch: true);
		game.Until(static () => OpenWindows == "Win_LeagueReward", "the league bonus", 10);
		game.Tap("CloseButton");

		// Only one announcement fits into a visit, so the hint about the career needs another
		// match after the league bonus.
		ReturnToHub(fromMatch: true);
		var hintText = ((List<string>)TextManager.Instance[Texts.CareerIsOpen])[0];
		game.Until(() => game.Find("TipText")?.Get<Text>()?.Value == hintText, "the hint about the career", 10);
	}

	[Fact]
	public void Only_one_tutorial_hint_appears_between_two_matches()
	{
		using var game = StartBeforeTutorialHint("one-place", matchesPlayed: 5);
		game.Until(() => game.CanTap("SkipGuideButton"), "the tutorial hint");
		game.Tap("SkipGuideButton");
		ReturnToHub();
		// Watches for 16 * 0.5 = 8 seconds. Checking in short steps also catches a hint that
		// appears and closes again before the end.
		for (var i = 0; i < 16; i++)
		{
			game.Wait(0.5);
			Assert.False(IsHintVisible());
		}

		// Shows that the hints were only paused: after another match, the next one must appear.
		ReturnToHub(fromMatch: true);
		game.Until(IsHintVisible, "a tutorial hint after another match", 15);
		Nothing.In(game.Errors);
	}
}
