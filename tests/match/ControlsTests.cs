/*
 * Feeds pointer and keyboard input into a simulated match and checks the commands sent, the
 * players' reactions and the match interface. Most tests start a match, wait for a turn as shooter
 * or keeper, act, and then read the sent messages or the visible nodes. Where the input itself
 * isn't the subject, they send commands or set results directly to reach a situation quickly. The
 * score board and fan tests call the code under test directly with chosen numbers. Nodes adds a
 * helper that builds the node tree which the score board needs.
 */
using System.Numerics;
using Engine;
using Zt4Proto;
using ZT4.Client;

namespace Tests.Match;

/// <summary>Tests the input during a match.</summary>
public class ControlsTests
{
	/// <summary>
	/// Y grows upwards here, unlike in the window tests, so adding to it makes an upward swipe.
	/// </summary>
	static readonly Vector2 middle = new(640, 250);

	[Fact]
	public void The_keeper_sees_both_posts_even_if_the_game_window_is_narrow()
	{
		using var duel = new MatchUnderTest();
		duel.Start();
		duel.WaitForTurn(shooting: false);
		Screen.SetSize(1024, 768);
		// The camera needs a frame to adapt to the new size. The usual size is restored before the
		// assertions, so a failure doesn't leave it changed.
		duel.Frame();
		var posts = (Left: MatchUnderTest.OnScreen(new(3000, 366, 240)).X, Right: MatchUnderTest.OnScreen(new(3000, -366, 240)).X);
		Screen.SetSize(1280, 720);
		Assert.InRange(posts.Left, 0, 1024);
		Assert.InRange(posts.Right, 0, 1024);
	}

	[Fact]
	public void Only_the_first_upward_swipe_in_a_round_shoots_the_ball()
	{
		using var duel = new MatchUnderTest();
		duel.Start();
		duel.WaitForTurn(shooting: true);

		// None of these four may shoot: a tap, a sideways swipe, a downward swipe, and an upward
		// one that starts away from the middle.
		duel.Swipe(middle, middle);
		duel.Swipe(middle, middle + new Vector2(300, 0));
		duel.Swipe(middle, middle - new Vector2(0, 200));
		var keeperPosition = new Vector2(150, 450);
		duel.Swipe(keeperPosition, keeperPosition + new Vector2(60, 200));
		Assert.Equal(0, duel.CountSent<SyncShootingCmdMsg>());

		duel.Swipe(middle, middle + new Vector2(60, 250));
		Assert.Equal(1, duel.CountSent<SyncShootingCmdMsg>());
		// This swipe would be a valid shot by itself, so the count stays at one only because the
		// round already has its shot.
		duel.Swipe(middle, middle + new Vector2(-60, 250));
		Assert.Equal(1, duel.CountSent<SyncShootingCmdMsg>());
		duel.Until(() => duel.Ball.BallState != BallState.Ready, "the ball to be kicked");
	}

	[Fact]
	public void A_swipe_that_consists_of_only_two_points_is_a_straight_shot()
	{
		using var duel = new MatchUnderTest();
		duel.Start();
		duel.WaitForTurn(shooting: true);
		Vector2 ball = MatchUnderTest.OnScreen(duel.Ball.GetPosition()), goal = MatchUnderTest.OnScreen(new(3000, 150, 100));
		// The finger moves 3 pixels and then jumps to the goal, which leaves no points between
		// from which a curve could be measured. The spin must therefore be exactly 0.
		Pointer.Push(new(ball, true, 0));
		Pointer.Push(new(ball + Vector2.UnitY * 3, true, 0.02));
		Pointer.Push(new(goal, true, 0.04));
		Pointer.Push(new(goal, false, 0.05));
		duel.Frame();
		duel.Frame();
		Assert.Equal(0, Assert.Single(duel.Sent.OfType<SyncShootingCmdMsg>()).BallParams.RotSpeed);
	}

	[Fact]
	public void If_the_shooter_runs_out_of_time_a_weak_shot_is_taken_automatically()
	{
		// Gives null when the clock isn't visible, which is also how the test sees that it has
		// disappeared.
		static string? ShownTime() => ClickTargets.Visible().FirstOrDefault(static n => n.Name == "BallClock")?.Get<Text>()?.DisplayedText;
		using var duel = new MatchUnderTest();
		duel.Start();
		// The second round shows that the countdown and the automatic shot start afresh. Single
		// also requires that Sent holds no shot from the round before.
		for (var round = 0; round < 2; round++)
		{
			duel.WaitForTurn(shooting: true);
			duel.Until(() => ShownTime() == "4", "the countdown beside the ball", Player.GetShooterConfig<float>("ShooterOperateAllTime"));
			duel.Until(() => duel.Ball.BallState != BallState.Ready, "the ball to be kicked", 9);
			Assert.Null(ShownTime());
			// A strength of -1 marks the automatic shot, so a swipe can't be mistaken for it.
			Assert.Equal(-1, Assert.Single(duel.Sent.OfType<SyncShootingCmdMsg>()).BallParams.Strength);
			duel.Until(() => GoalResultText.GameResult_Text != null, "the result text");
			// Even the weak shot may get past the robot, so the expected text depends on the
			// actual result.
			Assert.Equal(TextManager.Instance[duel.Ball.BallResult == BallResult.Goal ? "TXT_Word_Goal" : "TXT_Word_TooSlow"],
				GoalResultText.GameResult_Text!.GetBelow<Text>()!.Value);
			duel.Until(() => duel.Shows(ViewID.RoundResultView), "the end of the round");
		}
	}

	[Fact]
	public void Only_the_first_swipe_in_a_round_makes_the_keeper_dive()
	{
		using var duel = new MatchUnderTest();
		duel.Start();
		duel.WaitForTurn(shooting: false);
		duel.Until(() => duel.Ball.BallState != BallState.Ready, "the robot's shot");
		duel.Wait(0.3);

		duel.Swipe(middle, new(1000, 300), 0.1);
		duel.Swipe(middle, new(200, 300), 0.1);
		// The second swipe goes to the left, so a positive direction proves that the first one
		// counted and wasn't replaced.
		var dive = Assert.Single(duel.Sent.OfType<SyncGKeepingCmdMsg>());
		Assert.True(dive.KeepParams.Direction[1] > 0, $"not to the right: {dive.KeepParams.Direction}");
		// The last movement command must have no steps, otherwise the keeper would keep walking
		// during the dive.
		Assert.Equal(0u, duel.Sent.OfType<SyncMovingCmdMsg>().Last().StepCount);
	}

	[Fact]
	public void The_keyboard_can_no_longer_move_the_keeper_after_a_goal()
	{
		using var duel = new MatchUnderTest();
		duel.Start();
		duel.WaitForTurn(shooting: false);
		// D increases Y. This first half proves that the keys work at all; without it, the check
		// after the goal would pass even if the keyboard did nothing.
		var from = duel.Me.GetPosition().Y;
		Keys.Push("D");
		duel.Wait(0.5);
		Assert.True(duel.Me.GetPosition().Y > from + 1);

		// After conceding a goal, the keeper can't move any more.
		duel.Until(() => duel.Ball.BallResult == BallResult.Goal, "a goal", 60);
		duel.Wait(0.5);
		from = duel.Me.GetPosition().Y;
		Keys.Push("A");
		duel.Wait(0.5);
		Assert.Equal(from, duel.Me.GetPosition().Y, 0.1f);
	}

	/// <summary>
	/// Only balls on the positive side pass behind the shooter as the camera sees it, at low and at
	/// greater height.
	/// </summary>
	[Theory]
	[InlineData(280, 40, true)]
	[InlineData(120, 200, true)]
	[InlineData(-280, 40, false)]
	[InlineData(-280, 220, false)]
	public void The_shooter_is_transparent_only_while_they_hide_the_flying_ball(float side, float height, bool isTransparent)
	{
		using var duel = new MatchUnderTest();
		GameConfigurations.Instance.SetMyGlobalConfig("ArbitrarilyBall", false);
		duel.Start();
		duel.WaitForTurn(shooting: true);
		Pitch.Command(new SyncShootingCmdMsg { BallParams = Pitch.ShotAt(new(3000, side, height)) });
		duel.Until(() => duel.Ball.BallState == BallState.Flying, "the kick");
		Assert.Equal(1, duel.Me.Opacity);

		var minOpacity = 1f;
		// The condition is evaluated again and again while waiting, and so also records the lowest
		// opacity of the whole flight. Looking only at the end would miss it, as the shooter must
		// be opaque again by then.
		duel.Until(() =>
		{
			minOpacity = MathF.Min(minOpacity, duel.Me.Opacity);
			return duel.Ball.BallResult != BallResult.Unknow;
		}, "the result of the shot");

		Assert.Equal((isTransparent, 1f), (minOpacity < 0.5f, duel.Me.Opacity));
	}

	[Fact]
	public void Skipping_the_replay_of_a_goal_continues_the_match()
	{
		using var duel = new MatchUnderTest();
		duel.Start();
		var type = Game.Instance.GameType;
		// The robot may save a shot, so the test tries the corners in turn until one goes in.
		for (var side = 1; !duel.ShootIntoCorner(side); side = -side)
			duel.Until(() => duel.Shows(ViewID.RoundResultView), "the next attempt");
		duel.Ball.CollideTecArea = "col_trigger_Top";
		duel.Until(() => World.Find("ReplayStopButton") is { Active: true }, "the replay");
		var skipPosition = GameUnderTest.CenterOf(World.Find("ReplayStopButton")!);
		// A swipe without any distance acts as a click on the button.
		duel.Swipe(skipPosition, skipPosition, 0.02);
		duel.Until(() => duel.Shows(ViewID.RoundResultView), "the result of the round", 2);
		// Skipping must also undo what the replay changed: the game type and the slow motion.
		Assert.Equal((type, 1f), (Game.Instance.GameType, FrameManager.Instance.FrameSpeed));
		duel.Until(() => duel.Shows(ViewID.GameView7), "the next round");
	}

	/// <summary>
	/// The player wins the round if shooting and isGoal are equal: by scoring as shooter or by
	/// conceding nothing as keeper.
	/// </summary>
	[Theory]
	[InlineData(true, true, true)]
	[InlineData(true, false, false)]
	[InlineData(false, true, false)]
	[InlineData(false, false, true)]
	public void After_each_round_the_winner_celebrates_and_the_loser_looks_sad(bool shooting, bool isGoal, bool iWin)
	{
		using var duel = new MatchUnderTest();
		duel.Start();
		duel.WaitForTurn(shooting);
		// A goal belongs to whoever shoots, so it is stored for the player in one case and for the
		// opponent in the other. No ball has to be kicked for this.
		if (shooting)
			Game.Instance.SetMyCurRoundGoal(isGoal);
		else
			Game.Instance.SetOppCurRoundGoal(isGoal);

		ViewManager.Instance.SwitchView(ViewID.RoundResultView);

		var (winner, loser) = iWin ? (duel.Me, duel.Robot) : (duel.Robot, duel.Me);
		Assert.Contains("_win", winner.CurrentAniName);
		Assert.Contains("_lose", loser.CurrentAniName);
	}

	/// <summary>
	/// The player who is further ahead decides the page. With 5 rounds per page, the sixth kick of
	/// either player opens the page that starts at 6; with 3 per page, the seventh starts at 7.
	/// Zero rounds per page must give 1 instead of a division by zero.
	/// </summary>
	[Theory]
	[InlineData(5, 3, 2, 1)]
	[InlineData(5, 5, 5, 1)]
	[InlineData(5, 6, 5, 6)]
	[InlineData(5, 5, 6, 6)]
	[InlineData(3, 7, 6, 7)]
	[InlineData(5, 0, 0, 1)]
	[InlineData(0, 4, 4, 1)]
	public void The_score_board_shows_the_same_rounds_for_both_players(int rounds, int myRounds, int opponentRounds, int firstRound) =>
		Assert.Equal(firstRound, ScoreBoard.FirstRoundOfPage(rounds, myRounds, opponentRounds));

	[Fact]
	public void Clicking_outside_the_emoji_menu_closes_it()
	{
		using var duel = new MatchUnderTest();
		duel.Start();
		ViewManager.Instance.ShowWidget(WidgetID.GW_Emotion);
		var emojis = Canvas.Main!.Node.GetBelow<GW_Emotion>()!.Node;
		emojis.Get<Button>("EmotionBtn")!.Click();
		duel.Frame();
		// The menu has to be open first, or the last assertion would hold without the tap closing
		// anything.
		Assert.True(emojis.FindChildRecursive("Grid")!.Active);
		duel.Tap(duel.Me.Node.Position);
		Assert.False(emojis.FindChildRecursive("Grid")!.Active);
	}

	[Theory]
	[InlineData(true, EmojiType.Emoji1)]
	[InlineData(true, EmojiType.Emotext1)]
	[InlineData(false, EmojiType.Emoji1)]
	public void Emojis_of_both_players_leave_the_result_of_a_shot_visible(bool shooting, EmojiType emoji)
	{
		using var duel = new MatchUnderTest();
		duel.Start();
		duel.WaitForTurn(shooting);
		ViewManager.Instance.ShowWidget(WidgetID.GW_Emotion);
		// A height of 420 is far over the bar, so the shot misses whichever player takes it.
		Pitch.Command(new SyncShootingCmdMsg { BallParams = Pitch.ShotAt(new(3000, 0, 420)) });
		duel.Until(() => GoalResultText.GameResult_Text != null, "the result text");
		// The emoji with the player's own id appears as theirs, the one with id 0 as the
		// opponent's.
		foreach (var sender in new uint[] { DataCenter.Instance.MyId, 0 })
			Game.Instance.DispatchMsg(new EmojiMsg { Emoji = emoji, UserId = sender });
		duel.Wait(0.5);

		var resultText = GoalResultText.GameResult_Text!.GetBelow<Text>()!;
		// The text is centred on its node, so half the font size, converted from canvas to world
		// units, leads down to its lower edge. The top of each bubble must stay below that.
		var textBottom = resultText.Node.Position.Y - resultText.FontSize / 2 / Canvas.UnitsPerWorld;
		var bubbles = Canvas.Main!.Node.Children.Where(static n => n.Name == "EmotionObj(Clone)").ToArray();
		Assert.Equal(2, bubbles.Length);
		Assert.All(bubbles, bubble => Assert.True(bubble.Children.Single(static n => n.Active).Rect!.WorldCorners()[1].Y < textBottom,
			"an emoji covers the result"));
	}

	[Fact]
	public void The_score_board_scrolls_each_players_row_separately()
	{
		using var duel = new MatchUnderTest();
		var board = Node.Create("Board", Canvas.Main!.Node).Add<VC_ScoreBoard>();
		// The names and the nesting must match what the board looks up. Each player gets a row of
		// five rounds.
		foreach (var side in new[] { "My", "Opp" })
		{
			board.Node.AddChild<Image>(side + "Bg");
			board.Node.AddChild<Text>(side + "UserName");
			board.Node.AddChild<Text>(side + "CenterScore");
			var row = Node.Create("Rounds", Node.Create(side + "Score", board.Node));
			for (var i = 0; i < 5; i++)
				Node.Create($"{i}", row).AddChild<Image>("Mark").AddChild<Text>("Number");
		}
		board.OnOpen([]);
		Game.Instance.SetGameMode(E_GAME_MODE.EGM_SHOOTING);
		for (var kick = 1u; kick <= 6; kick++)
			board.ReciveMessage(new RoundFinishedMsg { RoundRet = new() { MyScore = kick, IsGoal = true } });
		Assert.Equal((6u, 6, "6"), (Game.Instance.MyScore, Game.Instance.GetMyRoundResult().Count, board.Node.Get<Text>("MyCenterScore")!.Value));
		// Six kicks don't fit into five places, so the player's row moves on and starts at 6. The
		// opponent hasn't kicked, so their row still starts at 1.
		Assert.Equal(("6", "1"), (First("MyScore"), First("OppScore")));

		// Finds the first text below the row, which is the number in its first place.
		string First(string side) => board.Node.FindChildRecursive(side)!.GetBelow<Text>()!.Value;
	}

	/// <summary>
	/// The rows include the limits: a win brings between 1 and 100 fans, and a defeat costs between
	/// 1 and 100, however far apart the two players are.
	/// </summary>
	[Theory]
	[InlineData(true, 100, 200, 65)]
	[InlineData(true, 10000, 0, 1)]
	[InlineData(true, 0, 10000, 100)]
	[InlineData(false, 100, 200, -8)]
	[InlineData(false, 0, 10000, -1)]
	[InlineData(false, 1000000, 0, -100)]
	public void The_number_of_fans_won_or_lost_depends_on_the_fans_of_both_players(bool won, int myFans, int opponentFans, int change)
	{
		using var duel = new MatchUnderTest();
		// The stadium is set before the calculation, so that all rows are calculated for the same
		// one.
		DataCenter.Instance.SetMatchStadium(1);
		Assert.Equal(change, VC_Result.CalFansByMatchResult(won ? 1 : 0, myFans, opponentFans));
	}
}

static class Nodes
{
	/// <summary>Creates a child node with a single component.</summary>
	public static Node AddChild<T>(this Node parent, string name) where T : Component, new()
	{
		var child = Node.Create(name, parent);
		child.Add<T>();
		// Returns the node and not the component, so calls can be chained to nest nodes, as with
		// the number inside each mark.
		return child;
	}
}
