/*
 * Plays one path through the wardrobe: a player with enough coins and cards tries on boots,
 * upgrades them, wears them and restarts the game.
 */
using ZT4.Client;
using static Tests.Wardrobe;

namespace Tests;

public class WardrobeJourney
{
	[Fact]
	public void A_player_makes_his_boots_better_puts_them_on_and_still_wears_them_after_a_restart()
	{
		using var game = new GameUnderTest("wardrobe");
		game.RegisterWith(player => player.Coins = 5000, (ParkBoots, 40));
		// If the boots were worn from the start, the later checks would prove nothing.
		Assert.False(Wears("boot01"));

		game.OpenWardrobe();
		game.Picture("equipment");
		PlayerShowView.Instance!.ShowEquip(Zt4Proto.Part.Boots);
		game.Wait(2);
		game.TapItem(ParkBoots);
		game.Picture("boots");
		Assert.True(Wears("boot01"), "he tries them on");

		game.Tap("UpButton");
		game.Until(() => game.Find("TipText") != null, "the end of the show");
		game.Picture("better");
		game.Wait(1);
		game.Tap("EquipUpgradeWindow(Clone)");
		game.Tap("SelectButton");
		game.Until(() => Item(ParkBoots).isEquiping, "the boots on his feet");
		game.Picture("worn");
		game.Tap("BackButton");
		game.ToHub();
		Assert.True(Wears("boot01"));
		Assert.Empty(game.Errors);

		game.Restart();
		game.ToHub();
		// Both values are read after the restart, so they show what outlived it.
		Assert.Equal((2, true), (Item(ParkBoots).rank, Item(ParkBoots).isEquiping));
		Assert.True(Wears("boot01"));
	}
}
