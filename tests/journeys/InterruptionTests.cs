/*
 * Crosses three tables of actions (17 places, 4 connection states, 4 inputs) into 272 combinations
 * and plays every 31st of them in one running game. For each, the test refills the energy, lets
 * the place action lead from the hub to its moment, and hands the input to the connection action,
 * which calls it at the chosen point. ToHub then brings the game back, because the next
 * combination starts from the hub.
 */
using Engine;
using ZT4.Client;

namespace Tests;

/// <summary>
/// Presses keys, clicks and switches to another window in many situations, with and without a connection to the server. The game must never
/// close, and the player must always be able to return to the hub.
/// Each run only tests some combinations. To choose others, set SEED to a number from 1 to 31: SEED=2 ./test --filter InterruptionTests
/// </summary>
public class InterruptionTests
{
	/// <summary>The number of runs that together test all combinations.</summary>
	const int Runs = 31;

	/// <summary>The buttons that lead towards the hub if a match, a menu or a message is open.</summary>
	static readonly string[] exits = ["alertBtn", "GiveUpButton", "GoOnButton", "confirmBtn", "ChallengeBackButton"];

	static string View => ViewManager.Instance.CurrentViewID;

	/// <summary>
	/// Each action starts in the hub and returns once the game has reached the place, so the entry
	/// for the hub has nothing to do.
	/// </summary>
	static readonly Dictionary<string, Action<GameUnderTest>> places = new()
	{
		["loading"] = static game =>
		{
			// Restart replaces game.Network, so the connection actions must read that property
			// afresh instead of keeping a reference.
			game.Restart();
			game.Wait(0.3);
		},
		["the login"] = static game =>
		{
			game.Restart();
			game.ContinueUntil(static () => Connection.Instance.IsConnected, "the connection");
		},
		["the hub"] = static _ => { },
		["a window"] = static game => ViewManager.Instance.OpenWindow(WindowID.Win_Settings),
		["a video"] = static game => Win_Video.Open(static () => { }, static () => { }),
		["the search"] = PlayUntil(static _ => View == ViewID.MatchView),
		["the introduction"] = PlayUntil(static game => game.Shows("VS")),
		["my shot"] = PlayUntil(static _ => IsInRound(E_GAME_MODE.EGM_SHOOTING)),
		["my dive"] = PlayUntil(static _ => IsInRound(E_GAME_MODE.EGM_GOALKEEPING)),
		// Some matches end without a replay.
		["a replay"] = PlayUntil(static game => FrameManager.Instance.Replaying || game.MatchIsOver()),
		["a round's result"] = PlayUntil(static _ => View == ViewID.RoundResultView),
		["the match's result"] = PlayUntil(static game => game.MatchIsOver()),
		["a career task"] = static game => PlayCareer(game, ViewID.GameView7),
		["a career result"] = static game => PlayCareer(game, ViewID.PveLevelResultView),
		["a shooting exercise"] = static game => PlayTutorialUntil(game, static () => TutorialSteps.CanShoot),
		["a keeping exercise"] = static game => PlayTutorialUntil(game, game.IsBallPaused),
		["a practice match"] = static game =>
		{
			ViewManager.Instance.OpenWindow(Win_FAQ.Id);
			game.Tap("Practice");
			game.ContinueUntil(static () => View == ViewID.GameView7, "the first round");
		},
	};

	static readonly Dictionary<string, Action<GameUnderTest>> inputs = new()
	{
		["Escape"] = static game => Press(game, "Escape", "Escape", "Escape"),
		["Enter"] = static game => Press(game, "Enter", "Escape", "Enter", "Space"),
		["clicks"] = static game =>
		{
			for (var i = 0; i < 3; i++)
				game.Touch(new(Screen.Width / 2f, Screen.Height / 2f));
		},
		["another window"] = static game =>
		{
			World.Focus(false);
			game.Wait(2);
			World.Focus(true);
		},
	};

	/// <summary>
	/// The input comes as a callback because it has to happen between the disruption and the
	/// recovery. An action that sets IsDown must clear it before returning, or ToHub would have to
	/// work without a network.
	/// </summary>
	static readonly Dictionary<string, Action<GameUnderTest, Action>> connections = new()
	{
		["connected"] = static (_, act) => act(),
		["reconnecting"] = static (game, act) =>
		{
			game.Network.Disconnect();
			game.Network.IsDown = true;
			game.Wait(0.3);
			act();
			game.Wait(1);
			game.Network.IsDown = false;
		},
		["unreachable"] = static (game, act) =>
		{
			game.Network.Disconnect();
			game.Network.IsDown = true;
			game.Until(() => game.CanTap("quitBtn"), "the message about the server");
			act();
			game.Network.IsDown = false;
		},
		["logged out"] = static (game, act) =>
		{
			// Without a session, which is possible while the game is still loading, nothing is
			// sent and only the later disconnect takes effect.
			game.ServerSession?.Send(new Zt4Proto.ReloginMsg());
			game.Wait(0.3);
			act();
			game.Network.Disconnect();
			game.Wait(2);
		},
	};

	static Action<GameUnderTest> PlayUntil(Func<GameUnderTest, bool> condition) =>
		game => game.PlayUntil(() => condition(game), "the moment of the interruption");

	static bool IsInRound(E_GAME_MODE role) => FrameManager.Instance is { InBattle: true, Replaying: false } && Game.Instance.GameMode == role;

	static void PlayCareer(GameUnderTest game, string view)
	{
		PVEManager.Instance.Play();
		// hasActed lives outside the lambda because each call of ShootOrDive needs the previous
		// result. The fixed seed repeats the same random numbers in each run.
		var (random, hasActed) = (new Random(3), false);
		game.Until(() =>
		{
			hasActed = game.ShootOrDive(random, hasActed);
			return View == view;
		}, view, 200);
	}

	static void PlayTutorialUntil(GameUnderTest game, Func<bool> condition)
	{
		Win_FAQ.NewPlayeGuid();
		game.FollowTutorial(condition, "the exercise");
	}

	static void Press(GameUnderTest game, params ReadOnlySpan<string> keys)
	{
		foreach (var key in keys)
		{
			game.Press(key);
			game.Wait(0.3);
		}
	}

	static void ToHub(GameUnderTest game)
	{
		// The condition itself does the work: each call takes one step and returns false, so that
		// Until looks again after another frame. A tappable exit takes precedence over Escape.
		game.Until(() =>
		{
			if (game.CanTap("MatchButton"))
				return true;
			if (exits.FirstOrDefault(game.CanTap) is { } button)
				game.Tap(button);
			else if (View == ViewID.GameView7)
				game.Press("Escape");
			else
				game.TapContinueButton();
			return false;
		}, "the hub", 100);
		game.ToHub();
	}

	[Fact]
	public void No_interruption_closes_the_game_or_keeps_the_player_from_returning_to_the_hub()
	{
		using var game = new GameUnderTest("interruptions");
		game.Register("Ana");
		game.SetProgress(fans: 9000, levelsWon: 9, energy: 5);
		game.UnlockEverything();
		game.SkipTutorial();
		ToHub(game);
		var combinations = places.Keys.SelectMany(static _ => connections.Keys, static (place, connection) => (place, connection))
			.SelectMany(static _ => inputs.Keys, static (at, input) => (at.place, at.connection, input));
		foreach (var (i, (place, connection, input)) in combinations.Index())
		{
			// The input varies fastest, then the connection, then the place. With seed 2, the run
			// takes the indexes 2, 33, 64 and so on; 33 is 2 * 16 + 1, which means the third
			// place, the first connection and the second input. As 31 and 16 share no factor, the
			// connection and the input change along with the place.
			if (i % Runs != RandomSeed.Seed % Runs)
				continue;
			var situation = $"{input} in {place}, {connection}";
			// Earlier combinations can use up energy, so it is set again on the server and sent to
			// the client. The wait afterwards gives these messages time to arrive.
			game.OnServer(static (world, session) =>
			{
				(session.Player.Energy, session.Player.Career.Energy) = (15, 5);
				world.Profiles.Push(session, PLAYER_DATA.PpEnergy);
				session.Send(world.Careers.Record(session.Player));
			});
			game.Wait(0.5);
			places[place](game);
			connections[connection](game, () => inputs[input](game));
			Assert.False(GameProgram.WantsQuit, situation);
			ToHub(game);
			// Checked a second time because the taps and keys on the way back could also ask the
			// game to quit.
			Assert.False(GameProgram.WantsQuit, situation);
		}
		Nothing.In(game.UnexpectedErrors.Where(static fault => !fault.Contains("[Download]") && !fault.Contains("[VCLoad]")));
	}
}
