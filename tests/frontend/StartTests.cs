using Engine;

namespace Tests;

public class StartTests
{
	[Fact]
	public void A_guest_names_himself_and_finds_everything_as_it_was_after_a_restart()
	{
		using var game = new GameUnderTest("start");
		Look(game, "EnsureButton", "name");
		game.Tap("WomenBtn2");
		game.Find("NameFiled")!.Get<InputField>()!.Value = "";
		game.Tap("NameFiled");
		game.Type("Ana");
		game.Tap("EnsureButton");
		Look(game, "MatchButton", "hub");
		var player = Player(game);
		Assert.Equal("Ana", player.Name);
		Assert.NotEqual("", player.Coins);

		game.Restart();
		Look(game, "MatchButton", "hub-again");
		Assert.Equal(player, Player(game));
		Nothing.In(game.Errors);
	}

	static void Look(GameUnderTest game, string widget, string picture)
	{
		game.Until(() => game.CanTap(widget), widget);
		game.Wait(0.6);
		game.Picture(picture);
	}

	static (string Name, string Coins) Player(GameUnderTest game) => (Text(game, "PlayerNameText"), Text(game, "CoinCount"));

	static string Text(GameUnderTest game, string name) => game.Find(name)!.Get<Text>()!.Value;
}
