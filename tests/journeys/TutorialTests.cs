/*
 * Plays the tutorial and the practice match with swipes, taps and keys, and interrupts them at
 * chosen moments. Exercise tells where the tutorial is: 1, 3 and 4 are shots, 6 and 7 are saves,
 * and 0 means that it isn't running. A test typically lets FollowTutorial play up to a condition,
 * does something unusual there, and lets FollowTutorial finish. FollowTutorial checks the
 * condition before it acts, so the exercise at which it stops is still untouched. Many tests end
 * by checking that the pause, the clock's speed and the beginner mode were reset and that no
 * errors were logged.
 */
using System.Numerics;
using Engine;
using ZT4.Client;
using static Tests.TutorialSteps;

namespace Tests;

/// <summary>Tests the tutorial for new players. It must continue at the same exercise after every interruption.</summary>
public class TutorialTests
{
	/// <summary>
	/// Counts the places StartBack1 to StartBack7 whose first child is shown. The result is also 0
	/// when the board isn't open, so 0 alone doesn't prove that no exercise was completed.
	/// </summary>
	static int Stars => ViewManager.Instance.GetWidget(WidgetID.GW_GuidStart) is not { } board ? 0
		: Enumerable.Range(1, 7).Count(i => board.FindChildRecursive("StartBack" + i) is { Active: true } place && place.Children[0].Active);

	[Fact]
	public void The_tutorial_teaches_three_shots_and_two_saves()
	{
		using var game = new GameUnderTest("lesson", hasTutorial: true);
		game.EnterName("Ana");
		game.Until(() => game.CanTap("GuideButton"), "the coach's greeting");
		Assert.False(game.CanTap("MatchButton"));
		game.SaveScreenshot("greeting");

		game.FollowTutorial(() => CanShoot, "the first shot");
		game.SaveScreenshot("first-shot");
		// The offsets are relative to the ball, and default is the ball itself. This swipe goes so
		// far to the side that the shot misses.
		game.SwipeFromBall(default, new(600, 300));
		game.Until(() => !CanShoot, "the miss");
		game.ContinueUntil(() => CanShoot, "the same shot again");
		Assert.Equal((1, 0), (Exercise, Stars));

		game.FollowTutorial(() => Exercise == 3 && CanShoot, "the dipping shot");
		game.Wait(0.5);
		// A straight swipe was enough in exercise 1, but this exercise needs a path that dips. The
		// swipe must be ignored: the player can still shoot and the ball hasn't left its place.
		game.SwipeFromBall(default, new(180, 300));
		Assert.True(CanShoot && Ball.GetBall()!.BallState == BallState.Ready, "a wrong swipe was accepted as a shot");
		game.SaveScreenshot("second-shot");

		game.FollowTutorial(() => Exercise == 4 && CanShoot, "the curled shot");
		game.SaveScreenshot("third-shot");
		// The path goes out to -225 and comes back to -175, so it is curved, but to the wrong
		// side.
		game.SwipeFromBall(default, new(-150, 90), new(-225, 170), new(-220, 230), new(-175, 270));
		Assert.True(CanShoot, "a hook to the left was accepted as a curled shot");

		// FollowTutorial now copies the demonstrated curl, then stops before it swipes at the
		// paused ball. The three completed shots have brought three stars.
		game.FollowTutorial(game.IsBallPaused, "the ball to stop in the air");
		Assert.Equal(3, Stars);
		game.SaveScreenshot("first-save");
		// SwipeToMark starts 200 pixels to the left of the mark. With an offset of -120 the swipe
		// ends 120 pixels short of it, so it misses and the ball must keep waiting.
		game.SwipeToMark(new(-120, 0));
		game.Until(() => game.Find("TipText")?.Get<Text>()?.Value == TextManager.Instance[Texts.SwipeToMarkAgain],
			"the message that the swipe missed the mark", 3);
		Assert.True(game.IsBallPaused());

		// An impatient swipe must not make the keeper dive before the ball comes.
		game.FollowTutorial(() => Exercise == 7, "the last save");
		// Swipes again on every check until the coach pauses the match to explain the mistake.
		game.Until(() =>
		{
			game.Swipe(0.05, new(640, 300), new(900, 300));
			return IsPaused;
		}, "the message about the early dive");
		Assert.Equal(AnimationId.GkReady, Player.GetMyPlayer()!.GetAnimationCurrentClipId());

		// If the player swipes after the goal, the coach explains that this was too late.
		game.Tap("GuideButton");
		// Waits without FollowTutorial, because that would dive in exercise 7 and could prevent
		// the goal that this step needs.
		game.Until(() => Ball.GetBall()!.BallResult == BallResult.Goal, "the goal");
		game.Touch(new(300, 300));
		game.Until(() => game.CanTap("GuideButton"), "the message about the missed save");
		Assert.Contains(World.All<Text>(), static text => text.Node.ActiveInTree && text.Value == TextManager.Instance["TXT_Advice_Late"]);

		game.FollowTutorial(() => game.CanTap("MatchButton"), "the hub");
		// The last save ends in a dive, so the height of the head shows whether the character has
		// got up again.
		Assert.True(Player.GetMyPlayer()!.GetModel()!.FindChildRecursive("Bip01 Head")!.Position.Y > 1.3f,
			"the player's character is still lying on the ground");
		game.SaveScreenshot("hub");
		Assert.False(Game.Instance.IsBeginner);
		Assert.True(SkillManager.Instance.GetGrooves()[0] is { ShootSkillId: not 0, KeepSkillId: not 0 },
			"the skills from the tutorial aren't equipped for the first match");
		Nothing.In(game.Errors);
	}

	[Theory]
	[InlineData(3, 2)]
	[InlineData(4, 3)]
	public void After_several_wrong_swipes_any_swipe_completes_a_tutorial_exercise(int exercise, int stars)
	{
		using var game = new GameUnderTest("lesson-patience", hasTutorial: true);
		game.EnterName("Ana");
		game.FollowTutorial(() => Exercise == exercise && CanShoot, "the exercise for a special shot");
		// The same wrong swipe is made four times. The check before each one proves that the
		// player can still shoot after 0, 1, 2 and 3 wrong swipes, so it is the fourth that must
		// be accepted.
		for (var tries = 0; tries < 4; tries++)
		{
			game.Wait(0.5);
			Assert.True(CanShoot, $"the player can't shoot after {tries} wrong swipes");
			game.SwipeFromBall(default, new(180, 300));
		}
		// Exercise 1 has already brought a star, so exercise 3 brings the second and exercise 4
		// the third.
		game.Until(() => Stars == stars, "the star", 20);
	}

	[Fact]
	public void The_first_save_in_the_tutorial_is_possible_at_a_low_frame_rate()
	{
		using var game = new GameUnderTest("lesson-slow", hasTutorial: true);
		game.EnterName("Ana");
		game.FollowTutorial(() => Stars == 3 && game.CanTap("GuideButton"), "the first save");
		game.Tap("GuideButton");
		// Only the flight of the ball is slowed down, to about three frames per second. One frame
		// then covers many steps of the match, and the ball must still stop in time.
		game.FrameTime = 0.3f;
		game.Until(game.IsBallPaused, "the ball to stop in the air");
		// The step is the distance that the ball covers in one tick of the match, converted to the
		// scene's units. The drawn ball may be at most that far from its real position, or the
		// player would aim at the wrong place.
		var (ball, step) = (Ball.GetBall()!, Ball.GetBall()!.Speed.Length() * ZT4.Time.DeltaTimeMs / Constants.COORDINATE_SCALE);
		Assert.InRange(Vector3.Distance(ball.Node.InterpolatedPosition, ball.Node.Position), 0, step);
		// The swipe takes 0.2 s, which is less than one slow frame of 0.3 s, so the normal frame
		// rate is restored first.
		game.FrameTime = 1 / 30f;
		game.SwipeToMark(default);
		game.Until(() => Ball.GetBall()!.BallResult != BallResult.Unknow, "the end of the shot", 10);
		// The result describes the shot and not the save, so Fail is the good outcome for the
		// keeper.
		Assert.Equal(BallResult.Fail, Ball.GetBall()!.BallResult);
	}

	[Fact]
	public void A_tutorial_exercise_gets_easier_after_two_failed_attempts()
	{
		using var game = new GameUnderTest("lesson-help", hasTutorial: true);
		game.EnterName("Ana");
		for (var tries = 0; tries < 3; tries++)
		{
			game.ContinueUntil(() => Exercise == 1 && CanShoot, "the first shot");
			game.SwipeFromBall(default, new(600, 300));
			// Without this wait, the next pass could find the same shot still open and count one
			// miss twice.
			game.Until(() => !CanShoot, "the miss");
		}
		game.FollowTutorial(() => Exercise == 7, "the last save");
		// Normally the last save needs a well-timed dive. After the failed attempts the ball stops
		// in the air here, too, and FollowTutorial can then simply swipe to the mark.
		game.ContinueUntil(game.IsBallPaused, "the ball to stop in the air");
		game.FollowTutorial(() => game.CanTap("MatchButton"), "the hub");
		Nothing.In(game.Errors);
	}

	[Theory]
	[InlineData(false)]
	[InlineData(true)]
	public void The_tutorial_continues_with_the_same_exercise_after_an_interruption(bool restarts)
	{
		using var game = new GameUnderTest("lesson-break", hasTutorial: true);
		game.EnterName("Ana");
		game.FollowTutorial(game.IsBallPaused, "the ball to stop in the air");
		// A restart discards everything that the client holds in memory, while a disconnect leaves
		// it running. Both must lead back to exercise 6 with the three stars.
		if (restarts)
			game.Restart();
		else
			game.Network.Disconnect();
		game.Wait(0.5);
		game.ContinueUntil(() => Exercise == 6 && IsPaused, "the same save");
		Assert.Equal(3, Stars);
		game.FollowTutorial(() => game.CanTap("MatchButton"), "the hub");
		Nothing.In(game.UnexpectedErrors);
	}

	[Fact]
	public void An_unfinished_tutorial_can_be_continued_from_the_help_window()
	{
		using var game = new GameUnderTest("lesson-menu", hasTutorial: true);
		game.EnterName("Ana");
		game.FollowTutorial(() => Exercise == 3 && game.CanTap("GuideButton"), "the text before the second shot");
		game.Press("Escape");
		game.Until(() => game.CanTap("GoOnButton"), "the menu", 1);
		game.SaveScreenshot("lesson-menu");
		game.Tap("GoOnButton");
		// Closing the menu must bring back the coach's text and let the clock run at normal speed.
		Assert.True(game.CanTap("GuideButton") && Clock.Scale == 1);

		game.FollowTutorial(() => CanShoot, "the second shot");
		game.Press("Escape");
		game.Wait(2);
		// This is a correct dipping shot, rising to 340 and falling to 260, and another test shows
		// that exercise 3 accepts it. Only the open menu can be the reason why it is ignored here.
		game.SwipeFromBall(default, new(10, 200), new(40, 320), new(80, 340), new(120, 310), new(140, 260));
		Assert.True(CanShoot, "the player could shoot while the menu was open");
		game.Tap("GoOnButton");

		// The tutorial has already paused the match at this point.
		game.FollowTutorial(game.IsBallPaused, "the ball to stop in the air");
		game.Press("Escape");
		game.Until(() => game.CanTap("GiveUpButton"), "the menu", 1);
		game.Tap("GiveUpButton");
		game.ToHub();
		// Both the tutorial and the menu had paused the match, so leaving must end both pauses.
		Assert.Equal((false, false, 1f), (Game.Instance.IsBeginner, IsPaused, Clock.Scale));

		ViewManager.Instance.OpenWindow(Win_FAQ.Id);
		game.Tap("Guide");
		game.Until(() => IsRunning, "the tutorial");
		// The tutorial was given up in exercise 6, so it must continue there and not at the
		// beginning.
		Assert.Equal(6, Exercise);
		game.FollowTutorial(() => !IsRunning, "the end of the tutorial");
		Assert.Equal(7, Archive.GetGuideRound());
		Nothing.In(game.Errors);
	}

	[Fact]
	public void Repeating_the_tutorial_does_not_change_the_players_progress()
	{
		using var game = new GameUnderTest("lesson-replay");
		game.RegisterWith(static _ => { });
		ZT4.StadiumManager.Instance.SetSelectedStadiumId(3);
		game.Restart();
		game.ToHub();
		var reached = (Archive.GetGuidLevel(), Archive.GetGuideRound());
		// Covers three ways to leave: skipping before a shot, skipping while the match is paused,
		// and playing to the end.
		foreach (var (until, what) in new (Func<bool>, string)[]
		{
			(() => CanShoot, "the first shot"),
			(game.IsBallPaused, "the ball to stop in the air"),
			(() => !IsRunning, "the end")
		})
		{
			// The career is selected before each pass so that the checks below can tell whether
			// the tutorial restored the mode and its scene.
			Game.Instance.CurrSelectGameType = GAME_TYPE.GAME_PVE;
			ViewManager.Instance.OpenWindow(Win_FAQ.Id);
			game.Tap("Guide");
			game.Until(() => IsRunning, "the tutorial");
			Assert.True(Player.GetOppPlayer()!.GetModel()!.ActiveInTree, "the opponent is missing");
			// The server must know that the player is busy, and must accept invitations for them
			// again after the tutorial.
			game.Until(() => !game.Server.World.Matches.CanAcceptInvitation(DataCenter.Instance.MyId),
				"the state in which friends can't interrupt", 1);
			game.FollowTutorial(until, what);
			Assert.True(Crowd.Visible, "there is no crowd");
			if (IsRunning)
				game.Tap("SkipButton");
			game.ToHub();
			game.Until(() => game.Server.World.Matches.CanAcceptInvitation(DataCenter.Instance.MyId),
				"the state in which friends can invite the player", 1);
			Assert.Equal(reached, (Archive.GetGuidLevel(), Archive.GetGuideRound()));
			Assert.Equal((GAME_TYPE.GAME_PVE, (int)PVEServer.Instance.GetSceneByCurrLevel()),
				(Game.Instance.CurrSelectGameType, GameSceneManager.CurrentScene));
			// The stars are 0 because the board must be closed again.
			Assert.Equal((false, false, 1f, 0), (Game.Instance.IsBeginner, IsPaused, Clock.Scale, Stars));
		}
		// The loop leaves the career selected, but the last step needs an ordinary match.
		Game.Instance.CurrSelectGameType = GAME_TYPE.GAME_QUICK_START;
		game.PlayUntil(game.MatchIsOver, "the end of an ordinary match");
		Nothing.In(game.Errors);
	}

	/// <summary>Players who start on a friend's server have often completed the tutorial on their own server.</summary>
	[Theory]
	[InlineData(7, true)]
	[InlineData(6, false)]
	public void The_skip_button_appears_only_if_the_tutorial_was_completed_on_this_device(int lastExercise, bool canSkip)
	{
		using var game = new GameUnderTest("lesson-known", hasTutorial: true);
		// Writes the device's own record before the new account exists. 7 is the last exercise, so
		// it counts as completed, while 6 means that the player stopped before the end.
		Archive.SetGuideRound(lastExercise);
		game.EnterName("Ana");
		game.FollowTutorial(() => CanShoot, "the first shot");
		Assert.Equal(canSkip, game.CanTap("SkipButton"));
		if (!canSkip)
			return;

		game.SaveScreenshot("known-lesson", 0);
		game.Tap("SkipButton");
		game.ToHub();
		Assert.True(Archive.GetGuidLevel() >= GuidLevel.GetDiamond);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void The_player_can_already_swipe_and_click_while_the_tutorial_explains_how()
	{
		using var game = new GameUnderTest("eager", hasTutorial: true);
		game.EnterName("Ana");
		game.Until(() => game.CanTap("GuideButton"), "the coach's greeting");
		game.Tap("GuideButton");

		game.Until(() => Exercise == 1 && game.CanTap("GuideButton"), "the explanation of the first shot");
		// Swipes while the coach's text is still open. The shot must count, which the step to
		// exercise 3 proves.
		game.SwipeFromBall(default, new(180, 300));
		game.Until(() => Exercise == 3 && game.CanTap("GuideButton"), "the explanation of the second shot");
		game.SwipeFromBall(default, new(10, 200), new(40, 320), new(80, 340), new(120, 310), new(140, 260));
		game.Until(() => Exercise == 4 && game.CanTap("GuideButton"), "the skill");
		game.Touch(GameUnderTest.CenterOf(game.Find("SkillButton")!));
		game.Until(() => game.Find("TipText")?.Get<Text>()?.DisplayedText == TextManager.Instance[Texts.WhatCurlSkillDoes],
			"the explanation of the skill");
		// The touch on the skill button must not also close the explanation that it opened, so the
		// text must still be there a second later.
		game.Wait(1);
		Assert.True(game.CanTap("GuideButton"), "the click has also closed the second text");
		Nothing.In(game.Errors);
	}

	[Fact]
	public void Leaving_a_practice_match_restores_the_selected_stadium_and_mode()
	{
		using var game = new GameUnderTest("practised");
		game.RegisterWith(static _ => { });
		ZT4.StadiumManager.Instance.SetSelectedStadiumId(3);
		game.Restart();
		game.ToHub();
		// The player has selected the career. This choice must survive if they close the game during a practice match.
		Archive.SetChosenMode(GAME_TYPE.GAME_PVE);
		ViewManager.Instance.OpenWindow(Win_FAQ.Id);
		game.Tap("Practice");
		// FollowFinger is called only for its effect. The "&& false" discards its result, so that
		// only the first half can end the wait.
		game.Until(() => ViewManager.Instance.CurrentViewID == ViewID.GameView7 && game.CanTap("GuideButton") || game.FollowFinger() && false,
			"the first round");
		Assert.Equal(GAME_TYPE.GAME_PVE, Archive.GetChosenMode());
		Assert.Equal("mesh_glovenormal", Player.GetKeeper()!.GetModel()!.Child("Dummy_hand")!.Children[0].Name);
		Assert.Equal(5, game.Find("MyScore")!.FindChildRecursive("RoundsBg")!.Children.Count(static mark => mark.Active));
		game.Until(() =>
		{
			// Escape is pushed again only while the menu is missing, because a press may just
			// close the coach's text.
			if (ViewManager.Instance.TryGetWindow<Win_MatchMenu>() == null)
				Keys.Push("Escape");
			return game.CanTap("GiveUpButton");
		}, "the menu");
		game.Tap("GiveUpButton");
		game.ToHub();
		Assert.Equal((false, false, 1f), (Game.Instance.IsBeginner, IsPaused, Clock.Scale));
		Assert.Equal((3u, "Art03"), (ZT4.StadiumManager.Instance.SelectedStadiumId, Constants.ArtSceneName));
		game.PlayUntil(game.MatchIsOver, "the end of an ordinary match");
		Nothing.In(game.Errors);
	}

	[Fact]
	public void A_practice_match_does_not_change_the_players_progress()
	{
		using var game = new GameUnderTest("practice");
		game.Register("Ana");
		// Most values are read from the server's own player, so a change would be noticed even if
		// the client didn't show it.
		var serverPlayer = game.Server.World.Players[DataCenter.Instance.MyId];
		var previousBelongings = Belongings();
		ViewManager.Instance.OpenWindow(Win_FAQ.Id);
		game.SaveScreenshot("help");
		game.Tap("Practice");

		HashSet<string> guides = [];
		List<bool> shots = [];
		// The fixed seed gives the same sequence of random numbers in every run.
		var random = new Random(7);
		var hasActed = false;
		double resultSeconds = 0, previousTime = game.Now;
		game.Until(() =>
		{
			// Adds the time since the previous check whenever the result of a round is on the
			// screen.
			resultSeconds += ViewManager.Instance.CurrentViewID == ViewID.RoundResultView ? game.Now - previousTime : 0;
			previousTime = game.Now;
			// Copies the results only while there are one to three of them, so the list keeps the
			// first three rounds when later ones follow.
			if (Game.Instance.GetMyRoundResult() is { Count: > 0 and <= 3 } first)
				shots = [.. first];
			// Add returns false for a name that is already in the set, so each kind of guide gets
			// one screenshot. Active is checked first, so hidden guides aren't recorded as seen.
			foreach (var guide in ViewManager.Instance.CurrentVcs.OfType<ViewComponetGuideBase>()
				.Where(g => g.Active && guides.Add(g.GetType().Name)))
				game.SaveScreenshot(guide.GetType().Name, 1.5);
			// The coach's text comes first, then a pointing finger, then a demonstrated swipe. The
			// player acts at random only if nothing guides them and the match isn't paused, so
			// that a random shot can't spoil a lesson.
			if (game.CanTap("GuideButton"))
			{
				Assert.False(ViewManager.Instance.CurrentVcs.OfType<VC_KeepGuideRound3>().Any(static g => g.Active),
					"The explanation from the first save was shown again.");
				game.Tap("GuideButton");
			}
			else if (!game.FollowFinger() && !game.FollowDemonstration() && !game.Shows("SlideHint") && !IsPaused)
				hasActed = game.ShootOrDive(random, hasActed);
			return game.CanTap("ReturnButton");
		}, "the end of the match", 900);
		Assert.Equal([true, true, true], shots);
		// For three rounds, the results must be visible for more than 6 seconds in total.
		Assert.True(resultSeconds > 2 * shots.Count, $"the results of the rounds were only visible for {resultSeconds:F1} s");
		game.SaveScreenshot("end");
		game.Tap("ReturnButton");
		game.ToHub();
		game.SaveScreenshot("hub");

		// The guides that were seen must include all of these, but others may appear as well.
		Assert.Superset(new HashSet<string> { "VC_StadiumGuide", "VC_MainMenuGuide", "VC_MatchGuide", "VC_Shoot7Guide", "VC_Shoot7GuideRound2",
			"VC_Shoot7GuideRound3", "VC_KeepGuide", "VC_KeepGuideRound3" }, guides);
		Assert.Equal(previousBelongings, Belongings());
		Assert.False(Game.Instance.IsBeginner);
		game.PlayUntil(game.MatchIsOver, "the end of an ordinary match");
		Nothing.In(game.Errors);

		string Belongings() =>
			$"{serverPlayer.Coins} {serverPlayer.Fans} {serverPlayer.Energy} {serverPlayer.Matches} {serverPlayer.Level} "
			+ $"{ZT4.StadiumManager.Instance.SelectedStadiumId} {DataCenter.Instance.MyPlayerMsg!.BasicData.Fans} "
			+ string.Join(' ', serverPlayer.Tasks.Slots.Select(s => s.Progress));
	}

	[Fact]
	public void The_keyboard_works_while_a_practice_match_is_paused()
	{
		using var game = new GameUnderTest("practice-keys");
		game.Register("Ana");
		ViewManager.Instance.OpenWindow(Win_FAQ.Id);
		game.Tap("Practice");
		game.Until(() =>
		{
			// The pause is checked before anything is tapped, because the explanation must stay
			// open for the Enter key below.
			if (IsPaused)
				return true;
			if (game.CanTap("GuideButton"))
				game.Tap("GuideButton");
			else if (!game.FollowFinger())
				game.FollowDemonstration();
			return false;
		}, "the first save", 300);
		game.Until(() => game.CanTap("GuideButton"), "the explanation");
		game.Press("Enter");
		game.Until(() => !IsPaused, "the shot", 3);
		game.Until(() => game.IsBallPaused(), "the ball to stop in the air", 20);
		// The first press of Escape only closes the coach's text.
		game.Press("Escape");
		// The second press opens the menu. After it is closed, the ball must still wait in the
		// air, because that pause belongs to the lesson and not to the menu.
		game.Press("Escape");
		game.Tap("GoOnButton");
		Assert.True(game.IsBallPaused());
		game.Press("Escape");
		game.Tap("GiveUpButton");
		game.ToHub();
		Assert.Equal((false, false), (Game.Instance.IsBeginner, IsPaused));
		Nothing.In(game.Errors);
	}
}
