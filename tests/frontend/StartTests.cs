/*
 * Plays the start of the game as a player sees it: registration, update and quit questions, failed
 * logins and a web server that answers with something else. Each test creates its own
 * GameUnderTest and disposes it at the end. Taps and typing go through widget names, while server
 * answers that are hard to provoke are planted straight in static client state such as
 * Connection.Instance or s_serverInfo. Waiting is done with game.Until, whose text says what was
 * awaited.
 */
using Base;
using Engine;
using ZT4.Client;

namespace Tests;

public class StartTests
{
	[Fact]
	public void A_guest_keeps_their_name_and_coins_after_a_restart()
	{
		using var game = new GameUnderTest("start");
		WaitAndCapture(game, "EnsureButton", "name");
		game.Tap("WomenBtn2");
		var nameField = game.Find("NameFiled")!.Get<InputField>()!;
		nameField.Value = "";
		game.Tap("NameFiled");
		// This first name leads to a window with OKButton instead of the hub, so the field is
		// emptied and a second name entered. Only the second may appear in the hub.
		game.Type("Ana M");
		game.Tap("EnsureButton");
		game.Tap("OKButton");
		nameField.Value = "";
		game.Type("Ana");
		game.Tap("EnsureButton");
		WaitAndCapture(game, "MatchButton", "hub");
		var player = DisplayedPlayer(game);
		Assert.Equal("Ana", player.Name);
		Assert.NotEqual("", player.Coins);

		game.Restart();
		WaitAndCapture(game, "MatchButton", "hub-again");
		Assert.Equal(player, DisplayedPlayer(game));
		Nothing.In(game.Errors);
	}

	[Theory]
	[InlineData(true)]
	[InlineData(false)]
	public void The_update_window_cannot_be_closed_with_Escape(bool isRequired)
	{
		using var game = new GameUnderTest(isRequired ? "update-demanded" : "update-offered");
		game.Until(() =>
		{
			// Set again on every check of the wait, so the values also hold if loading replaces
			// s_serverInfo in between. int.MaxValue is above any version of the game: as
			// MinVersion it demands the update, as CurrentVersion it only offers one.
			var info = ZT4.Application.s_serverInfo;
			ZT4.Application.s_serverInfo = isRequired
				? info with { MinVersion = int.MaxValue }
				: info with { CurrentVersion = int.MaxValue, IsTipUpdate = 1 };
			return game.CanTap("confirmBtn");
		}, "the question");
		game.Wait(1);
		game.Press("Escape");
		game.Wait(1);
		game.SaveScreenshot("question");
		Assert.True(game.CanTap("confirmBtn"));
		game.Tap("confirmBtn");
		game.Wait(1);
		// Confirming closes an offer, but a demanded update keeps its window.
		Assert.Equal(isRequired, game.CanTap("confirmBtn"));
		if (!isRequired)
			game.Register("Ana");
		Nothing.In(game.Errors);
	}

	[Fact]
	public void The_question_whether_to_quit_closes_when_the_game_has_loaded()
	{
		using var game = new GameUnderTest("quit-while-loading");
		game.Until(() => World.All<VC_Load>().Any(), "the loading screen");
		game.Press("Escape");
		game.Until(() => ViewManager.Instance.IsWindowOpen(WindowID.Win_ConfirmBox), "the question");
		game.Until(() => game.CanTap("NameFiled"), "the name window");
		Assert.False(ViewManager.Instance.IsWindowOpen(WindowID.Win_ConfirmBox));
	}

	[Theory]
	[InlineData(false)]
	[InlineData(true)]
	public void A_failed_registration_keeps_the_name_that_was_entered(bool serverFails)
	{
		using var game = new GameUnderTest("full-up");
		game.Until(() => game.CanTap("NameFiled"), "the name window");
		game.Server.World.RunRequest("test", () =>
		{
			// Uses up the registrations allowed for this address, until the call returns false, so
			// that the next attempt to register fails.
			while (game.Server.World.Accounts.TryAcquireRegistration("127.0.0.1"))
			{
			}
		});
		game.EnterName("Ana");
		if (serverFails)
		{
			game.Tap("alertBtn");
			Connection.Instance.ForwardMessage(
				new Zt4Proto.LoginMsg { State = E_LOGIN_STATES.LsLoginFailed, Error = E_LOGIN_ERROR.LsDbQueryInvalid });
		}
		game.Tap("alertBtn");
		game.Wait(1);
		Assert.Equal("Ana", game.Find("NameFiled")!.Get<InputField>()!.Value);
	}

	[Fact]
	public void An_unexpected_login_error_does_not_delete_the_players_settings()
	{
		using var game = new GameUnderTest("login-error");
		game.Register("Ana");
		// A setting to recognise later: it must still be there after the failed login.
		Archive.SetChosenMode(GAME_TYPE.GAME_PVE);
		game.Restart();
		game.Until(() => Connection.Instance.IsConnected && World.All<VC_Login>().Any(), "the login");
		Connection.Instance.ForwardMessage(new Zt4Proto.LoginMsg { State = E_LOGIN_STATES.LsLoginFailed, Error = E_LOGIN_ERROR.LsBlackUser });
		game.Tap("alertBtn");
		game.ToHub();
		Assert.Equal(GAME_TYPE.GAME_PVE, Archive.GetChosenMode());
	}

	[Fact]
	public void Connecting_to_another_web_server_shows_a_message()
	{
		MemoryNetwork network = new();
		using var otherServer = network.Listen("", 0);
		using var game = new GameUnderTest("other-server", network, new ServerClock(), 0, otherServer.Port);
		var requestCount = 0;
		game.Drawing += () =>
		{
			// Answers all waiting clients in each frame. The body "<html>" has the 6 bytes that
			// Content-Length announces, so the answer is valid HTTP but nothing the game can use.
			for (; otherServer.Accept() is { } client; requestCount++)
				client.Write("HTTP/1.1 200 OK\r\nContent-Length: 6\r\n\r\n<html>"u8);
		};
		game.Until(() => game.Find("message")?.Get<Text>()?.Value.Contains("isn't a Penalty Duel server") == true, "the message");
		game.SaveScreenshot("message");
		game.Wait(10);
		// The client must keep trying, but not in every frame, and all failures together may log
		// just one error.
		Assert.InRange(requestCount, 5, 15);
		Assert.Single(game.Errors);
	}

	static void WaitAndCapture(GameUnderTest game, string widget, string screenshotName)
	{
		game.Until(() => game.CanTap(widget), widget);
		game.Wait(0.6);
		game.SaveScreenshot(screenshotName);
	}

	static (string Name, string Coins) DisplayedPlayer(GameUnderTest game) => (TextOf(game, "PlayerNameText"), TextOf(game, "CoinCount"));

	static string TextOf(GameUnderTest game, string name) => game.Find(name)!.Get<Text>()!.Value;
}
