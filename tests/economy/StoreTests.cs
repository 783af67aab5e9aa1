using Engine;
using ZT4.Client;

namespace Tests;

public class StoreTests
{
	[Fact]
	public void The_store_shows_every_page()
	{
		using var game = new GameUnderTest("store");
		game.Register("Sam");
		game.Tap("VC_StoreButton");
		game.Picture("chests", 1.5);
		game.Tap("VC_BestChest(Clone)");
		game.Picture("chest", 1);
		game.Tap("BuyBtn");
		game.Picture("lack", 1);
		game.Tap("confirmBtn");
		foreach (var (tab, name) in new[] { (1, "daily"), (2, "weekly"), (3, "bank"), (4, "skills") })
		{
			game.Touch(GameUnderTest.Middle(World.All<TabPageController>().Single().GetTabButtonWithIndex(tab)!.Node));
			game.Picture(name, 1);
		}
		Assert.Empty(game.Errors);
	}
}
