/*
 * Tests tab pages, title bar tabs and the coin display by opening small replacement templates and
 * simulating taps and frames. Each test stores a player profile, switches to a view, sets up its
 * tabs or counters and then compares recorded callbacks or displayed texts. After a profile
 * changes, the tests also dispatch a message and wait, because the displayed number runs gradually
 * to its new value.
 */
using ZT4.Client;
using Zt4Proto;
using static Tests.ScreensUnderTest;

namespace Tests;

public class TabTests : IDisposable
{
	readonly ScreensUnderTest screens = new(("UIPrefab/Views/A/Page", """<Probe anchor="stretch"/>"""),
		("UIPrefab/Views/Main/MainView", """<Probe anchor="stretch"/>"""),
		("UIPrefab/Views/A/Titled", """
			<Probe anchor="stretch">
				<VC_CommonTitle name="Bar">
					<Text name="TitleText"/><Button name="BackButton" at="-600 0"/><Row name="ButtonContent" size="400 100"/>
				</VC_CommonTitle>
				<VC_PlayerAssets><Text name="FansCount"/><Text name="CoinCount"/><Text name="DiamondCount"/></VC_PlayerAssets>
			</Probe>
			"""));

	public void Dispose() => screens.Dispose();

	static void SetCoins(int coins) =>
		DataCenter.Instance.SetMyProfile(new() { BasicData = new() { CoinCount = (uint)coins, Fans = 1_250_000, Diamond = 3 } });

	[Fact]
	public void Clicking_the_current_tab_again_does_nothing()
	{
		SetCoins(10);
		Views.SwitchView("A/Page");
		var page = TabPageController.Init(Views.GetCurrentView!);
		List<int> openedTabs = [];
		page.FillTabButtons(["", "", ""], ["Chests", "Daily", "Skills"],
			[() => openedTabs.Add(0), () => openedTabs.Add(1), () => openedTabs.Add(2)]);
		page.GetRedDot(1).Active = true;
		screens.RunFrames();
		// Tab 0 and the first 2 open. The second 2 is already current, and -1 and 3 lie outside
		// the three tabs, so these must be ignored.
		foreach (var tab in new[] { 0, 2, 2, -1, 3 })
			page.TaptabButton(tab);
		Assert.Equal([0, 2], openedTabs);
		Assert.Equal([false, false, true], page.TabButtons.Select(t => t._selectedLine!.Active));
		Assert.Null(page.GetTabButtonWithIndex(3));
	}

	[Fact]
	public void Clicking_a_title_bar_tab_twice_runs_its_callback_only_once()
	{
		SetCoins(10);
		Views.SwitchView("A/Titled");
		var bar = Find("Bar")!.Get<VC_CommonTitle>()!;
		List<string> events = [];
		bar.Open("Club", () => events.Add("back"));
		foreach (var name in new[] { "first", "second" })
		{
			var badge = bar.AddButton(() => events.Add(name), null, name)!;
			Assert.False(badge.Active);
			// The taps below find a button by its node name, and the badge is a child of that
			// node.
			badge.Parent!.Name = name;
		}
		foreach (var name in new[] { "first", "first", "second", "BackButton" })
			screens.Tap(name);
		Assert.Equal(["first", "second", "back"], events);
		Assert.Equal([false, true], Find("ButtonContent")!.Children.Select(c => c.FindChildRecursive("Icon")!.Active));

		SetCoins(2_000_000);
		Views.DispatchMsg(new ClientInnerMsg(OPCODE_GAME.OpCoincountChanged));
		screens.Wait(0.6f);
		Assert.Equal(("Club", "2M", "3"), (TextOf("TitleText"), TextOf("CoinCount"), TextOf("DiamondCount")));
	}

	[Fact]
	public void The_displayed_number_of_coins_is_not_updated_while_the_lucky_wheel_is_spinning()
	{
		// 999,999 is still written in full, while the 1,250,000 fans are shortened to 1.3M.
		SetCoins(999_999);
		Views.SwitchView("A/Page");
		var page = TabPageController.Init(Views.GetCurrentView!);
		screens.RunFrames();
		Assert.Equal(("999999", "1.3M", "0"), (TextOf("CoinCount"), TextOf("FansCount"), TextOf("AdTicketCount")));
		page.CanRefreshAssert = false;
		SetCoins(5);
		Views.DispatchMsg(new ClientInnerMsg(OPCODE_GAME.OpCoincountChanged));
		Assert.Equal("999999", TextOf("CoinCount"));
		// This message releases the held number. After 0.25 seconds it must be strictly between 5
		// and 999,999, and after 0.6 in all it must have arrived.
		Views.DispatchMsg(new ClientInnerMsg(OPCODE_GAME.MsgLotteryButtonState));
		screens.Wait(0.25f);
		Assert.InRange(int.Parse(TextOf("CoinCount")), 6, 999_998);
		screens.Wait(0.35f);
		Assert.Equal("5", TextOf("CoinCount"));
		screens.Tap("BackButton");
		Assert.Equal("Main/MainView", Views.CurrentViewID);
	}
}
