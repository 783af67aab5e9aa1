/*
 * Checks when special packs are offered, sold out or expired, in the activities window, the hub
 * and the offer windows. Most tests change the player on the server and restart the client, so
 * that it loads the new state when it logs in. Others hand messages straight to the client's
 * managers, to control their order or expiry. Two helpers read the visible tabs and the state of
 * the buy button from the scene.
 */
using Zt4Proto;
using ZT4.Client;

namespace Tests;

public class PackTests
{
	/// <summary>
	/// Callers use positions in this list as tab numbers, so its order must match that of the tabs
	/// on the screen.
	/// </summary>
	static string[] TabTitles() =>
		[.. Engine.World.All<TabButton>().Where(t => t.Node.ActiveInTree).Select(t => t.Node.FindChildRecursive("Title")!.Get<Engine.Text>()!.Value)];

	/// <summary>
	/// False both if the button is disabled and if no pack page is open. Wait for true first when a
	/// test needs to see the button change.
	/// </summary>
	static bool CanBuy => Engine.World.All<PackPage>().Any(static p => p.Node.ActiveInTree && p.Node.Get<Engine.Button>("BuyButton")!.Interactable);

	[Fact]
	public void A_special_pack_disappears_from_the_store_after_its_purchase()
	{
		using var game = new GameUnderTest("packs", sandbox: true);
		game.Register("Pia");
		// The player's stadium decides which packs are offered. Single() requires that exactly one
		// player is online.
		game.Server.World.RunRequest("test", () => game.Server.World.Online.Values.Single().Player.Stadium = 2);
		game.Restart();
		game.ToHub();
		game.Wait(2);

		Win_ActivitiesGiftBag.Open();
		game.Wait(1);
		string[] packs = ["Hat-trick pack", "Three chests", "Treasure pack", "Mushroom"];
		Assert.Equal(packs, TabTitles().TakeLast(4));
		// The packs are the last four tabs: with seven tabs, they start at index 3.
		var firstPackTab = TabTitles().Length - 4;
		for (var i = 0; i < packs.Length; i++)
		{
			game.OpenTab(firstPackTab + i);
			game.SaveScreenshot(packs[i], 1);
			game.Tap("BuyButton");
			game.Tap("Key1");
			game.TakeGifts();
			// A pack can bring several rewards, each with its own window. Tap through them until
			// the page is accessible again.
			while (!game.CanTap("BackButton"))
			{
				game.TapContinueButton();
				game.Wait(0.5);
			}
			game.SaveScreenshot("bought", 1);
			Assert.False(CanBuy, packs[i]);
		}
		game.Tap("BackButton");
		game.Wait(1);
		Win_ActivitiesGiftBag.Open();
		game.Wait(1);
		// Two of the purchased packs keep their tabs, with a disabled button, and the festival
		// pack has moved to the end.
		Assert.Equal(["Three chests", "Treasure pack", "Festival pack"], TabTitles().TakeLast(3));
		game.OpenTab(TabTitles().Length - 1);
		game.SaveScreenshot("festival", 1);
		Assert.False(game.Shows("Sale") || game.Shows("TimeBox"));
		Assert.Empty(StoreManager.Instance.GetActivityPacks());
		Nothing.In(game.Errors);
	}

	[Fact]
	public void Expired_packs_from_the_store_disappear_from_the_hub()
	{
		using var game = new GameUnderTest("packs-over", sandbox: true);
		game.Register("Pia");
		game.OnServer(static (world, me) =>
		{
			(me.Player.Stadium, me.Player.StadiumShown, me.Player.Shop.StartPackUntil) = (2, 2, world.Now + 8);
			me.Player.Shop.Offers.Add(new IapPackRecord { Type = (int)IapPackType.Upgrade, Id = 1, EndTime = world.Now + 8 });
		});
		game.Restart();
		game.ToHub();
		game.Wait(1);
		// Both offers must be visible at first, or their absence later would prove nothing.
		Assert.True(game.Shows("IapHatTrick") && game.Shows("IapPackBox"));
		game.SaveScreenshot("offered");
		// Far longer than the eight seconds for which the offers are valid.
		game.Wait(70);
		Assert.False(game.Shows("IapHatTrick") || game.Shows("IapPackBox"));
		Nothing.In(game.Errors);
	}

	[Fact]
	public void A_purchased_pack_is_not_offered_again_if_the_list_of_purchases_arrives_before_the_list_of_packs()
	{
		using var game = new GameUnderTest("packs-late");
		game.Register("Pia");
		var packs = IapPackManager.Instance;
		// The purchase of pack 7 arrives while the client doesn't know the pack yet. It must be
		// remembered until the limit of 1 is known, so that only pack 8 remains.
		packs.ReciveMessage(new IapCycelPackRecordMsg { Records = { new IapCyclePackRecord { Id = 7, BuyCount = 1 } } });
		packs.ReciveMessage(new IapPackConfigMsg
		{
			CycleConfigs =
			{
				new IapCyclePackConfg { Id = 7, Name = "bag", Level = 1, BuyLimit = 1 },
				new IapCyclePackConfg { Id = 8, Name = "bag", Level = 2, BuyLimit = 1 },
			},
		});
		Assert.Equal(8, Assert.Single(packs.OnSale(daily: true)).Id);
	}

	[Fact]
	public void A_pack_that_expires_while_its_window_is_open_can_no_longer_be_bought()
	{
		using var game = new GameUnderTest("pack-over", sandbox: true);
		game.Register("Pia");
		game.Server.World.RunRequest("test", () =>
		{
			var player = game.Server.World.Online.Values.Single().Player;
			(player.Stadium, player.Shop.StartPackUntil) = (2, game.Server.World.Now + 30);
		});
		game.Restart();
		game.ToHub();
		Win_ActivitiesGiftBag.Open();
		game.Wait(1);
		game.OpenTab(Array.IndexOf(TabTitles(), "Hat-trick pack"));
		game.Until(() => CanBuy, "the pack");

		// Nothing is bought here, so only the end of the 30 seconds can disable the button.
		game.Until(() => !CanBuy, "the end of the offer");
		game.SaveScreenshot("over");
		Assert.DoesNotContain("hat pack", StoreManager.Instance.GetActivityPacks());

		// This pack exists only in the client, so its end is based on the client's clock instead
		// of the server's.
		IapPackRecord pack = new() { Type = 0, Id = 1, EndTime = TimeHelper.utcNow + 5 };
		MessageDispatcher.Instance.DispatchMessage(new IapPackRecordUpdateMsg { Record = pack });
		Win_IapPack.Open((IapPackType)0);
		// Keep this button, so that the wait below watches the window that's already open rather
		// than a reopened one.
		var buyButton = ViewManager.Instance.TryGetWindow<Win_IapPack>()!.Node.Get<Engine.Button>("BuyButton")!;
		Assert.True(buyButton.Interactable);
		game.Until(() => !buyButton.Interactable, "the end of the offer");
		game.SaveScreenshot("offer-over");

		// The client still lists the expired pack. Make sure that it opens the newer pack of the same type.
		IapPackRecord newerPack = new() { Type = 0, Id = 2, EndTime = TimeHelper.utcNow + 50 };
		MessageDispatcher.Instance.DispatchMessage(new IapPackRecordUpdateMsg { Record = newerPack });
		ViewManager.Instance.CloseWindow(WindowID.Win_IapPack);
		Win_IapPack.Open((IapPackType)0);
		Assert.True(ViewManager.Instance.TryGetWindow<Win_IapPack>()!.Node.Get<Engine.Button>("BuyButton")!.Interactable);
		Nothing.In(game.Errors);
	}

	[Theory]
	[InlineData("hat pack")]
	[InlineData("knight pack")]
	public void The_offer_window_of_a_special_pack_can_be_opened_and_closed(string pack)
	{
		// The first three letters give each case its own game name, such as "pack-hat".
		using var game = new GameUnderTest("pack-" + pack[..3], sandbox: true);
		game.Register("Pia");
		game.Server.World.RunRequest("test", () => game.Server.World.Online.Values.Single().Player.Stadium = 2);
		game.Restart();
		game.ToHub();
		game.Wait(2);
		// Counts the calls, because the window must report its closing once, not merely at least
		// once.
		var closed = 0;
		Assert.Contains(pack, StoreManager.Instance.GetActivityPacks());
		Assert.True(Win_ActivityDLG.Open(pack, () => closed++));
		game.SaveScreenshot("offer", 1);
		game.Tap("CloseButton");
		game.Wait(1);
		Assert.Equal(1, closed);
		Nothing.In(game.Errors);
	}
}
