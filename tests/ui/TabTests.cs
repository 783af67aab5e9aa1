using Engine;
using ZT4.Client;
using Zt4Proto;
using static Tests.ScreensUnderTest;

namespace Tests;

public class TabTests : IDisposable
{
	readonly ScreensUnderTest screens = new(("UIPrefab/Views/A/Page", """<Probe anchor="stretch"/>"""), ("UIPrefab/Views/Main/MainView", """<Probe anchor="stretch"/>"""));

	public void Dispose() => screens.Dispose();

	static void Own(int coins) => DataCenter.Instance.MyPlayerMsg = new() { BasicData = new() { CoinCount = (uint)coins, Fans = 1_250_000, Diamond = 3 } };

	[Fact]
	public void One_tab_is_chosen_and_only_a_new_choice_acts()
	{
		Own(10);
		Views.SwitchView("A/Page");
		var page = TabPageController.Init(Views.GetCurrentView!);
		List<int> acted = [];
		page.FillTabButtons(["", "", ""], ["Chests", "Daily", "Skills"], [() => acted.Add(0), () => acted.Add(1), () => acted.Add(2)]);
		page.GetRedDot(1).Active = true;
		screens.Frames();
		foreach (var tab in new[] { 0, 2, 2, -1, 3 })
			page.TaptabButton(tab);
		Assert.Equal([0, 2], acted);
		Assert.Equal([false, false, true], page.TabButtons.Select(t => t._selectedLine!.Active));
		Assert.Null(page.GetTabButtonWithIndex(3));
	}

	[Fact]
	public void Counters_rest_while_the_lottery_turns()
	{
		Own(999_999);
		Views.SwitchView("A/Page");
		var page = TabPageController.Init(Views.GetCurrentView!);
		screens.Frames();
		Assert.Equal(("999999", "1.3M", "0"), (TextOf("CoinCount"), TextOf("FansCount"), TextOf("AdTicketCount")));
		page.CanRefreshAssert = false;
		Own(5);
		Views.DispatchMsg(new ClientInnerMsg(OPCODE_GAME.OpCoincountChanged));
		Assert.Equal("999999", TextOf("CoinCount"));
		Views.DispatchMsg(new ClientInnerMsg(OPCODE_GAME.MsgLotteryButtonState));
		Assert.Equal("5", TextOf("CoinCount"));
		screens.Tap("BackButton");
		Assert.Equal("Main/MainView", Views.CurrentViewID);
	}
}
