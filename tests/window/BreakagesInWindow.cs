/*
 * Runs the game and its server as real processes and checks what the player sees when something
 * around them fails. The short tests start one program, wait for its exit code and then search its
 * log. The long ones click through to the hub, note what the player owns, cause the trouble,
 * return to the hub and compare. Each test creates its own WindowUnderTest and disposes of it at
 * the end, so the tests share no screen or data folder.
 */
using System.Net;
using System.Net.Sockets;
using Engine;

namespace Tests;

/// <summary>What can go wrong around the real program: it says so in one clear line, and the player keeps what he had.</summary>
[Collection(nameof(BreakagesInWindow))]
public class BreakagesInWindow
{
	[Theory]
	[InlineData("DISPLAY=", "", "No display found")]
	[InlineData("MESA_GL_VERSION_OVERRIDE=2.1", "", "OpenGL 3.3")]
	[InlineData("LANG=C", "-extension GLX", "OpenGL 3.3")]
	[InlineData("DISPLAY=", "", "--content-port 7003", "--server", "127.0.0.1:7001")]
	public void A_game_that_cannot_begin_says_why(string environment, string screen, string reason, params string[] arguments)
	{
		// The options are split at spaces, so "-extension GLX" reaches the X server as two
		// arguments.
		using var game = new WindowUnderTest("no-start", screen.Split(' ', StringSplitOptions.RemoveEmptyEntries));
		var program = game.Run([environment], arguments);

		Assert.True(program.WaitForEnd() == 1, program.Story);
		// Single fails on no error as well as on several, so the reason must stand in the one
		// error line that the game writes.
		Assert.Contains(reason, Assert.Single(game.Errors));
	}

	/// <summary>A slip must not start the usual game over the player's own data.</summary>
	[Theory]
	[InlineData(2, "\"--sandox\"", "--sandox")]
	[InlineData(2, "--width needs a number", "--sandbox", "--width", "wide")]
	[InlineData(2, "--width needs a number from 100", "--width", "-5")]
	[InlineData(2, "--link needs a value", "--sandbox", "--link")]
	[InlineData(2, "--data needs a value", "--data", "--sandbox")]
	[InlineData(0, "", "--help")]
	public void A_game_with_a_wrong_option_names_it_and_says_which_there_are(int code, string wrong, params string[] arguments)
	{
		using var game = new WindowUnderTest("wrong-option");
		var program = game.Run([], arguments);

		Assert.True(program.WaitForEnd() == code, program.Story);
		Assert.Contains(program.Log, line => line.Contains(wrong));
		Assert.Contains(program.Log, static line => line.Contains("[--sandbox]"));
	}

	[Fact]
	public void A_server_whose_port_is_taken_names_it()
	{
		using var game = new WindowUnderTest("port-taken");
		// Port 0 lets the system pick a free port. The listener holds it until the test ends, so
		// the server cannot bind it.
		using var other = new TcpListener(IPAddress.Loopback, 0);
		other.Start();
		var port = ((IPEndPoint)other.LocalEndpoint).Port;
		var server = game.RunServer("--login-port", $"{port}");

		Assert.True(server.WaitForEnd() == 1, server.Story);
		Assert.Contains($"127.0.0.1:{port}", Assert.Single(server.Log));
	}

	[Fact]
	public void A_player_keeps_what_he_had_whatever_ends_his_match()
	{
		string[] small = ["--width", "960", "--height", "540"];
		using var game = new WindowUnderTest("window-breakages");
		game.Start(small);
		game.ToNameWindow();
		game.Click("EnsureButton");
		game.ToHub();
		var had = game.Belongings();
		StartSecondCopy(game);

		// The first end uses the close button and expects exit code 0, the second gives the game
		// no chance to save. The lambda looks up Program only when it runs, so it kills the game
		// that the latest Start has launched.
		foreach (var end in (Action[])[game.Close, () => game.Program.Kill()])
		{
			game.StartMatch();
			game.Until(() => game.Sight.Round != null, "the first round");
			end();
			game.Start(small);
			game.ToHub();
			Assert.Equal(had, game.Belongings());
		}
		// Errors covers each program started so far, so this also proves that closing, killing and
		// restarting added no error of their own.
		Assert.Equal(["error: The game is already running."], game.Errors);

		game.Close();
		File.WriteAllText(Path.Combine(game.Kept, "server.db"), "damaged");
		game.Start(small);
		game.Aim("confirmBtn");
		// Max compares the paths as text, so the expected time is that of the copy whose name
		// sorts last.
		Assert.True(game.Says($"({File.GetLastWriteTime(Directory.GetFiles(Path.Combine(game.Kept, "copies")).Max()!):dddd HH:mm})"));
		game.Picture("damaged-save");
		game.Click("confirmBtn");
		game.ToHub();
		Assert.Equal(had, game.Belongings());
	}

	/// <summary>The game that runs comes to the front. One that hangs cannot, and a notice says so.</summary>
	static void StartSecondCopy(WindowUnderTest game)
	{
		var first = game.Screen.Windows(Device.ProductName);
		// Without a window manager, nothing returns the focus after the window was hidden and
		// shown. The next check confirms that, or the later focus check would prove nothing.
		game.Screen.Do($"windowunmap --sync {first.Single()} windowmap --sync {first.Single()}");
		Assert.NotEqual($"{first.Single()}", game.Screen.Do("getwindowfocus"));
		var second = game.Run([]);
		Assert.True(second.WaitForEnd() == 0, second.Story);
		Assert.Equal($"{first.Single()}", game.Screen.Do("getwindowfocus"));

		// The paused game cannot answer, so the second copy opens a window with the same title.
		// Except finds it by leaving out the window known from before.
		game.Program.Freeze(() =>
		{
			second = game.Run([]);
			while (game.Screen.Windows(Device.ProductName).Length < 2)
				Thread.Sleep(100);
			game.Screen.Close(game.Screen.Windows(Device.ProductName).Except(first).Single());
			Assert.True(second.WaitForEnd() == 1, second.Story);
		});
	}

	[Fact]
	public void A_player_is_told_of_a_server_that_is_away_and_goes_on_when_it_is_back()
	{
		using var game = new WindowUnderTest("window-server-away");
		var server = game.RunServer();
		// A line such as "login 7001 game 7002 content 7003" gives 7001 and 7003. The restarted
		// server must get the same ports, because the game keeps using those from the invitation.
		if (server.Hear().Split(' ', StringSplitOptions.RemoveEmptyEntries) is not ["login", var login, "game", _, "content", var content, ..])
			throw new Xunit.Sdk.XunitException(server.Story);
		var invitation = server.Hear().Split("./play ")[1];
		server.Kill();

		game.Start([.. invitation.Split(' '), "--width", "960", "--height", "540"]);
		game.GoOn(() => game.Says("Network error") && game.Says($"127.0.0.1:{content}"), "the word that no server answers");
		game.Picture("no-server");
		server = game.RunServer("--login-port", login, "--content-port", content);
		game.ToNameWindow();
		game.Click("EnsureButton");
		game.ToHub();
		var had = game.Belongings();

		game.StartMatch();
		game.Until(() => game.Sight.Round is { Frame: > 40 }, "the first round");
		server.Kill();
		game.Until(() => game.Says("Reconnecting"), "the word that the link is lost");
		game.Picture("link-lost");
		game.Aim("alertBtn");
		Assert.True(game.Says("The connection was lost during the match."));
		game.Picture("try-again");
		game.RunServer("--login-port", login, "--content-port", content).Hear();
		game.Click("alertBtn");
		game.ToHub();
		game.Picture("home");
		Assert.Equal(had, game.Belongings());
	}
}
