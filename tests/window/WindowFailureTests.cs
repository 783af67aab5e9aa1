/*
 * Starts the game and the server as separate processes on a virtual screen, then takes away
 * something they depend on: the display, a free port, the save file, the connection or the process
 * itself. Startup failures are judged by exit code and log. For the others, the test reads the
 * progress in the hub first, goes through the failure and expects the same values when it is back
 * in the hub. WindowNavigation closes the windows in between, and each Start replaces the Program
 * that later steps act on.
 */
using System.Net;
using System.Net.Sockets;
using Engine;

namespace Tests;

/// <summary>
/// Checks how the game reacts to problems outside the program. It must report them clearly, and the player must not lose any progress.
/// </summary>
[Collection(nameof(WindowFailureTests))]
public class WindowFailureTests
{
	[Theory]
	[InlineData("DISPLAY=", "", "No display found")]
	[InlineData("MESA_GL_VERSION_OVERRIDE=2.1", "", "OpenGL 3.3")]
	[InlineData("LANG=C", "-extension GLX", "OpenGL 3.3")]
	[InlineData("DISPLAY=", "", "--content-port 7003", "--server", "127.0.0.1:7001")]
	public void The_game_shows_the_reason_if_it_cannot_start(string environment, string screenOptions, string reason, params string[] arguments)
	{
		using var game = new WindowUnderTest("no-start", screenOptions.Split(' ', StringSplitOptions.RemoveEmptyEntries));
		var program = game.Run([environment], arguments);

		// WaitForEnd also waits for the threads that read the output, so the log is complete
		// before it is searched.
		Assert.True(program.WaitForEnd() == 1, program.Diagnostics);
		Assert.Contains(reason, Assert.Single(game.Errors));
	}

	/// <summary>If an option is misspelt, the game must not start with the player's normal save.</summary>
	[Theory]
	[InlineData(2, "\"--sandox\"", "--sandox")]
	[InlineData(2, "--width needs a number", "--sandbox", "--width", "wide")]
	[InlineData(2, "--width needs a number from 100", "--width", "-5")]
	[InlineData(2, "--link needs a value", "--sandbox", "--link")]
	[InlineData(2, "--data needs a value", "--data", "--sandbox")]
	[InlineData(0, "", "--help")]
	public void Invalid_command_line_options_and_the_help_option_list_all_valid_options(int exitCode, string message, params string[] arguments)
	{
		using var game = new WindowUnderTest("wrong-option");
		var program = game.Run([], arguments);

		Assert.True(program.WaitForEnd() == exitCode, program.Diagnostics);
		Assert.Contains(program.Log, line => line.Contains(message));
		Assert.Contains(program.Log, static line => line.Contains("[--sandbox]"));
	}

	[Fact]
	public void The_server_reports_that_its_port_is_already_in_use()
	{
		using var game = new WindowUnderTest("port-taken");
		using var other = new TcpListener(IPAddress.Loopback, 0);
		other.Start();
		var port = ((IPEndPoint)other.LocalEndpoint).Port;
		// RunServer already passes "--login-port 0" itself and appends these arguments after it,
		// so the test relies on the later value being used.
		var server = game.RunServer("--login-port", $"{port}");

		Assert.True(server.WaitForEnd() == 1, server.Diagnostics);
		Assert.Contains($"127.0.0.1:{port}", Assert.Single(server.Log));
	}

	[Fact]
	public void The_players_progress_survives_an_interrupted_match_or_a_damaged_save_file()
	{
		string[] small = ["--width", "960", "--height", "540"];
		using var game = new WindowUnderTest("window-breakages");
		game.Start(small);
		game.ToNameWindow();
		game.Click("EnsureButton");
		game.ToHub();
		var progress = game.ReadProgress();
		StartSecondCopy(game);

		foreach (var end in (Action[])[game.Close, () => game.Program.Kill()])
		{
			game.StartMatch();
			// Without this wait, the game could end during the search, and no match would be
			// interrupted.
			game.Until(() => game.Report.Round != null, "the first round");
			end();
			game.Start(small);
			game.ToHub();
			Assert.Equal(progress, game.ReadProgress());
		}
		// The errors come in the order in which the programs were started: first the copy that
		// asked for another server, then the one started while the game was frozen. The copy that
		// only brought the game to the front is absent, because its message doesn't start with
		// "error".
		Assert.Equal(["error: The game is already running. Close it first to play on 192.0.2.1:7001.", "error: The game is already running."],
			game.Errors);

		// The game has to end first, so that the next start finds the damaged file.
		game.Close();
		File.WriteAllText(Path.Combine(game.ServerData, "server.db"), "damaged");
		game.Start(small);
		game.WaitForWidget("confirmBtn");
		Assert.True(game.ShowsText($"from {File.GetLastWriteTime(Directory.GetFiles(Path.Combine(game.ServerData, "copies")).Max()!):dddd HH:mm}?"));
		game.SaveScreenshot("damaged-save");
		game.Click("confirmBtn");
		game.ToHub();
		Assert.Equal(progress, game.ReadProgress());
	}

	/// <summary>
	/// Starting the game again brings the running game to the front. If it doesn't respond, or the player wants to play on another server, an
	/// error window appears instead.
	/// </summary>
	static void StartSecondCopy(WindowUnderTest game)
	{
		// Read before any second copy runs, so that its error window can be told apart by its id
		// later.
		var first = game.Screen.Windows(Device.ProductName);
		game.Screen.RunCommands($"windowunmap --sync {first.Single()} windowmap --sync {first.Single()}");
		Assert.NotEqual($"{first.Single()}", game.Screen.RunCommands("getwindowfocus"));
		var second = game.Run([]);
		Assert.True(second.WaitForEnd() == 0, second.Diagnostics);
		Assert.Contains(second.Log, static line => line.StartsWith("The game is already running."));
		Assert.Equal($"{first.Single()}", game.Screen.RunCommands("getwindowfocus"));

		ExpectErrorWindow("--server", "192.0.2.1");
		// Freeze resumes the game even if a check inside fails.
		game.Program.Freeze(() => ExpectErrorWindow());

		void ExpectErrorWindow(params string[] arguments)
		{
			second = game.Run([], arguments);
			// The second copy ends only after its window is closed, so the window must exist
			// before it is looked up.
			while (game.Screen.Windows(Device.ProductName).Length < 2)
				Thread.Sleep(100);
			game.Screen.Close(game.Screen.Windows(Device.ProductName).Except(first).Single());
			Assert.True(second.WaitForEnd() == 1, second.Diagnostics);
		}
	}

	[Fact]
	public void The_game_keeps_trying_to_connect_if_the_server_is_unreachable()
	{
		using var game = new WindowUnderTest("window-server-away");
		var server = game.RunServer();
		if (server.ReadLine().Split(' ', StringSplitOptions.RemoveEmptyEntries) is not ["login", var login, "game", _, "content", var content, ..])
			throw new Xunit.Sdk.XunitException(server.Diagnostics);
		var invitation = server.ReadLine().Split("./play ")[1];
		server.Kill();

		game.Start([.. invitation.Split(' '), "--width", "960", "--height", "540"]);
		// ContinueUntil tests its condition before it clicks anything, so the message is seen
		// before its window is closed.
		game.ContinueUntil(() => game.ShowsText($"the server at 127.0.0.1:{content}"), "the message about the unreachable server");
		game.SaveScreenshot("no-server");
		server = game.RunServer("--login-port", login, "--content-port", content);
		game.ToNameWindow();
		game.Click("EnsureButton");
		game.ToHub();
		var progress = game.ReadProgress();
		// This copy asks for the server that the game already plays on, so it ends with 0 and
		// without an error window.
		Assert.Equal(0, game.Run([], invitation.Split(' ')).WaitForEnd());

		game.StartMatch();
		game.Until(() => game.Report.Round is { Frame: > 40 }, "the first round");
		server.Kill();
		game.Until(() => game.ShowsText("Reconnecting"), "the reconnect message");
		game.SaveScreenshot("link-lost");
		game.WaitForWidget("alertBtn");
		Assert.True(game.ShowsText("You lost connection during the match."));
		game.SaveScreenshot("try-again");
		// Reading the first line makes sure that the server is running before the player tries
		// again.
		game.RunServer("--login-port", login, "--content-port", content).ReadLine();
		game.Click("alertBtn");
		// Two windows in a row use alertBtn. Waiting for the new text keeps the second click from
		// hitting the first window.
		game.Until(() => game.ShowsText("The server was restarted"), "the message that the match doesn't count");
		game.Click("alertBtn");
		game.ToHub();
		game.SaveScreenshot("home");
		Assert.Equal(progress, game.ReadProgress());
	}
}
