/*
 * Breaks the link once by cutting the network and once by restarting the server, at each stage of
 * a match listed in stages. The keys of that dictionary are the theory data, and the test looks up
 * the condition by key. After each break, ComeHome waits for the hub and compares the client's
 * player with the server's. A last match, played to its end, shows that the game still works.
 */
using Common;
using ZT4.Client;

namespace Tests;

/// <summary>Whatever breaks the link, and wherever: the player comes back to the hub by himself and finds what the server knows of him.</summary>
public class BrokenLinkTests
{
	static string View => ViewManager.Instance.CurrentViewID;

	/// <summary>
	/// Before there is a ball, GetBall()?.BallState is null, which equals no state, so the answer
	/// is false rather than an exception.
	/// </summary>
	static bool Plays(E_GAME_MODE mode, BallState ball) =>
		FrameManager.Instance.InBattle && Game.Instance.GameMode == mode && Game.Instance.GameType != GAME_TYPE.GAME_REPLAY && Ball.GetBall()?.BallState == ball;

	static readonly Dictionary<string, Func<GameUnderTest, bool>> stages = new()
	{
		["the search"] = _ => View == ViewID.MatchView,
		["the introduction"] = game => game.Shows("VS"),
		["the fly-over"] = _ => View == ViewID.CourtPreview,
		["my run-up"] = _ => Plays(E_GAME_MODE.EGM_SHOOTING, BallState.Ready),
		["my shot"] = _ => Plays(E_GAME_MODE.EGM_SHOOTING, BallState.Flying),
		["my dive"] = _ => Plays(E_GAME_MODE.EGM_GOALKEEPING, BallState.Flying),
		["a replay"] = _ => Game.Instance.GameType == GAME_TYPE.GAME_REPLAY,
		["a round's result"] = _ => View == ViewID.RoundResultView,
		["the match's result"] = _ => View == ViewID.ResultView,
		["the offer to play again"] = game => game.MatchIsOver(),
	};

	public static TheoryData<string> Stages => [.. stages.Keys];

	[Theory]
	[MemberData(nameof(Stages))]
	public void A_break_in_a_match_leads_home(string stage)
	{
		using var game = new GameUnderTest("broken-link");
		game.Register("Ana");

		game.Play(() => stages[stage](game), stage);
		game.Network.Cut();
		ComeHome(game);

		game.Play(() => stages[stage](game), stage);
		game.RestartServer(pause: 4);
		ComeHome(game);

		game.Play(game.MatchIsOver, "the end of a match");
		game.Tap("BackButton");
		game.ToHub();
		Assert.Empty(game.Faults);
	}

	static void ComeHome(GameUnderTest game)
	{
		// The client must notice the break first. Otherwise ToHub could begin while it still
		// counts as connected.
		game.Until(() => !Connection.Instance.IsConnected, "the notice", 5);
		game.ToHub();
		var mine = DataCenter.Instance.MyPlayerMsg!.BasicData;
		var known = game.Server.World.Players[mine.Id];
		Assert.Equal((known.Nickname, known.Coins, known.Diamonds, known.Energy, known.Fans), (mine.Nickname, mine.CoinCount, mine.Diamond, (int)mine.Energy, mine.Fans));
	}
}
