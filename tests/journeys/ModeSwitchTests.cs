using Engine;
using ZT4.Client;

namespace Tests;

/// <summary>
/// Checks that playing one game mode doesn't affect another one. The player must see the same scene as in a game that has just started.
/// Each run only tests some combinations. To choose others, set SEED to a number from 1 to 13: SEED=2 ./test --filter ModeSwitchTests
/// </summary>
public class ModeSwitchTests
{
	/// <summary>The number of runs that together test all combinations of game modes.</summary>
	const int Runs = 13;

	static string View => ViewManager.Instance.CurrentViewID;

	static readonly Dictionary<string, Action<GameUnderTest>> earlierActivities = new()
	{
		["a match"] = static game => game.PlayUntil(game.MatchIsOver, "the end of a match"),
		["a match given up as the keeper"] = static game => GiveUp(game, E_GAME_MODE.EGM_GOALKEEPING),
		["a match given up as the shooter"] = static game => GiveUp(game, E_GAME_MODE.EGM_SHOOTING),
		["a disconnect as the keeper"] = static game =>
		{
			UseSkills(game, E_GAME_MODE.EGM_GOALKEEPING);
			Disconnect(game);
		},
		["a disconnect at the result of a round"] = static game => DisconnectAt(game, static _ => View == ViewID.RoundResultView),
		// Some matches end without a replay.
		["a disconnect during a replay"] = static game => DisconnectAt(game, static game => FrameManager.Instance.Replaying || game.MatchIsOver()),
		["a disconnect when an opponent is found"] = static game => DisconnectAt(game, static game => game.Shows("VS")),
		["a cancelled search"] = static game =>
		{
			game.Tap("MatchButton");
			game.Tap("ChallengeBackButton");
		},
		["the tutorial"] = static game =>
		{
			StartTutorial(game);
			GuideSever.Instance.SKipFun();
		},
		["a career level given up"] = static game =>
		{
			PlayLevel(game);
			game.Press("Escape");
			game.Tap("GiveUpButton");
		},
		["a disconnect in a career level"] = static game =>
		{
			PlayLevel(game);
			Disconnect(game);
		},
		["a disconnect in the wardrobe"] = static game =>
		{
			EnterWardrobe(game);
			Disconnect(game);
		},
		["the store"] = static game =>
		{
			ViewManager.Instance.SwitchView(ViewID.StoreView);
			game.Wait(3);
		},
	};

	static readonly Dictionary<string, Action<GameUnderTest>> modes = new()
	{
		["a round as the keeper"] = static game => ToRound(game, E_GAME_MODE.EGM_GOALKEEPING),
		["a round as the shooter"] = static game => ToRound(game, E_GAME_MODE.EGM_SHOOTING),
		["a career level"] = PlayLevel,
		["the tutorial"] = StartTutorial,
	};

	/// <summary>Starts a match and stops at the beginning of a round, before the robot has used a skill.</summary>
	static void ToRound(GameUnderTest game, E_GAME_MODE role) =>
		game.PlayUntil(() => FrameManager.Instance is { InBattle: true, Replaying: false, FrameId: > 0 and < 10 }
			&& Game.Instance.GameMode == role
			&& View == ViewID.GameView7, $"{role}", toWin: false);

	static void UseSkills(GameUnderTest game, E_GAME_MODE role)
	{
		ToRound(game, role);
		for (var slot = 0; slot < 3; slot++)
			SkillManager.Instance.SendUseSkillMsg(slot);
		game.Wait(1);
	}

	static void GiveUp(GameUnderTest game, E_GAME_MODE role)
	{
		UseSkills(game, role);
		game.Press("Escape");
		game.Tap("GiveUpButton");
	}

	static void DisconnectAt(GameUnderTest game, Func<GameUnderTest, bool> stage)
	{
		game.PlayUntil(() => stage(game), "the moment of the disconnect");
		game.Wait(0.5);
		Disconnect(game);
	}

	static void Disconnect(GameUnderTest game)
	{
		game.Network.Disconnect();
		game.Wait(1);
	}

	static void StartTutorial(GameUnderTest game)
	{
		Win_FAQ.NewPlayeGuid();
		game.Until(() => View == ViewID.GameView7, "the tutorial");
		game.Wait(3);
	}

	static void PlayLevel(GameUnderTest game)
	{
		PVEManager.Instance.Play();
		game.Until(() => View == ViewID.GameView7, "the level");
		game.Wait(1.5);
	}

	static void EnterWardrobe(GameUnderTest game)
	{
		ViewManager.Instance.SwitchView(ViewID.PlayerShowView);
		game.Wait(3);
	}

	static GameUnderTest Start()
	{
		GameUnderTest game = new("modes");
		game.Register("Ana");
		game.SetProgress(fans: 9000, levelsWon: 9, energy: 5);
		game.UnlockEverything();
		game.SkipTutorial();
		ToHub(game);
		return game;
	}

	static void ToHub(GameUnderTest game)
	{
		game.ToHub();
		game.Wait(2);
		ViewManager.Instance.CloseAllWindow();
		game.Wait(1);
	}

	/// <summary>The expected scenes of the hub and of each game mode, recorded in a game that has just started.</summary>
	static readonly Dictionary<string, (SceneSnapshot Hub, SceneSnapshot Mode)> expectedScenes = [];

	static (SceneSnapshot Hub, SceneSnapshot Mode) Enter(GameUnderTest game, string mode)
	{
		SceneSnapshot hub = new(withTuning: false);
		modes[mode](game);
		return (hub, new(withTuning: true));
	}

	public static TheoryData<string, string> Combinations
	{
		get
		{
			TheoryData<string, string> selected = [];
			var all = earlierActivities.Keys.SelectMany(static _ => modes.Keys, static (first, then) => (first, then));
			foreach (var (i, (first, then)) in all.Index())
				if (i % Runs == RandomSeed.Seed % Runs)
					selected.Add(first, then);
			return selected;
		}
	}

	[Theory]
	[MemberData(nameof(Combinations))]
	public void Each_game_mode_starts_in_the_same_state_no_matter_what_was_played_before(string first, string then)
	{
		if (!expectedScenes.TryGetValue(then, out var expected))
			using (var game = Start())
				expectedScenes[then] = expected = Enter(game, then);

		using var played = Start();
		earlierActivities[first](played);
		ToHub(played);
		var (hub, mode) = Enter(played, then);
		Nothing.In([.. hub.DifferencesFrom(expected.Hub).Select(static d => $"in the hub {d}"), .. mode.DifferencesFrom(expected.Mode)]);
	}
}
