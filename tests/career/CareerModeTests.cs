/*
 * Tests career mode with a running client and its server, and compares what both of them know. A
 * test first calls RegisterWithProgress or StartLevelWith, then starts a level from the hub or
 * with PVEManager, and waits for views and buttons with game.Until. SwitchTask jumps to another
 * task, but only while a task is being announced. Where a test has to win by playing, it hooks
 * CorrectAim into the game's messages and calls Continue again and again; other tests end a task
 * directly with LevelFinish.
 */
using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;
using ZT4.Client;

namespace Tests;

public sealed class CareerModeTests : IDisposable
{
	/// <summary>
	/// xUnit creates a new instance of the class for each test case, so each case starts with its
	/// own game, and Dispose ends it.
	/// </summary>
	readonly GameUnderTest game = new("career");

	/// <summary>
	/// The client's view of the career. The server keeps its own in Session.Player.Career, and the
	/// two can differ, for example after a lost connection, so several tests check both.
	/// </summary>
	static PVEServer Career => PVEServer.Instance;

	static string View => ViewManager.Instance.CurrentViewID;

	/// <summary>
	/// Inside this class, the property hides the engine's class of the same name, which therefore
	/// has to be written as Engine.World.
	/// </summary>
	Server.World World => game.Server.World;

	/// <summary>
	/// Looks up the session on each use, so it also finds the new one after a restart. Single
	/// throws if nobody or more than one player is online, so tests with a connected friend use
	/// World.Players and the player's id instead.
	/// </summary>
	Server.Session Session => World.Online.Values.Single();

	public void Dispose() => game.Dispose();

	/// <summary>Registers a player, sets their progress, and returns to the hub.</summary>
	void RegisterWithProgress(int fans, int levelsWon = 0, int energy = 5, bool knowsCareer = true)
	{
		game.Register("Ana");
		game.SetProgress(fans, levelsWon, energy);
		if (!knowsCareer)
		{
			// Turns the career hints back on. Stage 0 is their beginning, and 5 is the stage that
			// the test of the hints expects at their end. This has to happen before the player
			// reaches the hub, where the first hint appears.
			GameConfigurations.Instance.SetMyGlobalConfig("SkipCartasGuid", false);
			Archive.SetPVEGuide(0);
		}
		game.SkipTutorial();
	}

	[Fact]
	public void Following_the_hints_leads_a_new_player_to_the_second_career_level()
	{
		RegisterWithProgress(fans: 160, energy: 50, knowsCareer: false);
		Game.Instance.HookMsg += CorrectAim;
		// The objects that the finger has pointed at, in order. The first four are compared at the
		// end.
		List<string> pointed = [];
		game.Until(() =>
		{
			// The hints on the pitch must not stop the player from shooting.
			Assert.False(View == ViewID.GameView7 && game.CanTap("GuideButton"));
			if (ViewManager.Instance.TryGetWindow<FingerGuide>() is { Closed: false } finger)
			{
				pointed.Add(finger.Target.Name);
				// If the finger can't be followed, a touch has to do: in the hub on the centre of
				// the target, elsewhere on a fixed point of the screen.
				if (!game.FollowFinger())
					game.Touch(View == ViewID.MainView ? GameUnderTest.CenterOf(finger.Target) : new(640, 300));
				// Without this wait, the next round would find the same finger again and add its
				// target twice, which would spoil the expected order.
				game.Until(() => finger.Gone || finger.Closed, $"the end of the finger at {finger.Target.Name}", 3);
			}
			else
				Continue();
			// PlayerBaseLevel is the level that the player has reached, so 2 means that the first
			// one is won. The view shows that the second is already being announced.
			return Career.PlayerBaseLevel == 2 && View == ViewID.PvePrepareView;
		}, "the second level", 400);
		game.SaveScreenshot("second-level", 0.6);
		Assert.Equal(["GuideImage", "GuideMask", "HintPlace", "LeftTopBox"], pointed.Take(4));
		Assert.Equal(5, Archive.GetPVEGuide());
		Nothing.In(game.Errors);
	}

	[Fact]
	public void The_timer_is_paused_while_the_coach_explains_a_task_with_several_shots()
	{
		RegisterWithProgress(fans: 160, energy: 50, knowsCareer: false);
		PVEManager.Instance.Play();
		foreach (var text in new[] { "TXT_PveGuide3", "TXT_PveGuide5" })
		{
			game.Until(() => game.Shows("TipText") && game.Find("TipText")!.Get<Text>()!.Value == TextManager.Instance[text], text, 15);
			var remainingTime = Career.RemainTime;
			game.Wait(4);
			// The time must be exactly the same after four seconds. Rounded up, it must be 30, so
			// less than one second may have passed before the text appeared.
			Assert.Equal((remainingTime, 30), (Career.RemainTime, MathF.Ceiling(remainingTime)));
			game.Press("Enter");
		}
		Assert.False(game.Shows("TipText"));
		game.Wait(3);
		// Both texts are closed now, so the timer must run again: 30 - 3 = 27, with one second of
		// tolerance on both sides.
		Assert.InRange(Career.RemainTime, 26, 28);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void The_career_map_only_opens_levels_that_the_player_has_reached()
	{
		// Nine won levels make level 10 the player's own, so 8 is a level to repeat and 11 is
		// still closed.
		RegisterWithProgress(fans: 2000, levelsWon: 9, energy: 4);
		Game.Instance.HookMsg += CorrectAim;
		game.Tap("SelectStadiumButton");
		game.Tap("SelectLevelButton");
		var levelList = game.Find("levelScrollView")!.Get<ScrollRect>()!;
		var ownLevelOffset = levelList.Offset.X;
		game.SaveScreenshot("map");
		var countdownText = game.Find("TipText")!.Get<Text>()!.DisplayedText;
		game.Wait(3);
		// The displayed text must have changed after three seconds, which shows that the countdown
		// is running.
		Assert.NotEqual(countdownText, game.Find("TipText")!.Get<Text>()!.DisplayedText);
		Assert.True(game.CanTap("level_10") && game.CanTap("level_11"), game.Describe());

		// The closed level can be tapped, but the tap must neither start it nor close the map.
		game.Tap("level_11");
		game.Wait(0.5);
		Assert.True(game.Shows("levelScrollView"));

		game.Swipe(0.15, new(300, 300), new(1100, 300));
		game.Wait(2);
		// The last argument is a tolerance: the swipe must have moved the list by more than 10
		// units. Otherwise, the check that returnCurrent scrolls back would prove nothing.
		Assert.NotEqual(ownLevelOffset, levelList.Offset.X, 10f);
		game.Tap("returnCurrent");
		game.Wait(0.7);
		Assert.Equal(ownLevelOffset, levelList.Offset.X, 1f);

		game.Tap("level_8");
		Assert.True(game.Shows("WonBefore"));
		game.SaveScreenshot("map-chosen");
		// Choosing a level on the map must not cost anything yet. The energy is still 4, and the
		// map stays open until playButton is tapped.
		Assert.Equal((4, true), (Session.Player.Career.Energy, game.Shows("levelScrollView")));
		game.Tap("playButton");
		game.Until(() => View == ViewID.GameView7, "the level");
		Assert.Equal((8, 1), (Career.CurrLevel!.baseNum, Career.CurrLevel.subNum));
		var coins = Session.Player.Coins;
		game.Until(() =>
		{
			Continue();
			return Career.CurrLevel!.subNum == 2 && View == ViewID.GameView7;
		}, "the second task", 300);
		// The task was won before, so winning it again must not pay any coins.
		Assert.Equal(coins, Session.Player.Coins);

		game.Tap("BackButton");
		game.Tap("GiveUpButton");
		game.ToHub();
		// After giving up the repeated level 8, the selection must go back to level 10, which the
		// player has reached.
		Assert.Equal((10, 10), (Career.SelectBaseLevel, Career.CurrLevel!.baseNum));
		Nothing.In(game.Errors);
	}

	/// <summary>The robot takes its first shot after only 2.5 seconds. Players must also be able to use a skill before later shots.</summary>
	[Fact]
	public void A_skill_can_be_used_between_the_shots_of_a_career_task()
	{
		RegisterWithProgress(fans: 2000);
		game.UnlockEverything();
		PVEManager.Instance.Play();
		game.Until(() => View == ViewID.GameView7, "the career");
		// Jumps to the third task of the first level while another one is already running. Going
		// back to the announcement makes the new task start from the beginning.
		CareerPitch.Enter(1, 3);
		ViewManager.Instance.SwitchView(ViewID.PvePrepareView, false);
		// More than two balls mean that the robot has already taken earlier shots, so the skill is
		// tried between shots and not before the first one.
		game.Until(() => View == ViewID.GameView7 && Ball.ActiveBalls.Count > 2 && game.CanTap("SkillButton"), "the third ball");
		game.SaveScreenshot("third-ball", 0);
		Assert.Contains("Wall", PveDefeat.GetAdvice(Career.CurrLevelInfo!, null));
		game.TapSkillButton(SkillName.PlayerWall);
		game.Until(() => SkillManager.Instance.IsUsingSkill(SkillName.PlayerWall), "the wall", 3);
		// The advice after a defeat suggests the wall only as long as the player isn't using it,
		// so the same call must now leave it out.
		Assert.DoesNotContain("Wall", PveDefeat.GetAdvice(Career.CurrLevelInfo!, null));
		Nothing.In(game.Errors);
	}

	/// <summary>Using the skill also buys it. On a slow connection, the new number of coins arrives after the skill has started.</summary>
	[Fact]
	public void An_active_skill_does_not_end_when_the_number_of_coins_changes()
	{
		RegisterWithProgress(fans: 2000);
		// The skill has to be in the player's slot before the client loads the profile, hence the
		// restart.
		game.RestartWith(static player => player.Slots[0].ShootSkillId = (uint)SkillName.PowerBall);
		game.UnlockEverything();
		PVEManager.Instance.Play();
		game.Until(() => View == ViewID.GameView7 && game.CanTap("SkillButton"), "the task");
		var before = GameConfigurations.Instance.GetMyConfig<float>("Stat_Power");
		game.TapSkillButton(SkillName.PowerBall);
		game.Until(() => SkillManager.Instance.IsUsingSkill(SkillName.PowerBall), "the skill", 1);
		// Sends the number of coins once more while the skill is active, as if the server's answer
		// to the purchase had arrived late.
		World.RunRequest("test", () => World.Profiles.Push(Session, PLAYER_DATA.PpCoin));
		game.Wait(0.2);
		// The skill must still raise the power. The lower bound of 1 fails if the value has
		// dropped back to the one from before the skill.
		Assert.InRange(GameConfigurations.Instance.GetMyConfig<float>("Stat_Power"), before + 1, before + 100);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void Visual_effects_of_a_career_task_disappear_when_the_player_returns_to_the_hub()
	{
		RegisterWithProgress(fans: 2000, levelsWon: 26);
		PVEManager.Instance.Play();
		// Nobody touches the screen, so the task ends without any action of the player.
		game.Until(() => View == ViewID.GameView7 && Career.LevelFinished, "the end of the task");
		// Makes sure that the effect exists at all. Otherwise, its absence in the hub would prove
		// nothing.
		Assert.True(game.Shows("TomatoBomb(Clone)"));
		game.Tap("BackButton");
		game.ToHub();
		game.Wait(3);
		Assert.Equal(ViewID.MainView, View);
		Assert.False(game.Shows("TomatoBomb(Clone)"));
		Nothing.In(game.Errors);
	}

	[Fact]
	public void Leaving_a_career_level_after_a_won_task_asks_for_confirmation()
	{
		RegisterWithProgress(fans: 2000);
		Game.Instance.HookMsg += CorrectAim;
		PVEManager.Instance.Play();
		game.Until(() =>
		{
			Continue();
			return Career.CurrLevel!.subNum == 2 && View == ViewID.GameView7;
		}, "the second task", 300);
		game.Tap("BackButton");
		game.Until(() => game.CanTap("GoOnButton"), "the question to the player");
		game.SaveScreenshot("leave");
		var frame = FrameManager.Instance.FrameId;
		game.Wait(2);
		// The frame number of the match must stand still for two seconds, so the match is paused
		// while the question is open.
		Assert.Equal(frame, FrameManager.Instance.FrameId);
		game.Press("Enter");

		Career.CurrLevel!.SetCompleted(true);
		Career.LevelFinish(win: true, force: false);
		// The question is now opened just after the task has been won, when the game is about to
		// go on to the next task.
		game.Press("Escape");
		game.Wait(5);
		// Five seconds would be enough for the next task to begin, but the open question must hold
		// the game at the second one.
		Assert.Equal(2, Career.CurrLevel!.subNum);
		game.Tap("GiveUpButton");
		game.ToHub();
		// Giving up costs the energy of the level, 5 - 1 = 4, and the next attempt begins with the
		// first task again.
		Assert.Equal((4, 1), (Session.Player.Career.Energy, Career.CurrLevel!.subNum));
		Nothing.In(game.Errors);
	}

	[Fact]
	public void A_career_level_closes_if_the_server_reports_that_no_energy_is_left()
	{
		RegisterWithProgress(fans: 2000);
		// Takes the energy away on the server without telling the client, which therefore still
		// starts the level. The refill starts at the current time, so that no energy regenerates
		// in the meantime.
		World.RunRequest("test", () => (Session.Player.Career.Energy, Session.Player.Career.EnergyRefillStart) = (0, World.Now));
		PVEManager.Instance.Play();
		game.Until(() => View == ViewID.MainView && game.Shows("Win_PveEnergy(Clone)"), "the message that there is no energy left");
		game.Wait(3);
		// The client must also leave career mode. Otherwise, the online match that follows would
		// start with the wrong type of game.
		Assert.Equal((ViewID.MainView, GAME_TYPE.GAME_QUICK_START), (View, Game.Instance.GameType));
		game.Tap("OnlineButton");
		game.Until(() => View == ViewID.MatchView, "a match against others", 5);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void A_player_without_energy_can_start_an_online_match_after_losing_a_career_task()
	{
		// The only energy pays for this level, so nothing is left for a restart after the defeat.
		RegisterWithProgress(fans: 2000, levelsWon: 1, energy: 1);
		PVEManager.Instance.Play();
		LoseTask();
		game.Until(() => game.CanTap("RestartButton2"), "the defeat", 5);
		game.SaveScreenshot("lost");
		game.Tap("RestartButton2");
		game.Until(() => game.CanTap("OnlineButton"), "the message that there is no energy left", 5);
		game.SaveScreenshot("no-energy");
		game.Tap("OnlineButton");
		game.Until(() => View == ViewID.MatchView, "a match against others", 10);
		Assert.Equal(GAME_TYPE.GAME_QUICK_START, Game.Instance.GameType);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void Energy_that_regenerates_during_a_rewarded_video_is_kept()
	{
		RegisterWithProgress(fans: 2000, levelsWon: 1, energy: 1);
		PVEManager.Instance.Play();
		LoseTask();
		game.Tap("RestartButton2");
		game.Tap("WatchVideoButton");
		game.Until(() => game.Shows("Win_Video(Clone)"), "the video", 5);
		// Moves the start of the refill back by a whole interval, here on the server and in the
		// next line on the client. If only one of them changed, they would disagree about the
		// regenerated energy.
		World.RunRequest("test", () => Session.Player.Career.EnergyRefillStart -= Career.energyRefreshInterval);
		Career.energyRecoverStartTime -= Career.energyRefreshInterval;
		game.Until(() => Career.energy == 1, "the regenerated energy", 5);
		game.Wait(2);
		// The regenerated energy would already be enough for a restart, but it must not interrupt
		// the video.
		Assert.True(game.Shows("Win_Video(Clone)"));

		// Energy has regenerated, and the video has brought another point. One of them pays for the restart.
		game.Until(() => View == ViewID.GameView7, "the restarted level", 20);
		// One regenerated, plus one for the video, minus one for the restart leaves 1, and the
		// client and the server must agree.
		Assert.Equal((1, 1), (Career.energy, Session.Player.Career.Energy));
		Nothing.In(game.Errors);
	}

	[Fact]
	public void The_career_map_offers_an_online_match_if_no_energy_is_left()
	{
		RegisterWithProgress(fans: 2000, levelsWon: 1, energy: 0);
		game.Tap("SelectStadiumButton");
		game.Tap("SelectLevelButton");
		game.Tap("playButton");
		game.Tap("OnlineButton");
		game.Until(static () => FrameManager.Instance.InBattle, "a match against others", 60);
		// The player's model must stand near height 0, so the way from the career map into the
		// match hasn't left it in the air or below the pitch.
		Assert.InRange(Player.GetMyPlayer()!.Node.Position.Y, -1, 1);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void Watching_a_video_gives_energy_for_one_career_level()
	{
		RegisterWithProgress(fans: 2000, levelsWon: 1, energy: 0);
		// Makes the hub's MatchButton start the career instead of an online match. Switching to
		// the hub again lets it show this choice.
		Game.Instance.CurrSelectGameType = GAME_TYPE.GAME_PVE;
		ViewManager.Instance.SwitchView(ViewID.MainView);
		game.ToHub();
		game.Tap("MatchButton");
		game.Tap("WatchVideoButton");
		game.Until(() => game.CanTap("MatchButton") && Career.energy == 1, "the end of the video", 10);
		game.Tap("MatchButton");
		game.Until(() => View == ViewID.GameView7, "the level");
		// The energy from the video has paid for the level, so both sides are back at 0.
		Assert.Equal((0, 0), (Career.energy, Session.Player.Career.Energy));

		Win_PveEnergy.Open();
		game.Until(() => game.Shows("CountDownTimeText"), "the cooldown until the next video", 3);
		// The first video has started a cooldown, so the button is still there but can't be used.
		Assert.False(game.Find("WatchVideoButton")!.Get<Button>()!.Interactable);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void A_failed_career_task_can_be_retried_with_an_ad_ticket_instead_of_a_video()
	{
		// Ten continues use up the videos of the day, so the ticket is the only way to go on with
		// the task.
		StartLevelWith(() => (Session.Player.AdTickets, Session.Player.Today.Counts["career continues"]) = (1, 10));
		LoseTask();
		game.Until(() => game.CanTap("AdsRestartButton"), "the defeat", 5);
		game.SaveScreenshot("ticket");
		game.Press("Escape");
		game.Until(() => game.CanTap("GoOnButton"), "the button to leave");
		// The question must mention what giving up costs, because leaving now would end an attempt
		// that the player could still continue.
		Assert.Equal(TextManager.Instance["TXT_PVE_GiveUpPrice"], game.Find("GiveUpText")!.Get<Text>()!.Value);
		game.Tap("GoOnButton");
		game.Tap("AdsRestartButton");
		game.Until(() => View == ViewID.GameView7, "another attempt at the task", 5);
		game.Wait(1);
		// The player is still in the second task, so the ticket has repeated it instead of
		// restarting the level. Without tickets and videos, no further attempt can be continued.
		Assert.Equal((2, 0, false), (Career.CurrLevel!.subNum, Session.Player.AdTickets, Career.CanContinue));
		Nothing.In(game.Errors);
	}

	[Fact]
	public void The_daily_limit_for_rewarded_videos_is_reset_at_midnight_even_during_a_career_level()
	{
		StartLevelWith(() =>
		{
			Session.Player.AdTickets = 0;
			Session.Player.Today.Counts["career continues"] = 10;
			Session.Player.Today.Counts["career energy"] = 3;
		});
		LoseTask();
		game.Until(() => game.CanTap("RestartButton"), "the defeat", 5);
		// RemainAdsCount is what is left of the ten continues, 10 - 10 = 0, while adsRecoverCnt
		// counts the videos already watched for energy. Without a ticket, the button must be
		// hidden.
		Assert.Equal((0, 3, false), (Career.RemainAdsCount, Career.adsRecoverCnt, game.Shows("AdsRestartButton")));

		((ServerClock)Clock.Provider).Set(DateTimeOffset.FromUnixTimeSeconds(World.NextMidnight - 5));
		// The clock now stands five seconds before midnight. The long limit leaves the client time
		// to notice the new day while the result is still on the screen.
		game.Until(() => game.CanTap("AdsRestartButton"), "the new videos after midnight", 70);
		// Both counters are back at their daily start, 10 left and 0 used, and the player is still
		// at the second task of the second level.
		Assert.Equal((10, 0, 2, 2), (Career.RemainAdsCount, Career.adsRecoverCnt, Career.CurrLevel!.baseNum, Career.CurrLevel.subNum));
		Nothing.In(game.Errors);
	}

	[Fact]
	public void Skipping_a_career_task_uses_up_an_ad_ticket()
	{
		StartLevelWith(() => (Session.Player.AdTickets, Session.Player.Today.Counts["career continues"]) = (1, 10));
		// After the third defeat in a row, the button that otherwise repeats the task skips it.
		// The first round taps nothing, because StartLevelWith has already started the level.
		for (var defeats = 0; defeats < 3; defeats++)
		{
			if (defeats > 0)
				game.Tap("RestartButton");
			game.Until(() => View == ViewID.GameView7, "the task");
			Career.LevelFinish(win: false, force: false);
			game.Until(() => View == ViewID.PveLevelResultView, "the defeat", 5);
		}
		game.Tap("AdsRestartButton");
		Assert.True(game.Shows("RewardWord(Clone)"), "The skipped task has brought no reward.");
		game.SaveScreenshot("left-out", 0.2);
		game.Until(() => View == ViewID.GameView7 && Career.CurrLevel!.subNum == 2, "the next task", 5);
		game.Network.Disconnect();
		game.Wait(1);
		game.ToHub();
		// After the reconnection, this is the server's number, so the ticket was really spent
		// there and not just on the client.
		Assert.Equal(0, Session.Player.AdTickets);
		// The test cuts the connection itself, so it ignores the errors that this is expected to
		// cause.
		Nothing.In(game.UnexpectedErrors);
	}

	[Fact]
	public void Restarting_a_level_removes_the_offer_to_use_an_ad_ticket()
	{
		RegisterWithProgress(fans: 2000, levelsWon: 1);
		World.RunRequest("test", () => Session.Player.AdTickets = 1);
		// The ticket was added on the server without a message, so the client learns of it when it
		// loads the profile again.
		game.Restart();
		game.ToHub();
		PVEManager.Instance.Play();
		LoseTask();
		game.Until(() => game.CanTap("RestartButton2") && game.CanTap("AdTicketButton(Clone)"), "the defeat", 5);
		game.Tap("RestartButton2");
		// Just one frame, so that the result screen is still visible. The offer must disappear at
		// once, because the restart has already been chosen.
		game.Frame();
		Assert.Equal((ViewID.PveLevelResultView, false), (View, game.Shows("AdTicketButton(Clone)")));
		Nothing.In(game.Errors);
	}

	/// <summary>While a level is running, the invitation would be in the way.</summary>
	[Theory]
	[InlineData("JoinButton")]
	[InlineData("LaterButton")]
	public void A_friends_invitation_can_be_answered_after_losing_a_career_level(string answer)
	{
		RegisterWithProgress(fans: 2000, levelsWon: 1);
		var me = DataCenter.Instance.MyId;
		var (mia, send) = ConnectFriend();
		PVEManager.Instance.Play();
		// The second task is chosen because the first then counts as won, so leaving the level
		// would lose something and the game has a reason to warn.
		SwitchTask(2, 2);
		game.Until(() => View == ViewID.GameView7, "the task");
		send(new ChallengeMsg());
		game.Until(() => DataCenter.Instance.InviterName == "Mia", "the invitation", 2);
		game.Wait(0.5);
		// The client already knows about the invitation, but must not show its buttons during the
		// task.
		Assert.False(game.CanTap(answer));

		Career.LevelFinish(win: false, force: false);
		game.Until(() => game.CanTap(answer), "the invitation on the screen", 5);
		game.SaveScreenshot($"invitation-after-lost-level-{answer}");
		game.Tap(answer);
		if (answer == "JoinButton")
		{
			// The player has already won a task, so the game warns them before they leave the level.
			game.Until(() => game.CanTap("sureButton"), "the warning", 2);
			game.SaveScreenshot("invitation-warning");
			Assert.Equal(ViewID.PveLevelResultView, View);
			game.Tap("sureButton");
			// Both ids must lead to the same match on the server. The pattern also rules out that
			// neither of them has a match, since null would equal null.
			game.Until(() => World.Matches.Of(me) is { } match && match == World.Matches.Of(mia), "their match", 10);
		}
		else
		{
			game.Until(() => !World.Matchmaker.IsInvited(me), "the refusal", 2);
			// A refusal must leave the result screen as it was, with the restart still on offer.
			Assert.Equal((ViewID.PveLevelResultView, true), (View, game.CanTap("RestartButton2")));
		}
		Nothing.In(game.Errors);
	}

	/// <summary>The next level costs energy, so it must not start before the player has answered.</summary>
	/// <param name="moment">When the invitation arrives. The player only runs out of energy if they repeat a level</param>
	[Theory]
	[InlineData("task", "JoinButton")]
	[InlineData("task", "LaterButton")]
	[InlineData("rewards", "friend leaves")]
	[InlineData("rewards", "friend leaves during a pause")]
	[InlineData("chest", "JoinButton")]
	[InlineData("energy window", "JoinButton")]
	[InlineData("energy window", "LaterButton")]
	public void A_friends_invitation_can_be_answered_after_winning_a_career_level(string moment, string answer)
	{
		var hasEnergy = moment != "energy window";
		// With five energy, level 2 is new to the player, and winning it brings the spent energy
		// back. With two levels won and one energy, level 2 is a repetition, so the energy stays
		// at 0 and the energy window opens.
		RegisterWithProgress(fans: 2000, levelsWon: hasEnergy ? 1 : 2, energy: hasEnergy ? 5 : 1);
		var me = DataCenter.Instance.MyId;
		var (mia, send) = ConnectFriend();
		PVEManager.Instance.Play();
		SwitchTask(2, 5);
		// SwitchTask only changes the client. The server's record has to be moved to the fifth
		// task too, with the four tasks before it already paid, so that it accepts the win as the
		// end of the level.
		var career = World.Players[me].Career;
		(career.NextTask, career.PaidTasks, career.BegunAt) = (5, 4, 0);
		game.Until(() => View == ViewID.GameView7, "the task");
		InviteDuring("task");
		Career.CurrLevel!.SetCompleted(true);
		Career.LevelFinish(win: true, force: false);
		if (hasEnergy)
		{
			game.Until(() => game.CanTap("OKButton"), "the rewards", 5);
			InviteDuring("rewards");
			// The rewards come first: the invitation must wait until the player has seen them and
			// the chest.
			Assert.False(game.CanTap("JoinButton"));
			game.Tap("OKButton");
			game.Until(() => ViewManager.Instance.IsWindowOpen(WindowID.Win_OpenChestShow), "the chest", 5);
			InviteDuring("chest");
			game.CloseGiftWindows();
		}
		else
		{
			game.Until(() => game.CanTap("WatchVideoButton"), "the energy window", 5);
			InviteDuring("energy window");
		}
		game.Until(() => game.CanTap("JoinButton"), "the invitation on the screen", 5);
		var energy = Career.energy;
		game.SaveScreenshot($"invitation-after-won-level-{moment}-{answer}", 5);
		// The energy was read before the screenshot. If the next level had started in the
		// meantime, the number would have dropped from 5 to 4.
		Assert.Equal((ViewID.PveLevelResultView, hasEnergy ? 5 : 0, energy), (View, energy, Career.energy));

		var isPaused = answer == "friend leaves during a pause";
		if (isPaused)
			game.Press("Escape");
		if (isPaused || answer == "friend leaves")
			send(new CancelChallengeMsg());
		else
			game.Tap(answer);
		if (isPaused)
		{
			// The friend has withdrawn, so nothing but the pause holds back the next level. It
			// must not start and take energy before the player goes on.
			game.Wait(3);
			Assert.Equal((ViewID.PveLevelResultView, energy), (View, Career.energy));
			game.Tap("GoOnButton");
		}
		if (answer == "JoinButton")
			game.Until(() => World.Matches.Of(me) is { } match && match == World.Matches.Of(mia), "their match", 10);
		else if (hasEnergy)
			game.Until(() => View == ViewID.GameView7 && Career.CurrLevel!.baseNum == 3, "the next level", 10);
		else
			Assert.True(game.CanTap("WatchVideoButton"));
		// Only the start of the next level costs energy, 5 - 1 = 4. Joining the friend leaves 5,
		// and at the energy window it stays 0.
		Assert.Equal(answer != "JoinButton" && hasEnergy ? energy - 1 : energy, World.Players[me].Career.Energy);
		Nothing.In(game.Errors);

		// Called at each stage of the level, but sends the invitation only at the stage that the
		// test case names.
		void InviteDuring(string situation)
		{
			if (situation != moment)
				return;
			send(new ChallengeMsg());
			game.Until(() => DataCenter.Instance.InviterName == "Mia", "the invitation", 2);
		}
	}

	/// <summary>Connects a friend of the player.</summary>
	/// <returns>The friend's id, and a function that sends the friend's messages to the server</returns>
	(uint Id, Action<IMessage> Send) ConnectFriend()
	{
		var me = DataCenter.Instance.MyId;
		// The friend has no client of their own. They are a bare connection to the server, over
		// which the test writes encoded messages.
		var friend = game.Network.Connect("", game.Server.GamePort);
		Send(new LoginMsg { Type = "Velmora", Nickname = "Mia", Gender = "female", TimeZone = 1, Province = "beijing" });
		Send(new LoadProfileMsg());
		game.Wait(0.2);
		// The server chooses the id, so the friend is found as the one other player online. This
		// needs the wait before it, because the server has to handle the login first.
		var mia = World.Online.Keys.Single(id => id != me);
		// The recorded matches make the two players known to each other on the server. They are
		// marked as played by choice, unlike matches with a random opponent.
		for (var time = 0; time < 2; time++)
			World.RunRequest("test", () => World.Matches.Acquaintances.RecordMatch(me, mia, byChoice: true));
		return (mia, Send);

		void Send(IMessage message) => friend.Write(Coder.Encode(message));
	}

	[Fact]
	public void Starting_a_career_level_cancels_the_players_open_challenge()
	{
		RegisterWithProgress(fans: 2000, levelsWon: 1);
		ChatManager.Challenge(ChatType.World, "", 3, false, false);
		game.Until(() => game.CanTap("StartMatch"), "an opponent", 200);
		PVEManager.Instance.Play();
		game.Until(() => View == ViewID.GameView7, "the career");
		Assert.False(game.Shows("StartMatch"));
		// The challenge in the chat must be marked as ended too, or others could still try to
		// accept it.
		Assert.Equal(InviteFightPhase.AbnormalExit, ((InviteFightMsg)ChatManager.Instance.LastWorldMsg!).InviteFightGameState.FightPhase);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void Retrying_a_career_task_with_an_ad_ticket_keeps_the_goals_already_scored()
	{
		StartLevelWith(() => (Session.Player.AdTickets, Session.Player.Today.Counts["career continues"]) = (1, 10));
		SwitchTask(2, 5);
		game.Until(() => View == ViewID.GameView7, "the task");
		for (var goal = 0; goal < 2; goal++)
			Career.ReceiveMyMsg(new ShootingResultMsg { IsGoal = true });
		// Lets the rest of the task's time pass at once, so the player loses because of the clock
		// and with two goals scored.
		Game.Instance.AddGameTime(Career.RemainTime);
		game.Until(() => game.CanTap("AdsRestartButton"), "the defeat", 10);
		game.Tap("AdsRestartButton");
		game.Until(() => View == ViewID.GameView7, "another attempt at the task", 5);
		game.Wait(0.5);
		game.SaveScreenshot("goes-on");
		Assert.Equal((2, 2), (Career.Points, CountWonMarks()));
		// The goals are kept, but the time starts anew. Two seconds of tolerance cover the wait
		// and the screenshot.
		Assert.InRange(Career.RemainTime, TimeLimit - 2, TimeLimit);

		Career.LevelFinish(win: false, force: false);
		game.Tap("RestartButton");
		game.Until(() => View == ViewID.GameView7, "the restarted level");
		// A normal restart, in contrast, goes back to the first task and must also clear the goals
		// and their marks.
		Assert.Equal((1, 0, 0), (Career.CurrLevel!.subNum, Career.Points, CountWonMarks()));
		Nothing.In(game.Errors);

		// Counts the visible marks whose picture is the icon of a completed goal, so the board is
		// checked separately from Career.Points.
		int CountWonMarks() => game.Find("ScoreBox")!.Tree()
			.Count(static mark => mark.ActiveInTree && mark.Get<Image>()?.Sprite == GW_PveBoard.LoadTaskIcon(Career.CurrLevelInfo!.Kind, done: true));
	}

	[Fact]
	public void Losing_the_connection_in_a_career_level_costs_no_energy()
	{
		RegisterWithProgress(fans: 2000);
		PVEManager.Instance.Play();
		game.Until(() => View == ViewID.GameView7, "the level");
		game.RestartServer(0.5);
		game.Until(() => View == ViewID.DisconnectView, "the end of the level");
		game.ToHub();
		// The level had been paid for, yet the player has all five energy again after the server's
		// restart.
		Assert.Equal((5, 1), (Career.energy, Career.CurrLevel!.subNum));

		ViewManager.Instance.OpenWindow(WindowID.Win_PVELevelSelect);
		game.Tap("playButton");
		game.Until(() => View == ViewID.GameView7, "another attempt at the level");
		Nothing.In(game.UnexpectedErrors);
	}

	[Fact]
	public void A_career_win_that_does_not_reach_the_server_unlocks_no_level()
	{
		RegisterWithProgress(fans: 2000, levelsWon: 1);
		PVEManager.Instance.Play();
		SwitchTask(2, 5);
		game.Until(() => View == ViewID.GameView7, "the level's last task");
		// The connection is cut before the win, so the client can't report it.
		game.Network.Disconnect();
		Career.CurrLevel!.SetCompleted(true);
		Career.LevelFinish(win: true, force: false);
		game.Wait(1);
		game.ToHub();
		// One completed level on the server means that level 2 is still the player's next, and the
		// client must not have moved on to 3.
		Assert.Equal((1, 2, 2), (Session.Player.Career.CompletedLevels, Career.PlayerBaseLevel, Career.SelectBaseLevel));
		Nothing.In(game.UnexpectedErrors);
	}

	/// <summary>With slow frames, the robot's balls once started before they were ready. They didn't move and counted as saved.</summary>
	[Fact]
	public void A_low_frame_rate_does_not_let_an_idle_keeper_win_a_career_task()
	{
		RegisterWithProgress(fans: 2000, levelsWon: 35);
		PVEManager.Instance.Play();
		SwitchTask(36, 4);
		// A frame of 0.12 seconds means about eight frames per second, so each step of the game
		// covers a long time.
		game.FrameTime = 0.12f;
		game.Until(() => Career.LevelFinished, "the end of the series", 90);
		// The keeper does nothing, so at most two balls may count as saved, for example because a
		// shot missed.
		Assert.InRange(Career.Points, 0, 2);
		Nothing.In(game.Errors);
	}

	/// <summary>The model must stay at the keeper's position, no matter which animation they get up with.</summary>
	[Theory]
	[InlineData(-60, 100)]
	[InlineData(60, 100)]
	[InlineData(-90, 100)]
	[InlineData(90, 100)]
	[InlineData(-300, 100)]
	[InlineData(300, 100)]
	[InlineData(-200, 20)]
	[InlineData(200, 20)]
	public void A_keeper_does_not_suddenly_change_position_when_getting_up(float side, float height)
	{
		RegisterWithProgress(fans: 2000, levelsWon: 12);
		PVEManager.Instance.Play();
		SwitchTask(13, 5);
		game.Until(() => Ball.GetBall()?.BallState == BallState.Flying, "the first ball");
		var keeper = Player.GetKeeper()!;
		// Measures a bone of the body, because the jump can come from the model alone while the
		// player's own position stays the same.
		Vector3 SpinePosition() => Dummys.Instance.GetDummyTransform(Dummys.DummyType.Dummy_Bip01Spine1, keeper.Node)!.Position;
		game.Touch(MatchUnderTest.OnScreen(new(3000, side, height)));
		game.Until(() => keeper.GetAnimationCurrentClipId() != AnimationId.GkReady, "the keeper's dive", 3);
		List<string> clips = [];
		var body = SpinePosition();
		game.Until(() =>
		{
			var (before, clip) = (body, keeper.GetAnimationCurrentClipId().ToString());
			body = SpinePosition();
			if (clips.LastOrDefault() != clip)
				clips.Add(clip);
			// The body may move by less than one unit from one frame to the next. The list of
			// animations in the message shows at which change it jumped.
			Assert.True(Vector3.Distance(before, body) < 1, $"from {before} to {body} in one frame, after {string.Join(", ", clips)}");
			return clip == nameof(AnimationId.GkReady);
		}, "the keeper back on their feet", 10);
		// The last animation is the ready pose, so at least two others must have come before it.
		// Otherwise, no real dive and getting up was checked.
		Assert.True(clips.Count > 2, string.Join(", ", clips));
		Nothing.In(game.Errors);
	}

	/// <summary>Otherwise the keeper would still be on the grass when the next ball comes, or would stand next to the goal.</summary>
	[Fact]
	public void The_keeper_returns_to_the_centre_of_the_goal_after_each_shot_of_a_career_task()
	{
		RegisterWithProgress(fans: 2000, levelsWon: 12);
		PVEManager.Instance.Play();
		SwitchTask(13, 5);
		var dives = 0;
		Game.Instance.HookMsg += message => dives += message is SyncGKeepingCmdMsg ? 1 : 0;
		game.Until(() => Ball.GetBall()?.BallState == BallState.Flying, "the first ball");
		var keeper = Player.GetKeeper()!;
		game.Touch(MatchUnderTest.OnScreen(new(3000, -300, 100)));
		game.Until(() => keeper.GetAnimationCurrentClipId() is AnimationId.GkLanding135 or AnimationId.GkLanding135Roll && keeper.haveOperateChance,
			"the keeper on the ground");
		// Makes sure that the dive has carried the keeper away from the centre. Otherwise, the
		// return would prove nothing.
		Assert.InRange(keeper.GetPosition().Y, -500, -100);
		// A second touch while the keeper is on the ground. It must not become another dive, which
		// the count of sent dives checks at the end.
		game.Touch(MatchUnderTest.OnScreen(new(3000, 200, 100)));
		game.Until(() => keeper.GetAnimationCurrentClipId() == AnimationId.GkReady, "the keeper back on their feet");
		game.Wait(0.2);
		Assert.Equal(0, keeper.GetPosition().Y, 20f);
		// GetPosition uses the game's coordinates, in which Y runs sideways. The bone has the
		// engine's, in which X does, so both the player and the visible body are checked for the
		// centre.
		Assert.Equal(0, Dummys.Instance.GetDummyTransform(Dummys.DummyType.Dummy_Bip01Spine1, keeper.Node)!.Position.X, 0.2f);
		Assert.Equal(1, dives);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void The_smoke_in_a_career_task_does_not_clear_before_the_player_shoots()
	{
		RegisterWithProgress(fans: 2000, levelsWon: 4);
		PVEManager.Instance.Play();
		SwitchTask(5, 1);
		game.Until(() => View == ViewID.GameView7, "the task");
		// The player doesn't shoot for nine seconds, and the smoke must last that long.
		game.Wait(9);
		Assert.True(Effects.Instance.GetParticleSystem(EffectID.Effect_NinjaSmokeShell)!.Node.ActiveInTree);
		Nothing.In(game.Errors);
	}

	/// <summary>While the keeper is in the air, their model is drawn lower than their actual position.</summary>
	[Fact]
	public void A_keeper_who_loses_during_a_dive_stands_on_the_ground_on_the_result_screen()
	{
		RegisterWithProgress(fans: 2000, levelsWon: 26);
		PVEManager.Instance.Play();
		game.Until(() => View == ViewID.GameView7 && Player.GetKeeper()!.haveOperateChance, "the task");
		game.Wait(0.5);
		Career.LevelFinish(win: false, force: false);
		game.Wait(0.4);
		// The level is already lost, but the result isn't on the screen yet. This high touch makes
		// the keeper jump in between.
		game.Touch(MatchUnderTest.OnScreen(new(3000, 0, 260)));
		var body = Player.GetMyPlayer()!.GetModel()!;
		var height = 0f;
		game.Until(() =>
		{
			if (View == ViewID.PveLevelResultView)
				return true;
			// Keeps the model's offset from the last frame before the result appears.
			height = body.LocalPosition.Y;
			return false;
		}, "the result");
		// The offset is negative during a jump. If it were near 0, the keeper would have landed in
		// time, and the next check would prove nothing.
		Assert.True(height < -0.1f, "The keeper wasn't in the air.");
		Assert.Equal(0, body.LocalPosition.Y);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void Winning_the_last_career_level_shows_the_cup()
	{
		var lastLevel = Career.MaxBaseNum();
		RegisterWithProgress(fans: 2000, levelsWon: lastLevel - 1);
		PVEManager.Instance.Play();
		SwitchTask(lastLevel, 5);
		game.Until(() => View == ViewID.GameView7, "the task");
		Career.CurrLevel!.SetCompleted(true);
		Career.LevelFinish(win: true, force: false);
		game.Tap("OKButton");
		game.Until(() => game.CanTap("ContinueButton"), "the cup", 5);
		game.SaveScreenshot("all-won", 2);
		game.Tap("ContinueButton");
		game.Until(() => View == ViewID.MainView && game.Shows("levelScrollView"), "the map with the cup", 10);
		Assert.True(game.Shows("Won"));
		game.SaveScreenshot("map-after", 1);

		// The second half starts from a profile in which all levels are won, so the cup must come
		// from stored progress and not from the win just played.
		game.SetProgress(fans: 2000, levelsWon: lastLevel, energy: 5);
		Game.Instance.CurrSelectGameType = GAME_TYPE.GAME_PVE;
		game.Restart();
		game.ToHub();
		game.Tap("MatchButton");
		game.Until(() => game.Shows("levelScrollView"), "the map with the cup", 5);
		Assert.True(game.Shows("Won"));
		game.SaveScreenshot("map-won", 1);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void Every_type_of_career_task_has_texts_and_icons_on_the_task_board()
	{
		RegisterWithProgress(fans: 2000);
		PVEManager.Instance.Play();
		game.Until(() => View == ViewID.GameView7, "the first task");
		var row = Career.GetCurrRow()!;
		foreach (var kind in PveKind.All)
		{
			Career.SetContent(row, "Mode", kind.ModeName);
			Career.SetContent(row, "Type", kind.TypeName);
			// Series need a time limit and a number of goals or saves under the key of their kind.
			// The other kinds get no parameters.
			Career.SetContent(row, "Param", kind.IsSeries ? $"time:20,{kind.RequiredCountKey}:3" : "");
			// ApplyChange returns null if the changed row could be read.
			Assert.Null(Career.ApplyChange());
			GW_PveBoard.Shown!.LevelStart();
			game.Frame();
			Assert.Equal(kind, Career.CurrLevelInfo!.Kind);
			Assert.Single(game.Find("IconBox")!.Children, static icon => icon.Active);
			// A remaining placeholder would mean that the text was shown without its number.
			// Below, TXT_ in a text would mean that its key has no translation.
			Assert.DoesNotContain("{0}", game.Find("LevelDescText")!.Get<Text>()!.Value);
			Assert.NotNull(GW_PveBoard.LoadTaskIcon(kind, done: true));
			Assert.DoesNotContain("TXT_", PveDefeat.GetReason(Career.CurrLevelInfo) + PveDefeat.GetAdvice(Career.CurrLevelInfo, Ball.GetBall()));
		}
		// The row belongs to the client's shared table, so the changes must not remain in it.
		Career.RevertChange();
		Nothing.In(game.Errors);
	}

	[Fact]
	public void A_career_level_won_with_the_last_energy_still_gives_its_chest()
	{
		RegisterWithProgress(fans: 2000, levelsWon: 1, energy: 1);
		PVEManager.Instance.Play();
		SwitchTask(2, 5);
		(Session.Player.Career.NextTask, Session.Player.Career.PaidTasks, Session.Player.Career.BegunAt) = (5, 4, 0);
		game.Until(() => View == ViewID.GameView7, "the task");
		Career.CurrLevel!.SetCompleted(true);
		Career.LevelFinish(win: true, force: false);
		game.Tap("OKButton");
		game.Until(() => ViewManager.Instance.IsWindowOpen(WindowID.Win_OpenChestShow), "the chest", 5);
		game.SaveScreenshot("chest", 2);
		game.ToHub();
		// Level 2 is won, so level 3 is both reached and selected, and it waits at its first task
		// although no energy was left to start it.
		Assert.Equal((3, 3, 1), (Career.PlayerBaseLevel, Career.SelectBaseLevel, Career.CurrLevel!.subNum));
		Nothing.In(game.Errors);
	}

	[Theory]
	[InlineData("the winning shot", "leave")]
	[InlineData("the winning shot", "disconnect")]
	[InlineData("the list", "disconnect")]
	[InlineData("the list", "restart")]
	[InlineData("the chest", "disconnect")]
	public void The_hub_shows_the_rewards_and_the_cup_if_the_end_of_the_career_was_interrupted(string moment, string interruption)
	{
		var lastLevel = Career.MaxBaseNum();
		RegisterWithProgress(fans: 2000, levelsWon: lastLevel - 1);
		PVEManager.Instance.Play();
		SwitchTask(lastLevel, 5);
		(Session.Player.Career.NextTask, Session.Player.Career.PaidTasks, Session.Player.Career.BegunAt) = (5, 4, 0);
		game.Until(() => View == ViewID.GameView7, "the task");
		Career.CurrLevel!.SetCompleted(true);
		Career.LevelFinish(win: true, force: false);
		game.Wait(0.3);
		if (moment != "the winning shot")
			game.Until(() => game.CanTap("OKButton"), "the rewards");
		// At this stage, the player has already confirmed the list of rewards, so the hub must go
		// on with the chest. In the other cases, the hub has to show the list again.
		if (moment == "the chest")
		{
			game.Tap("OKButton");
			game.Until(() => game.CanTap("OpenButton"), "the chest");
		}
		if (interruption == "leave")
			GW_PveBoard.Shown!.EndGame();
		else if (interruption == "disconnect")
			game.Network.Disconnect();
		else
			game.Restart();
		game.Wait(0.5);

		game.Until(() => View == ViewID.MainView, "the hub");
		if (moment != "the chest")
			game.Tap("OKButton");
		game.OpenChest();
		game.Until(() => game.CanTap("ContinueButton"), "the cup", 5);
		game.SaveScreenshot($"cup-{moment}-{interruption}", 2);
		game.Tap("ContinueButton");
		game.Wait(1);
		// After another restart, neither the list nor the chest may come back, since the player
		// has already received both.
		game.Restart();
		game.Until(() => View == ViewID.MainView, "the hub");
		game.Wait(1.5);
		Assert.False(game.Shows("OKButton") || game.Shows("OpenButton"));
	}

	[Fact]
	public void A_shot_counts_if_the_time_runs_out_during_the_swipe()
	{
		RegisterWithProgress(fans: 2000);
		Game.Instance.HookMsg += CorrectAim;
		PVEManager.Instance.Play();
		game.Until(() =>
		{
			Continue();
			return Career.Points == 1;
		}, "the first goal", 60);
		game.Until(static () => Player.GetShooter()!.haveOperateChance && Ball.GetBall()!.BallState == BallState.Ready, "the next ball", 10);
		// Draws the swipe frame by frame, from (597, 141) to (637, 441). The finger is down for
		// five frames and lifted in the sixth, and the time runs out in the fourth, in the middle
		// of the swipe.
		for (var i = 0; i < 6; i++)
		{
			if (i == 3)
				Game.Instance.AddGameTime(Career.RemainTime);
			Pointer.Push(new(new(597 + 8 * i, 141 + 60 * i), i < 5, game.Now));
			game.Frame();
		}
		game.Until(() => Career.LevelFinished, "the end", 4);
		// The second goal must count although it was scored after the end of the time, and it
		// completes the task.
		Assert.Equal((2, true), (Career.Points, Career.CurrLevel!.complete));
		Nothing.In(game.Errors);
	}

	static float TimeLimit => Career.CurrLevelInfo!.data.Get<float>("time");

	[Fact]
	public void The_trail_of_an_interrupted_swipe_disappears_before_the_next_task()
	{
		RegisterWithProgress(fans: 2000);
		PVEManager.Instance.Play();
		game.Until(() => View == ViewID.GameView7 && Player.GetShooter()!.haveOperateChance, "the task");
		game.Wait(0.5);
		// The finger is down in all five frames and never lifted, so the swipe is still unfinished
		// when the task ends.
		for (var i = 0; i < 5; i++)
		{
			Pointer.Push(new(new(597, 141 + 20 * i), true, game.Now));
			game.Frame();
		}
		// The trail must exist first, or its absence in the next task would prove nothing.
		Assert.True(CountSwipePoints() > 1);
		Career.CurrLevel!.SetCompleted(true);
		Career.LevelFinish(win: true, force: false);
		game.Until(() => View == ViewID.GameView7 && Career.CurrLevel!.subNum == 2, "the next task");
		Assert.Equal(0, CountSwipePoints());
		Nothing.In(game.Errors);

		static int CountSwipePoints() => Engine.World.All<VC_Shooting7>().Sum(static view => view.Node.GetBelow<SwipeTrail>()!.Points.Count);
	}

	/// <summary>Changes the data of a player who has won one level, then starts the next level.</summary>
	void StartLevelWith(Action change)
	{
		RegisterWithProgress(fans: 2000, levelsWon: 1);
		World.RunRequest("test", change);
		// The change was made on the server without a message, so the client has to load the
		// profile again before the level starts.
		game.Restart();
		game.ToHub();
		PVEManager.Instance.Play();
	}

	/// <summary>Loses the second task of the second level.</summary>
	void LoseTask()
	{
		SwitchTask(2, 2);
		game.Until(() => View == ViewID.GameView7, "the task");
		Career.LevelFinish(win: false, force: false);
	}

	/// <summary>Replaces the task that is being announced with another one.</summary>
	void SwitchTask(int level, int task)
	{
		// The task can only be replaced before it begins, so this waits for the announcement.
		// BeforeLevelPrepare then prepares the new task. The server isn't told, so tests that need
		// its rewards change its record themselves.
		game.Until(() => View == ViewID.PvePrepareView, "the announcement");
		CareerPitch.Enter(level, task);
		Career.BeforeLevelPrepare();
	}

	/// <summary>Takes the next step in career mode: closes texts, plays, or restarts after a defeat.</summary>
	void Continue()
	{
		// Taps the first of these buttons that can be tapped and leaves the rest to the next call.
		// A call does one step at most, so callers repeat it within game.Until.
		foreach (var button in new[] { "GuideButton", "OKButton", "SkipButton", "Button", "RestartButton", "RestartButton2" })
			if (game.CanTap(button))
			{
				game.Tap(button);
				return;
			}
		// Without a button to tap, it plays, but not during the first 20 frames of the match or
		// after the end of the task.
		if (View == ViewID.GameView7 && FrameManager.Instance.FrameId > 20 && !Career.LevelFinished)
			if (Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING)
				game.Swipe(0.2, new(597, 141), new(640, 455));
			else
				game.TryDive();
	}

	/// <summary>Corrects the direction of the player's shots, so that they hit the target of the task.</summary>
	static void CorrectAim(IMessage message)
	{
		if (message is not SyncShootingCmdMsg { BallParams: { } shot } || Game.Instance.GameMode != E_GAME_MODE.EGM_SHOOTING)
			return;
		// Tasks with an object to hit get 0.5 on each axis, the others a fixed point in the goal.
		var target = Career.CurrLevelInfo!.mode is PveMode.Target or PveMode.KnockDown ? new Vector3(0.5f) : new(0.93f, 0.8f, 0);
		var aimed = CareerPitch.ShotAt(CareerTaskTests.PointInTarget(target), 650);
		(shot.Speed, shot.RotSpeed, shot.ForwardAcc) = (aimed.Speed, aimed.RotSpeed, aimed.ForwardAcc);
		// The direction is a list, so the old numbers must be removed first. Otherwise, the new
		// ones would be added behind them.
		shot.Direction.Clear();
		shot.Direction.Add(aimed.Direction);
	}
}
