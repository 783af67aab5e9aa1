/*
 * Prepares a coin bag on the server, then checks that the client pays out the displayed amount and
 * that it follows when the server moves the next reward into the future.
 */
using Engine;
using ZT4.Client;

namespace Tests;

public class SportsBagTests
{
	/// <summary>The type of bag that contains coins.</summary>
	const int CoinBag = 0;

	[Fact]
	public void Opening_the_sports_bag_with_a_video_gives_the_displayed_reward()
	{
		using var game = new GameUnderTest("sports-bag");
		// A ready time of 1 is long past, so the bag can be opened immediately.
		game.RegisterWith(static player => (player.Bonus.Bag, player.Bonus.BagReadyAt) = (CoinBag, 1));
		game.Until(() => game.CanTap("NextFreeItem"), "the open sports bag");
		var displayedReward = uint.Parse(game.Find("NextFreeItem")!.Get<Text>("Text")!.Value);
		var balanceBefore = CoinsAndDiamonds();

		game.Tap("ReadyImage");
		game.TakeGifts();
		game.SaveScreenshot("shut", 2);

		// Compares the sum of both currencies, so the amount must match whichever of them it was
		// paid in.
		Assert.Equal(balanceBefore + displayedReward, CoinsAndDiamonds());
		Assert.False(game.Shows("NextFreeItem"));
		Nothing.In(game.Errors);

		static uint CoinsAndDiamonds() => DataCenter.Instance.MyPlayerMsg!.BasicData is var me ? me.CoinCount + me.Diamond : 0;
	}

	[Fact]
	public void The_sports_bag_window_closes_when_the_server_postpones_the_next_reward()
	{
		using var game = new GameUnderTest("sports-bag-late");
		game.RegisterWith(static player => (player.Bonus.Bag, player.Bonus.BagReadyAt) = (CoinBag, 1));
		game.Until(() => game.CanTap("NextFreeItem"), "the open sports bag");

		var world = game.Server.World;
		world.RunRequest("test", () =>
		{
			var session = world.Online.Values.Single();
			// Changing the player on the server isn't enough. The client only learns of the new
			// time from the message sent afterwards.
			session.Player.Bonus.BagReadyAt = world.Now + 20;
			session.Send(world.Bonuses.Bag(session.Player));
		});
		game.Wait(1);

		Assert.True(game.Shows("ReadyImage"));
		Assert.False(game.Shows("NextFreeItem"));
	}
}
