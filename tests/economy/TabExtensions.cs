using Engine;
using ZT4.Client;

namespace Tests;

static class TabExtensions
{
	/// <summary>Clicks on a tab of the current page.</summary>
	public static void OpenTab(this GameUnderTest game, int tab)
	{
		game.Wait(0.6);
		game.Touch(GameUnderTest.CenterOf(World.All<TabPageController>().Single().GetTabButtonWithIndex(tab)!.Node));
		game.Wait(0.3);
	}
}
