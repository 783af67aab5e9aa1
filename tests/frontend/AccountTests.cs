/*
 * Checks which account the client ends up with after its settings are lost, an account code is
 * entered, or another server is chosen. Another computer is simulated by clearing SavedSettings
 * and restarting, while the accounts on the server remain; the tests then compare MyId or the
 * device ID with values noted earlier. CopyCode and EnterCode pass a code through the clipboard,
 * so CopyCode must run while the game is still logged in to the account to be moved.
 */
using Engine;
using ZT4.Client;

namespace Tests;

public class AccountTests
{
	/// <summary>
	/// Finds the button through its container, for places where only the container's name is known.
	/// A missing container or button ends the test with an exception.
	/// </summary>
	static void TapButtonIn(GameUnderTest game, string containerName) =>
		game.Touch(GameUnderTest.CenterOf(game.Find(containerName)!.GetBelow<Button>()!.Node));

	/// <summary>
	/// Taps the same button twice: its label must read "Paste" at first, so the first tap takes the
	/// code from the clipboard and the second confirms it. Whether the code was accepted is left to
	/// the caller, which lets tests pass wrong codes too.
	/// </summary>
	internal static void EnterCode(GameUnderTest game, string code)
	{
		Tool.SetClipboard(code);
		game.Until(() => game.Shows("ConfirmButton"), "the input field for the code");
		game.Wait(1);
		Assert.Equal("Paste", game.Find("ConfirmButton")!.GetBelow<Button>()!.Label!.DisplayedText);
		TapButtonIn(game, "ConfirmButton");
		game.Wait(0.2);
		TapButtonIn(game, "ConfirmButton");
		game.Wait(1);
	}

	/// <summary>
	/// Expects the input field to be still open, as it is after a rejected code.
	/// </summary>
	static void CloseCodeInput(GameUnderTest game)
	{
		game.Wait(5);
		TapButtonIn(game, "CancelButton");
		game.Wait(1);
	}

	internal static string CopyCode(GameUnderTest game)
	{
		game.Tap("SettingsButton");
		game.Tap("AccountManagerButton");
		game.Tap("ShowCodeButton");
		game.SaveScreenshot("code");
		TapButtonIn(game, "CopyButton");
		var code = Tool.GetClipboard();
		game.Wait(3);
		TapButtonIn(game, "Download");
		game.Wait(1);
		return code;
	}

	[Fact]
	public void A_player_can_log_in_on_another_computer_with_an_account_code()
	{
		using var game = new GameUnderTest("account-code");
		game.Register("Ana");
		var (anaId, code) = (DataCenter.Instance.MyId, CopyCode(game));

		// Simulate another computer that has no account yet.
		SavedSettings.Clear();
		game.Restart();
		game.Tap("EnterCodeButton");
		// No account here belongs to this encrypted text, so the client must stay unregistered.
		EnterCode(game, Tool.Encrypt(new string('a', 64)));
		Assert.False(Archive.IsRegistered());
		game.SaveScreenshot("wrong");
		CloseCodeInput(game);
		game.Tap("EnterCodeButton");
		EnterCode(game, code);
		game.ToHub();
		Assert.Equal(anaId, DataCenter.Instance.MyId);

		// Simulate a third computer, whose player has an account and last used a login service.
		SavedSettings.Clear();
		game.Restart();
		game.Register("Bea");
		var (beaDeviceId, beaId) = (Tool.GetDeviceID(), DataCenter.Instance.MyId);
		Assert.NotEqual(anaId, beaId);
		// Without the clone, the comparison at the end could compare the server's object with
		// itself and would miss a change.
		var tutorialProgress = game.Server.World.Players[beaId].Tutorial.Clone();
		Archive.SetCurrLoginType(LoginType.Google);
		// Leaves a mark for a new item in Bea's settings. It must be gone once the game has
		// switched to Ana's account.
		Tips.Instance.AddNewEquipId(1203);
		game.Tap("SettingsButton");
		game.Tap("AccountManagerButton");
		game.Tap("EnterCodeButton");
		game.SaveScreenshot("warning");
		// Despite its name, this button leads on from the warning to the input field that
		// EnterCode waits for.
		game.Tap("cancelButton");
		EnterCode(game, "nonsense");
		Assert.Equal(beaDeviceId, Tool.GetDeviceID());
		CloseCodeInput(game);
		game.Tap("EnterCodeButton");
		game.Tap("cancelButton");
		EnterCode(game, code);
		game.SaveScreenshot("restart");
		game.Restart();
		game.ToHub();
		Assert.Equal((anaId, false), (DataCenter.Instance.MyId, Tips.Instance.HaveNewEquip()));
		Assert.Equal(tutorialProgress, game.Server.World.Players[beaId].Tutorial);

		// Players can't use the account of a local server on other computers, so there must be no buttons for account codes.
		game.HasLocalServer = true;
		game.Restart();
		game.ToHub();
		game.Tap("SettingsButton");
		game.Tap("AccountManagerButton");
		game.SaveScreenshot("own-server");
		Assert.Equal((true, false, false), (game.CanTap("LogoutButton"), game.Shows("ShowCodeButton"), game.Shows("EnterCodeButton")));
		Nothing.In(game.Errors);
	}

	/// <summary>If other servers returned accounts without a key, anyone could log in as anyone.</summary>
	[Theory]
	[InlineData(true)]
	[InlineData(false)]
	public void Only_the_local_server_returns_the_account_if_the_settings_are_lost(bool isLocalServer)
	{
		using var game = new GameUnderTest("settings-lost");
		game.Register("Ana");
		SavedSettings.Clear();
		game.Restart();
		game.Register("Bea");
		var beaId = DataCenter.Instance.MyId;
		game.HasLocalServer = isLocalServer;
		// The first kind of damage leaves an unreadable file behind, the second leaves none.
		foreach (var damage in (Action<string>[])[static file => File.WriteAllText(file, "damaged"), File.Delete])
		{
			// Writes the files again, because the previous pass has damaged them.
			SavedSettings.Save();
			Array.ForEach(Directory.GetFiles(SavedSettings.Folder, "settings*.json"), damage);
			game.Restart();
			if (isLocalServer)
			{
				game.ToHub();
				Assert.Equal(beaId, DataCenter.Instance.MyId);
				continue;
			}
			game.Until(() => game.CanTap("NameFiled") || game.CanTap("alertBtn"), "the start of a new account");
			Assert.False(Archive.IsRegistered());
		}
		if (!isLocalServer)
			return;

		// A player who has logged out must stay logged out, but can still return to their account.
		Archive.SetIsLogout(true);
		// With a wrong token, the way back to the account can't depend on the saved one.
		Tool.SetDeviceToken("wrong");
		game.Restart();
		game.Tap("GuestLoginButton");
		game.ToHub();
		Assert.Equal(beaId, DataCenter.Instance.MyId);
		// Errors that quote the text written into the settings are expected.
		Nothing.In(game.Errors.Where(static e => !e.Contains("damaged")));
	}

	[Fact]
	public void The_game_remembers_a_separate_account_for_each_server()
	{
		using var game = new GameUnderTest("two-servers");
		game.Register("Ana");
		var ownServerDeviceId = Tool.GetDeviceID();
		game.ServerChoice = ("friend", "192.168.1.20:7001");
		game.Restart();
		game.Register("Ana");
		var friendServerDeviceId = Tool.GetDeviceID();
		Assert.NotEqual(ownServerDeviceId, friendServerDeviceId);

		game.ServerChoice = ("server", "");
		game.Restart();
		game.ToHub();
		Assert.Equal(ownServerDeviceId, Tool.GetDeviceID());

		// The friend's server now has another IP address.
		game.ServerChoice = ("friend", "192.168.1.21:7001");
		game.Restart();
		game.ToHub();
		// The choice is still called "friend" and only its address differs, so the account must be
		// remembered by name.
		Assert.Equal(friendServerDeviceId, Tool.GetDeviceID());
		Nothing.In(game.Errors);
	}
}
