/*
 * Takes the connection away during matches, start-up, the tutorial, reconnects and server
 * maintenance, and checks what the player sees and keeps. Network.Disconnect ends the open
 * connection, Network.IsDown also stops new ones, and RestartServer replaces the running server
 * after a pause. Tests about stages of play take their conditions from a dictionary whose keys are
 * the theory data. Many tests end in CheckReturnToHub, which leads the client to the hub and
 * compares its player with the server's.
 */
using Engine;
using ZT4.Client;

namespace Tests;

/// <summary>
/// Interrupts the connection in many situations. Afterwards, the player must be able to return to the hub, which must show the same values
/// as the server.
/// </summary>
public class ConnectionLossTests
{
	static string View => ViewManager.Instance.CurrentViewID;

	/// <summary>
	/// Replays are excluded because they show the same modes and ball states as the round itself.
	/// Without a ball the comparison is with null and gives false.
	/// </summary>
	static bool IsInRound(E_GAME_MODE mode, BallState ball) =>
		FrameManager.Instance.InBattle && Game.Instance.GameMode == mode && !FrameManager.Instance.Replaying && Ball.GetBall()?.BallState == ball;

	static readonly Dictionary<string, Func<GameUnderTest, bool>> stages = new()
	{
		["the search"] = _ => View == ViewID.MatchView,
		["the introduction"] = game => game.Shows("VS"),
		["the fly-over"] = _ => View == ViewID.CourtPreview,
		["my run-up"] = _ => IsInRound(E_GAME_MODE.EGM_SHOOTING, BallState.Ready),
		["my shot"] = _ => IsInRound(E_GAME_MODE.EGM_SHOOTING, BallState.Flying),
		["my dive"] = _ => IsInRound(E_GAME_MODE.EGM_GOALKEEPING, BallState.Flying),
		["a replay"] = _ => Ball.GetBall() is { InterpolateInView: true },
		["a round's result"] = _ => View == ViewID.RoundResultView,
		["the match's result"] = _ => View == ViewID.ResultView,
		["the end of the match"] = game => game.MatchIsOver(),
	};

	public static TheoryData<string> Stages => [.. stages.Keys];

	[Theory]
	[MemberData(nameof(Stages))]
	public void Losing_the_connection_in_a_match_leads_back_to_the_hub(string stage)
	{
		using var game = new GameUnderTest("broken-link");
		game.Register("Ana");

		game.PlayUntil(() => stages[stage](game), stage);
		game.Network.Disconnect();
		CheckReturnToHub(game);
		// Checked for every stage, though it matters after "a replay", whose condition is this
		// very flag. If it stayed set, that stage would also seem reached at once in the next
		// match.
		Assert.False(Ball.GetBall()!.InterpolateInView, "the ball is still interpolated as in a replay");

		// The second break meets a client that has already recovered once, so leftovers of the
		// first recovery would show here.
		game.PlayUntil(() => stages[stage](game), stage);
		game.RestartServer(pause: 4);
		CheckReturnToHub(game);

		game.PlayUntil(game.MatchIsOver, "the end of a match");
		game.ToHub();
		Nothing.In(game.UnexpectedErrors);
	}

	[Fact]
	public void After_a_server_restart_the_player_reads_that_the_match_does_not_count()
	{
		using var game = new GameUnderTest("server-restart");
		game.Register("Ana");
		game.PlayUntil(() => stages["my shot"](game), "my shot");
		game.RestartServer(pause: 4);
		// Both must hold together: the message has to appear in the hub, not on the way there.
		game.Until(static () => View == ViewID.MainView && MessageBox.IsOpen, "the explanation", 20);
		game.SaveScreenshot("explanation");
		game.Tap("alertBtn");
		CheckReturnToHub(game);

		// The player only reads it once.
		game.Network.Disconnect();
		// Leaves enough time for the client to reconnect, so that a second message would have
		// appeared by now.
		game.Wait(20);
		Assert.False(MessageBox.IsOpen);
		Nothing.In(game.UnexpectedErrors);
	}

	static readonly Dictionary<string, Func<GameUnderTest, bool>> firstSteps = new()
	{
		["loading"] = _ => Connection.Instance.IsConnected,
		["the name window"] = game => game.CanTap("NameFiled"),
		["the hub"] = game => game.CanTap("MatchButton"),
	};

	public static TheoryData<string> FirstSteps => [.. firstSteps.Keys];

	[Theory]
	[MemberData(nameof(FirstSteps))]
	public void A_player_can_still_log_in_after_losing_the_connection_while_the_game_starts(string step)
	{
		using var game = new GameUnderTest("broken-start");
		// Only the hub needs an account beforehand. In the other cases the connection is lost
		// before there is one, and the player registers at the end.
		if (step == "the hub")
			game.Register("Ana");
		game.ContinueUntil(() => firstSteps[step](game), step);
		game.Network.Disconnect();
		game.Wait(0.5);
		// The same step must be reached again with a new connection before the server restarts as
		// well.
		game.ContinueUntil(() => firstSteps[step](game), step);
		game.RestartServer(pause: 4);
		if (step == "the hub")
			CheckReturnToHub(game);
		else
			game.Register("Ana");
		Assert.Equal("Ana", DataCenter.Instance.MyPlayerMsg!.BasicData.Nickname);
		Nothing.In(game.UnexpectedErrors);
	}

	[Fact]
	public void Losing_the_connection_while_registering_keeps_the_entered_player_name()
	{
		using var game = new GameUnderTest("broken-name");
		game.ContinueUntil(() => game.CanTap("NameFiled"), "the name window");
		game.Tap("NameFiled");
		game.Type("Ana");
		// Chosen before the connection is lost, so that the check of DataCenter.Instance.male
		// below covers this choice as well as the name.
		game.Tap("WomenBtn2");
		game.Network.Disconnect();
		// Gives the client time to notice the loss. Otherwise the next wait could be satisfied by
		// the name window that was already open.
		game.Wait(0.5);
		game.ContinueUntil(() => game.CanTap("NameFiled"), "the name window");
		Assert.Equal("Ana", game.Find("NameFiled")!.Get<Engine.InputField>()!.Value);
		game.Tap("EnsureButton");
		game.ToHub();
		Assert.Equal(("Ana", false), (DataCenter.Instance.MyPlayerMsg!.BasicData.Nickname, DataCenter.Instance.male));
	}

	[Fact]
	public void A_country_flag_selected_just_before_a_disconnect_is_saved()
	{
		using var game = new GameUnderTest("broken-flag");
		game.Register("Ana");
		ViewManager.Instance.OpenWindow(WindowID.Win_Nation);
		game.Wait(0.5);
		var flag = DataCenter.Instance.MyPlayerMsg!.BasicData.Nation;
		// Picks the first flag whose "BG" is inactive. The test needs a flag other than the
		// current one, or the comparison with the old value below would fail.
		game.Touch(GameUnderTest.CenterOf(game.FindClickables()
			.First(static n => n.Parent?.Name == "NationButtonItem(Clone)" && n.Parent.FindChildRecursive("BG") is { Active: false })));
		game.Network.Disconnect();
		game.Wait(0.5);
		game.ToHub();
		// The server must have the new flag, and the client must agree. Comparing only the two
		// sides would also pass if both had kept the old one.
		Assert.NotEqual(flag, game.ServerSession!.Player.Nation);
		Assert.Equal(game.ServerSession.Player.Nation, DataCenter.Instance.MyPlayerMsg.BasicData.Nation);
	}

	[Fact]
	public void The_player_can_try_to_reconnect_while_the_server_is_down()
	{
		using var game = new GameUnderTest("server-away");
		game.Register("Ana");
		game.PlayUntil(() => IsInRound(E_GAME_MODE.EGM_SHOOTING, BallState.Flying), "my shot");
		game.Network.Disconnect();
		// Without this, the client could reconnect at once and would have no reason to ask the
		// player.
		game.Network.IsDown = true;
		game.Until(() => game.CanTap("alertBtn"), "the question to the player");
		game.SaveScreenshot("question");
		game.Tap("alertBtn");
		game.Wait(3);
		game.SaveScreenshot("waiting");
		// The tap starts another round of attempts. As these fail too, the question must come back
		// instead of leaving the player waiting.
		game.Until(() => game.CanTap("alertBtn"), "the same question again");
		game.Network.IsDown = false;
		game.Tap("alertBtn");
		CheckReturnToHub(game);
	}

	[Fact]
	public void The_tip_stays_the_same_during_all_attempts_to_reconnect()
	{
		using var game = new GameUnderTest("patient-reader");
		game.Register("Ana");
		game.Network.Disconnect();
		game.Network.IsDown = true;
		// Collects the different texts seen during the wait. Assert.Single then fails if the tip
		// changes, and also if no tip was shown at all.
		var tips = new HashSet<string>();
		game.Until(() =>
		{
			if (game.Shows("TipText") && game.Find("TipText")!.Get<Text>()!.Value is { Length: > 0 } tip)
				tips.Add(tip);
			return game.CanTap("alertBtn");
		}, "the message about the server");
		Assert.Single(tips);
	}

	[Theory]
	[InlineData(false)]
	[InlineData(true)]
	public void Players_can_quit_the_game_while_the_server_is_unreachable(bool isInHub)
	{
		using var game = new GameUnderTest("no-server");
		if (isInHub)
			game.Register("Ana");
		game.Network.Disconnect();
		game.Network.IsDown = true;
		game.Wait(2);
		// While the game is still trying to reconnect, Escape asks whether to quit.
		if (isInHub)
			game.Press("Escape");
		game.Until(() => game.CanTap("quitBtn"), "the message about the server", 2);
		// The game must not quit by itself while the message is open, only when the button is
		// tapped.
		game.Wait(5);
		game.SaveScreenshot(isInHub ? "question" : "unreachable");
		Assert.False(GameProgram.WantsQuit);
		game.Tap("quitBtn");
		Assert.True(GameProgram.WantsQuit);
	}

	/// <summary>The server closes the connections of clients that send nothing for ten minutes.</summary>
	/// <param name="shooting">Whether the player pauses a shooting exercise, in which only the game's clock stops</param>
	[Theory]
	[InlineData(true)]
	[InlineData(false)]
	public void The_tutorial_can_be_skipped_after_a_long_pause(bool shooting)
	{
		using var game = new GameUnderTest("long-pause", hasTutorial: true);
		game.EnterName("Ana");
		game.FollowTutorial(() => shooting ? TutorialSteps.CanShoot : game.IsBallPaused(), "the exercise");
		game.Press("Escape");
		// With frames of one second, the hour takes about 3600 frames instead of 108000 at 30 per
		// second. The usual length is restored before the game is played on.
		game.FrameTime = 1;
		game.Wait(TimeSpan.FromHours(1).TotalSeconds);
		game.FrameTime = 1 / 30f;
		game.Tap("GiveUpButton");
		game.ToHub();
		Nothing.In(game.Errors);
	}

	/// <param name="shooting">Whether the player pauses a shooting exercise, in which only the game's clock stops</param>
	[Theory]
	[InlineData(true)]
	[InlineData(false)]
	public void The_game_reconnects_while_the_tutorial_is_paused(bool shooting)
	{
		using var game = new GameUnderTest("paused-reconnect", hasTutorial: true);
		game.EnterName("Ana");
		game.FollowTutorial(() => shooting ? TutorialSteps.CanShoot : game.IsBallPaused(), "the exercise");
		game.Press("Escape");
		game.Network.Disconnect();
		// Waits without tapping anything: the client must find its way from the paused tutorial to
		// the hub alone.
		game.Until(static () => View == ViewID.MainView && Connection.Instance.IsConnected, "the hub", 10);
	}

	[Theory]
	[InlineData(false)]
	[InlineData(true)]
	public void The_hub_shows_the_selected_game_mode_even_if_the_connection_was_lost_while_loading(bool isCareer)
	{
		using var game = new GameUnderTest("broken-loading");
		game.Register("Ana");
		game.SetProgress(fans: 9000, levelsWon: 9, energy: 5);
		game.UnlockEverything();
		// Stored before the restart, so the client reads the mode while it loads, which is when
		// the connection is lost.
		Archive.SetChosenMode(isCareer ? GAME_TYPE.GAME_PVE : GAME_TYPE.GAME_QUICK_START);
		game.Restart();
		game.ContinueUntil(() => Connection.Instance.IsConnected, "the connection");
		game.Network.Disconnect();
		CheckReturnToHub(game);
		Assert.Equal(isCareer ? "PVE_SB" : "Art08", Constants.ArtSceneName);
	}

	[Fact]
	public void A_client_does_not_reconnect_after_a_login_on_another_device()
	{
		using var game = new GameUnderTest("two-machines");
		game.Register("Ana");
		// Sends the message to the only player online, so no second client is needed. Single
		// throws if there isn't exactly one.
		game.Server.World.RunRequest("test", () => game.Server.World.Online.Values.Single().Send(new Zt4Proto.ReloginMsg()));
		game.Until(() => MessageBox.IsOpen, "the message about the login on another device", 5);
		game.SaveScreenshot("logged-out");
		game.Network.Disconnect();
		game.Until(() => game.CanTap("alertBtn"), "the question to the player", 10);
		game.SaveScreenshot("question");
		// The question alone must not lead to a reconnect. Only the player's tap below may do
		// that.
		game.Wait(15);
		Assert.False(Connection.Instance.IsConnected);
		game.Tap("alertBtn");
		CheckReturnToHub(game);
		Nothing.In(game.UnexpectedErrors);
	}

	/// <summary>The robot accepts the rematch while the client is logging in again.</summary>
	[Fact]
	public void The_player_can_play_a_rematch_that_starts_during_a_reconnect()
	{
		using var game = new GameUnderTest("rematch-broken");
		game.Register("Ana");
		ChatManager.Challenge(ChatType.World, "", 1, false, false);
		game.Until(() => game.CanTap("StartMatch"), "an opponent", 120);
		game.Wait(1);
		game.Tap("StartMatch");
		PlayOn();
		game.Tap("RematchButton");
		// Lets the request for the rematch reach the server before the connection is lost.
		game.Wait(0.3);
		game.Network.Disconnect();
		game.Until(() => FrameManager.Instance.InBattle, "the rematch");
		game.SaveScreenshot("rematch");
		Assert.False(ViewManager.Instance.IsWidgetShow(WidgetID.GW_ShowLoading));
		PlayOn();
		game.Tap("LeaveButton");
		game.Wait(1);
		game.Press("Escape");
		game.ToHub();
		Nothing.In(game.UnexpectedErrors);

		void PlayOn()
		{
			// The fixed seed makes the moves repeatable. hasActed is handed to ShootOrDive and
			// replaced by its result at each check, so it must live outside the lambda.
			var (random, hasActed) = (new Random(3), false);
			game.Until(() =>
			{
				hasActed = game.ShootOrDive(random, hasActed);
				return game.CanTap("RematchButton");
			}, "the end", 300);
		}
	}

	[Fact]
	public void A_friends_invitation_disappears_after_a_disconnect()
	{
		using var game = new GameUnderTest("call-lost");
		game.Register("Ana");
		game.Server.World.RunRequest("test",
			() => game.Server.World.Online.Values.Single().Send(new Zt4Proto.ChallengeMsg { Room = "Bob" }));
		game.Until(() => game.CanTap("JoinButton"), "the invitation", 5);
		game.Network.Disconnect();
		CheckReturnToHub(game);
		Assert.False(game.CanTap("JoinButton"));
	}

	[Fact]
	public void The_client_reconnects_if_an_open_connection_transfers_no_data()
	{
		using var game = new GameUnderTest("lost-lines");
		game.Register("Ana");
		// 40 * 30 frames are 40 seconds at 30 frames per second. Traffic is dropped before each
		// frame, so the connection stays open while nothing arrives, and the client can only
		// notice by the silence.
		for (var frame = 0; frame < 40 * 30; frame++)
		{
			game.Network.DropTraffic();
			game.Frame();
		}
		game.SaveScreenshot("waiting");
		game.Wait(35);
		CheckReturnToHub(game);
	}

	[Fact]
	public void Reconnecting_during_server_maintenance_shows_a_maintenance_notice()
	{
		using var game = new GameUnderTest("maintenance");
		game.Register("Ana");
		game.PlayUntil(() => IsInRound(E_GAME_MODE.EGM_SHOOTING, BallState.Ready), "my run-up");
		game.StartMaintenance("Back at noon");
		game.Network.Disconnect();
		game.Until(() => game.Find("Win_MaintainTip(Clone)")?.GetBelow<Engine.Text>()?.Value == "Back at noon", "the reason");
		game.SaveScreenshot("reason");
	}

	static void CheckReturnToHub(GameUnderTest game)
	{
		// Right after a loss, the client may still show the hub as if nothing had happened. The
		// pause lets it react before ToHub looks.
		game.Wait(0.5);
		game.ToHub();
		var clientData = DataCenter.Instance.MyPlayerMsg!.BasicData;
		// Looked up by the client's own id, so a client that came back as an unknown player fails
		// here with an exception.
		var serverPlayer = game.Server.World.Players[clientData.Id];
		Assert.Equal((serverPlayer.Nickname, serverPlayer.Coins, serverPlayer.Diamonds, serverPlayer.Energy, serverPlayer.Fans),
			(clientData.Nickname, clientData.CoinCount, clientData.Diamond, (int)clientData.Energy, clientData.Fans));
	}
}
