namespace Tests;

public class FirstDuel
{
	[Fact]
	public void A_stranger_names_himself_and_finds_his_player_in_the_hub()
	{
		using var game = new GameUnderTest("first-duel");
		game.Tap("AcceptButton");
		game.Tap("AcceptButton");
		game.Until(() => game.Shows("GuestLoginButton"), "the choice of accounts");
		game.Picture("account");
		game.Tap("GuestLoginButton");
		game.Until(() => game.CanTap("GuideButton"), "the welcome");
		game.Picture("welcome");
		for (var i = 0; i < 20 && !game.Shows("NameFiled"); i++)
		{
			if (game.CanTap("GuideButton"))
				game.Tap("GuideButton");
			game.Wait(0.5);
		}
		game.Tap("NameFiled");
		game.Type("Ana");
		game.Picture("name");
		game.Tap("EnsureButton");
		game.Until(() => game.CanTap("MatchButton"), "the hub");
		game.Picture("hub");
		game.Tap("MatchButton");
		for (var i = 0; i < 40; i++)
		{
			game.Wait(2);
			game.Picture("match" + i, 0);
		}
		Assert.Fail(game.Describe());
	}
}
