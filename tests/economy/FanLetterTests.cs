using Engine;
using ZT4.Client;

namespace Tests;

public class FanLetterTests
{
	[Fact]
	public void The_first_fan_letter_contains_tickets_that_open_the_next_letters()
	{
		using var game = new GameUnderTest("fan-letter");
		game.Register("Eli");
		var world = game.Server.World;
		var session = world.Online.Values.Single();
		var (coins, diamonds) = ((uint)session.Player.Coins, (uint)session.Player.Diamonds);
		world.RunRequest("test", () =>
		{
			session.Player.Fans = 500;
			world.Profiles.Push(session, PLAYER_DATA.PpFans);
			world.FanLetters.Deliver(session);
		});
		game.Tap("LetterIcon");
		game.SaveScreenshot("letter", 2);
		game.Tap("CollectGiftAdsButton");
		game.TakeGifts();
		game.Until(() => !game.Shows("Win_Cartas(Clone)") && game.CanTap("LetterIcon"), "the next letter");
		Assert.Equal(coins, DataCenter.Instance.MyPlayerMsg!.BasicData.CoinCount);

		// The ticket for opening fan letters must also work while the tutorial is still at its step about the first letter.
		Archive.SetGuidLevel(GuidLevel.RecieveCartasSkill);
		game.Tap("LetterIcon");
		game.SaveScreenshot("with-ticket", 2);
		Assert.True(game.CanTap("CloseButton"));
		game.Tap("RemoveAdsButton(Clone)");
		game.TakeGifts();
		game.Until(() => !game.Shows("Win_Cartas(Clone)"), "the hub");
		Assert.Equal((coins + 300, diamonds + 8),
			(DataCenter.Instance.MyPlayerMsg!.BasicData.CoinCount, DataCenter.Instance.MyPlayerMsg!.BasicData.Diamond));
		Nothing.In(game.Errors);
	}

	[Fact]
	public void A_fan_letter_has_a_text_even_if_the_list_of_read_letters_cannot_be_saved()
	{
		using var game = new GameUnderTest("fan-letter-unsaved");
		// A folder with the name of the file makes every write fail, also for an administrator.
		Directory.CreateDirectory(Path.Combine(SavedSettings.Folder, "LetterFromFans.txt"));
		game.Register("Eli");
		ViewManager.Instance.OpenWindow(WindowID.Win_Cartas);
		game.Until(() => game.Find("RecieverText")?.Get<Text>()?.Value.Contains("Eli") == true, "the letter", 5);
		Nothing.In(game.Errors);
	}
}
