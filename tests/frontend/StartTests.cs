namespace Tests;

public class StartTests
{
	[Fact]
	public void A_guest_names_himself_and_comes_back_to_his_account()
	{
		using var game = new GameUnderTest("start");
		game.Until(() => game.Shows("AcceptButton"), "the first question");
		game.Wait(1);
		game.Picture("advertisements");
		game.Tap("AcceptButton");
		game.Until(() => game.Shows("RistrictedUserButton"), "the second question");
		game.Wait(1);
		game.Picture("privacy");
		game.Tap("AcceptButton");
		game.Until(() => game.Shows("GuestLoginButton"), "the choice of accounts");
		game.Wait(1);
		game.Picture("account");
		game.Tap("GuestLoginButton");
		game.Until(() => game.Shows("GuideButton"), "the welcome");
		game.Wait(1);
		game.Picture("welcome");
		while (game.Shows("GuideButton"))
		{
			game.Tap("GuideButton");
			game.Wait(0.6);
		}
		game.Until(() => game.Shows("NameFiled"), "the name window");
		game.Wait(1);
		game.Picture("name");
		game.Tap("EnsureButton");
		game.Until(() => game.Shows("MatchButton"), "the hub");
		game.Wait(1);
		game.Picture("hub");
		Assert.Empty(game.Errors);
	}
}
