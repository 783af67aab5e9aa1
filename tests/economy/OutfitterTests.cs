/*
 * Follows a purchase from a locked ball in the wardrobe to the equipment shop and back. The ball's
 * ID, 1102, ties the steps together: it names the wardrobe cell, finds the shop cell and checks
 * the ownership at the end. Each step relies on the page that the previous one left open.
 */
using ZT4.Client;

namespace Tests;

public class OutfitterTests
{
	[Fact]
	public void The_buy_button_of_a_locked_ball_leads_to_its_equipment_cards_in_the_store()
	{
		using var game = new GameUnderTest("outfitter");
		game.RegisterWith(static player => (player.Stadium, player.Fans, player.Diamonds, player.Coins) = (2, 500, 200, 20000));
		game.OpenWardrobe();
		game.Tap("1102");
		game.Tap("BuyButton");
		game.Until(() => ViewManager.Instance.CurrentViewID == ViewID.StoreView, "the equipment shop");
		game.SaveScreenshot("balls", 1);

		game.Touch(GameUnderTest.CenterOf(BallCell().Node.FindChildRecursive("AttributeBtn")!));
		game.SaveScreenshot("attributes", 1);
		game.Tap("AttributePKButton");
		game.SaveScreenshot("compared", 1);
		game.Tap("BuyBtn");
		game.TakeGifts();
		// The ball costs 15 of the 200 diamonds.
		Assert.Equal(185u, DataCenter.Instance.MyPlayerMsg!.BasicData.Diamond);
		Assert.True(EquipManager.Instance.GetEquipment(1102)!.alreadyHave);

		// Copy the buttons first, because a touch may change the menu. The last category stays
		// open, and the next purchase is made there.
		foreach (var button in game.Find("ShoppingMenuBtns")!.Children.Where(static k => k.Active).ToArray())
		{
			game.Touch(GameUnderTest.CenterOf(button));
			game.SaveScreenshot(button.Get<ShoppingItemButton>()!.part.ToString(), 0.5);
		}
		game.Tap("BuyBtn");
		game.Until(() => game.CanTap("OKButton"), "the pack's contents");
		game.SaveScreenshot("bag");
		game.Tap("OKButton");
		game.OpenChest();
		game.Until(() => game.CanTap("BackButton"), "the equipment shop after the purchase");
		game.SaveScreenshot("sold", 0.5);
		game.Tap("BackButton");
		game.Until(() => ViewManager.Instance.CurrentViewID == ViewID.PlayerShowView, "the wardrobe");
		game.SaveScreenshot("wardrobe", 1);
		Nothing.In(game.Errors);

		// Other cells for the same ball may exist on hidden pages, so only an active one will do.
		VC_Ball BallCell() => Engine.World.All<VC_Ball>().First(static c => c.ItemId == 1102 && c.Node.ActiveInTree);
	}
}
