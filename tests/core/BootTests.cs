/*
 * Checks the startup: scene loading, the loading bar and the error message for damaged content.
 * CoreUnderTest is enough for loading scenes without a server, while the other tests use
 * GameUnderTest to register a player or operate the screen. Nothing advances until a test calls
 * Until, Wait or a similar method, so content can be replaced before it is loaded.
 */
using Base;
using Engine;
using ZT4;
using ZT4.Client;

namespace Tests;

public class BootTests
{
	[Fact]
	public void All_scenes_are_loaded_while_the_loading_screen_is_visible()
	{
		using var game = new CoreUnderTest();
		Assert.True(World.Find("Load")!.ActiveInTree);
		game.Until(() => Application.Instance.Initial);
		Assert.Equal(["Start", "Art01", "GameDesign", "Logic"], Scenes.Loaded.Select(s => s.Name));
		Nothing.In(game.Errors);
	}

	[Fact]
	public void The_loading_bar_advances_in_small_steps_and_never_goes_back()
	{
		using var game = new GameUnderTest("bar");
		game.Register("Ana");
		game.Restart();
		List<float> shownProgress = [];
		// The condition doubles as a sampler: it records the bar at each check and skips checks in
		// which no bar exists.
		game.Until(() =>
		{
			if (game.Find("MySlider")?.Get<Slider>() is { } bar)
				shownProgress.Add(bar.Share);
			return game.Shows("MatchButton");
		}, "the hub");
		// Comparing the list with its sorted copy fails at any step back, but allows repeated
		// values. The next check therefore demands at least 10 different ones.
		Assert.Equal(shownProgress.Order(), shownProgress);
		Assert.InRange(shownProgress.Distinct().Count(), 10, int.MaxValue);
		Assert.Equal(1, shownProgress[^1], 0.01f);
	}

	[Theory]
	[InlineData("GameConfigurations.lua", "function GetGameConfigurations()\n\tlocal p = {\nend", "GameConfigurations:3")]
	[InlineData("GameConfigurations.lua", "", "returns no values")]
	[InlineData("DataDesign/Tips.csv", "number,text_id,type\n1,TXT_00001,first\n", "DataDesign/Tips.csv:2: type is \"first\"")]
	[InlineData("Scenes/Logic.xml", "<Object", "Logic")]
	[InlineData("DataDesign/Skill_EffectInst.csv", "number\n1\n", "DataDesign/Skill_EffectInst.csv:2: no column type")]
	public void A_damaged_content_file_stops_the_startup_with_an_error_message(string file, string content, string expectedError)
	{
		using var game = new GameUnderTest("damaged-start");
		var folder = Path.Combine(SavedSettings.Folder, "damaged");
		SafeFile.Write(Path.Combine(folder, file), content);
		// The damaged file takes the place of the one with the same relative path, and the real
		// content folder stays unchanged.
		Assets.AddDownloaded(folder);

		game.Until(() => game.CanTap("QuitButton"), "the error message");
		game.SaveScreenshot("word");
		Assert.Contains(expectedError, game.Find("Reason")!.Get<Text>()!.Value);
		Assert.Contains(expectedError, File.ReadAllText(Path.Combine(SavedSettings.Folder, "log", "game.log")));
		// The game must neither finish loading nor quit by itself, so that the player can read the
		// message. Only the button requests the end.
		Assert.False(Application.Instance.Initial || GameProgram.WantsQuit);
		game.Tap("QuitButton");
		Assert.True(GameProgram.WantsQuit);
	}

	/// <summary>The game loads files again after each login, so loading can also fail after a disconnect.</summary>
	[Fact]
	public void After_a_disconnect_the_game_can_still_show_an_error_message_for_damaged_content_files()
	{
		using var game = new GameUnderTest("failed-after-break");
		game.Register("Ana");
		game.Network.Disconnect();
		game.Wait(0.5);
		Assert.NotNull(World.Find("Canvas")!.Child("Failure"));
	}
}
