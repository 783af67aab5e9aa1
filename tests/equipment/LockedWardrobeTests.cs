/*
 * Checks that clicking the equipment tab as a newly registered player shows a hint naming the
 * stadium that unlocks it, whichever tab was open before.
 */
using Engine;
using ZT4.Client;

namespace Tests;

public class LockedWardrobeTests
{
	[Fact]
	public void Clicking_the_locked_equipment_tab_shows_which_stadium_unlocks_it()
	{
		using var game = new GameUnderTest("locked-tab");
		game.Register("Ana");
		game.Touch(GameUnderTest.CenterOf(World.All<GotoAppearanceView>().Single().Node));
		game.Until(() => game.Shows("PlayerShowView"), "the wardrobe");
		game.Wait(1);
		var tabs = PlayerShowView.Instance!.Node.GetBelow<TabPageController>()!;
		// The jersey tab comes twice, so the last round repeats the same click after a refused
		// switch.
		int[] previousTabs = [PlayerShowView.BaseAppearancePanelID, PlayerShowView.JerseyPanelID, PlayerShowView.JerseyPanelID];
		foreach (var previousTab in previousTabs)
		{
			ClickTab(previousTab);
			ClickTab(PlayerShowView.EquipPanelID);
			Assert.Equal("Unlocks at Harbour Park", game.Find("TipText")?.Get<Text>()?.DisplayedText);
			game.Wait(2);
		}

		void ClickTab(int tab)
		{
			game.Touch(GameUnderTest.CenterOf(tabs.GetTabButton(tab).Node));
			game.Wait(0.5);
		}
	}
}
