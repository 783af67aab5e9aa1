/*
 * Changes options through the settings window and checks what becomes of them after a restart,
 * after a reset for a new player and in the texts on screen. The tests work through the real
 * controls: SelectRow picks a row in the list that the language and flag choices share, and
 * StoredKeys reads which settings were written. Volumes and language are checked on the client,
 * while the flag is read from the player data through Me.
 */
using System.Text.RegularExpressions;
using Engine;
using ZT4.Client;

namespace Tests;

public class SettingsTests
{
	[Fact]
	public void The_settings_window_shows_the_saved_settings_after_a_restart()
	{
		using var game = new GameUnderTest("settings");
		game.Register("Ana");
		var previousNation = Me.Nation;
		game.Tap("SettingsButton");
		game.Slide("EffectsSlider", up: false);
		game.Tap("LanuageButton");
		game.SaveScreenshot("languages");
		// Row 3 is the language in which the window's title is "Ajustes", as checked after the
		// restart.
		SelectRow(game, 3);
		game.Tap("CloseNationButton");
		game.Tap("NationButton");
		game.SaveScreenshot("flags");
		// The list of flags opens at the player's current flag. Scroll to the start.
		Assert.True(game.Find("Scroll")!.Get<ScrollRect>()!.NormalizedPosition.Y < 0.9f);
		Pointer.Push(new(Screen.Size / 2, false, 0));
		Pointer.PushWheel(30);
		// SelectRow touches the row's current position, so the list needs time to scroll first.
		game.Wait(0.5);
		SelectRow(game, 2);
		game.Tap("CloseNationButton");
		game.SaveScreenshot("settings");
		Assert.NotEqual(previousNation, Me.Nation);
		Assert.Equal("AL", Me.Nation);
		game.Tap("CloseButton");
		game.SaveScreenshot("hub");

		game.Restart();
		game.Tap("SettingsButton");
		game.SaveScreenshot("again");
		Assert.Equal("AL", Me.Nation);
		Assert.Equal((1, 0), (Archive.GetVolume(SoundBus.Music), Archive.GetVolume(SoundBus.Effects)));
		Assert.Equal("Ajustes", game.Find("TitleText")!.Get<Text>()!.DisplayedText);

		// Here the game stops right after the choice, without closing the window. The server then
		// gets a step of its own to process what was sent, and the new flag must still be there
		// after the restart.
		game.Tap("NationButton");
		SelectRow(game, 4);
		GameProgram.Stop();
		game.Server.Step();
		game.Restart();
		game.ToHub();
		Assert.NotEqual("AL", Me.Nation);
		Nothing.In(game.Errors);
	}

	/// <summary>
	/// When you add a setting to the game, also add it to the list of settings in <see cref="Archive"/>, so that this test passes.
	/// </summary>
	[Fact]
	public void Registering_a_new_account_keeps_all_options_from_the_settings_window()
	{
		using var game = new GameUnderTest("settings-kept");
		game.Register("Ana");
		game.Tap("SettingsButton");
		game.Wait(1);

		HashSet<string> changedKeys = [];
		var controls = game.Find("Content")!.Tree().Where(static n => n.ActiveInTree && (n.Get<Button>() ?? (Component?)n.Get<Slider>()) != null);
		// The list is fixed before the first touch, because touching controls can open windows and
		// change the tree being searched.
		foreach (var control in controls.ToList())
		{
			// Emptying the store before each touch means that the keys found afterwards were
			// written because of this control.
			SavedSettings.Clear();
			game.Touch(GameUnderTest.CenterOf(control));
			// Some buttons open another window instead of changing a setting.
			if (ViewManager.Instance.GetTopWindow() is Win_Settings)
				changedKeys.UnionWith(StoredKeys());
			else
				ViewManager.Instance.CloseWindow(ViewManager.Instance.GetTopWindow()!.WindowId);
		}
		// Without this check, a loop that found no controls or keys would let the final comparison
		// of two empty lists pass.
		Assert.Superset(new HashSet<string> { "MusicVolume", "SendNotification", "GraphicsQuality" }, changedKeys);

		// Each key gets a value, so a key missing after the reset was removed by it. Only names
		// are compared, not values.
		foreach (var key in changedKeys)
			SavedSettings.Set(key, 1);
		Archive.ResetForNewPlayer();
		Assert.Equal(changedKeys.Order(), StoredKeys().Order());
	}

	/// <summary>
	/// Collects the names through the callback of SavedSettings.Clear. The callers don't rely on
	/// the store's contents afterwards: they clear it, set the keys again or end.
	/// </summary>
	static List<string> StoredKeys()
	{
		List<string> keys = [];
		SavedSettings.Clear(key =>
		{
			keys.Add(key);
			return true;
		});
		return keys;
	}

	/// <summary>Switches from English to Russian. Afterwards, only the player's name and ID may contain Latin letters.</summary>
	[Theory]
	[InlineData("hub", "Играть")]
	[InlineData("profile", "Профиль", "ID:")]
	public void Changing_the_language_updates_all_visible_texts(string page, string title, string latinPrefix = "-")
	{
		using var game = new GameUnderTest($"settings-language-{page}");
		game.Register("Ana");
		// These values make the letter icon appear, so that its texts are covered too.
		game.RestartWith(static player => (player.Stadium, player.Fans, player.MaxFans, player.Awards.DueLetter) = (3, 2000, 2000, 1));
		game.Until(() => game.CanTap("LetterIcon"), "the letter");
		// The challenger's name is in Cyrillic, so it can't be mistaken for an untranslated text
		// below.
		game.Server.World.RunRequest("test", () => game.Server.World.Online.Values.Single().Send(
			new Zt4Proto.InviteFightMsg
			{
				InviterId = 999,
				InviterName = "Бен",
				MessageId = "999",
				Sucess = true,
				IsClubFight = true,
				InviteFightGameState = new(),
			}));
		game.Until(() => game.Shows("CallText"), "the challenge");
		if (page == "profile")
			game.Tap("HeadImage");
		game.Tap(page == "profile" ? "SetButton" : "SettingsButton");
		game.Tap("LanuageButton");
		var russian = game.Find("ChooseNationContent")!.Children.First(static row => row.Get<Text>("SelectText")!.Value == "Русский");
		game.Touch(GameUnderTest.CenterOf(russian));
		game.Tap("CloseNationButton");
		game.Tap("CloseButton");
		game.Wait(1);
		game.SaveScreenshot(page);

		// Markup tags are removed first, since their names contain Latin letters that the player
		// never sees.
		var texts = Canvas.Main!.Node.AllBelow<Text>().Where(static t => t.Node.ActiveInTree)
			.Select(static t => Regex.Replace(t.DisplayedText, "<[^>]+>", "")).ToList();
		Assert.Contains(title, texts);
		// "Ana" must be the only text left, exactly once. On the profile page, the prefix "ID:"
		// also exempts the player's ID.
		Assert.Equal(["Ana"], texts.Where(w => w.Any(char.IsAsciiLetter) && !w.StartsWith(latinPrefix)));
	}

	static Zt4Proto.PlayerData Me => DataCenter.Instance.MyPlayerMsg!.BasicData;

	static void SelectRow(GameUnderTest game, int row) => game.Touch(GameUnderTest.CenterOf(game.Find("ChooseNationContent")!.Children[row]));
}
