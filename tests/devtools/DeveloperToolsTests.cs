/*
 * Operates the developer tools with the keys and taps of a user and checks their effect on a
 * match. F1 opens and closes the tools. They must stay closed unless both the client and the
 * server run in debug mode.
 */
using ZT4.Client;

namespace Tests;

public class DeveloperToolsTests
{
	[Fact]
	public void Developers_can_speed_up_a_match_and_force_a_win()
	{
		using GameUnderTest game = new("developer-tools-match", debug: true);
		game.Register("Mara");
		game.Press("F1");
		game.Tap("Match");
		game.Tap("AddSpeed");
		game.Tap("AddSpeed");
		game.Choose("GameModeDropdown", "Always win");
		game.SaveScreenshot("board");
		game.Press("F1");
		Assert.False(game.Shows("AddSpeed"));
		game.Press("F1");
		game.Tap("Match");

		// The simulated player does not try to win here, so the victory checked below must come
		// from "Always win".
		game.PlayUntil(game.MatchIsOver, "the end of the match", toWin: false);

		Assert.True(Game.Instance.WinGame);
		Assert.Equal(4, FrameManager.Instance.FrameSpeed);
		// Single also requires that this run created exactly one log folder.
		var recordings = Directory.GetFiles(Directory.GetDirectories(SimpleLog.Instance.LogRootDir).Single(), "*rep*.bin");
		Assert.True(recordings.Length >= 4, $"{recordings.Length} rounds");
		Assert.All(recordings, static file => Assert.NotEqual(0, new FileInfo(file).Length));
		Nothing.In(game.UnexpectedErrors);
	}

	[Theory]
	[InlineData(false)]
	[InlineData(true)]
	public void The_developer_tools_require_debug_mode_on_both_client_and_server(bool debugClient)
	{
		using GameUnderTest game = new("developer-tools-closed", debug: debugClient, debugServer: false);
		game.Register("Ana");

		game.Press("F1");

		Assert.False(game.Shows("GW_DeveloperTools(Clone)"));
		// A debug client gets an alert when the server refuses, while a normal client shows no
		// reaction at all.
		Assert.Equal(debugClient, game.Shows("AlertBox"));
	}
}
