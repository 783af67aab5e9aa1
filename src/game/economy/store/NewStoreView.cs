/*
 * Builds the store's tabs and decides which page appears first. OnOpen creates the purchase
 * handler and collects the page views, then calls BuildTabs and finally ShowFirstPage, which needs
 * the tab buttons to exist. The caller steers the first page through the argument array: a
 * StorePart, then optionally a flag and an id.
 */
using System.Collections;
using Engine;

namespace ZT4.Client;

/// <summary>The store, which sells chests, packs, diamonds, coins and skills.</summary>
public sealed partial class NewStoreView : ViewComponetBase
{
	public enum TipType { GoBuyGem, GoBuyCoin, Refresh }

	/// <summary>
	/// Positions in the arrays that BuildTabs passes to FillTabButtons. Reordering the tabs there
	/// means changing these numbers too.
	/// </summary>
	const int ChestTab = 0, DailyTab = 1, WeeklyTab = 2, BankTab = 3;

	IStoreView[] viewList = [];
	TabPageController myPageController = null!;

	/// <summary>Whether to return to the previous page instead of the hub when the player closes the store.</summary>
	bool isOpen;

	public StorePart currStoreType { get; private set; }

	static StoreManager Store => StoreManager.Instance;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		purchaseResults = new(ContinueTutorial);
		viewList = [.. Node.AllBelow<IStoreView>()];
		this.SetButton("HelpButton", null, static () =>
		{
			// Until the VIP configuration has arrived, a click does nothing.
			if (DataCenter.Instance.Login.vipConfigMsg != null)
				ViewManager.Instance.OpenWindow(WindowID.Win_VipReward);
		});
		RefreshVipBox();
		this.SetText("TipText", TextManager.Instance["TXT_Refresh_countdown"]);
		ViewStartCourtine(ChestGuildStore());
		BuildTabs();
		ShowFirstPage(paras);
	}

	void BuildTabs()
	{
		myPageController = TabPageController.Init(Node);
		myPageController.SwitcthToAdTicket();
		// Titles and click handlers are matched by position, so both lists need the same order and
		// length.
		string[] titles = [Texts.Chest, "TXT_Pack_Daily", "TXT_Pack_Monthly", Texts.BankTab, Texts.SkillsTabOfStore];
		myPageController.FillTabButtons([.. Enumerable.Repeat("UI/Tab/tab_block_box", titles.Length)],
			[.. titles.Select(static id => (string)TextManager.Instance[id])],
			[
				() => refreshChestStore(false, 0),
				() => SetShowItem(StorePart.DailyPackStore),
				() => SetShowItem(StorePart.MonthlyPackStore),
				() => refreshGemAndCoinStore(false, false),
				() => refreshItemStore(!itemIsInited, -1),
			]);
		myPageController.SetCaption(TextManager.Instance[Texts.Store]);
		// Tabs without packs on sale are hidden rather than left out, so the tab positions stay
		// valid.
		myPageController.GetTabButtonWithIndex(DailyTab)!.Node.Active = IapPackManager.Instance.OnSale(daily: true).Count > 0;
		myPageController.GetTabButtonWithIndex(WeeklyTab)!.Node.Active = IapPackManager.Instance.OnSale(daily: false).Count > 0;
		RefreshRedDots();
		ViewStartCourtine(BindExit());
	}

	// Sets what the store's close button does.
	IEnumerator BindExit()
	{
		yield return null;
		myPageController.GetCloseButton()?.SetClick(() =>
		{
			// Read at the time of the click, so the value that ShowFirstPage sets after this
			// coroutine was started still counts.
			if (isOpen)
				ViewManager.Instance.GoBack();
			else
				ViewManager.Instance.SwitchView(ViewID.MainView);
		});
	}

	void ShowFirstPage(object?[] paras)
	{
		if (paras.Length == 0 || paras[0] is not StorePart part)
			return;
		switch (part)
		{
			// Only a lone ChestStore argument ends here. With more, for example (ChestStore, true,
			// 30301), the default branch runs refreshChestStore(true, 30301) and makes the close
			// button go back.
			case StorePart.ChestStore when paras.Length == 1: ShowShoppingItem(part, false, 0); break;
			case StorePart.GemAndCoinStore: myPageController.TaptabButton(BankTab); break;
			case StorePart.DailyPackStore: myPageController.TaptabButton(DailyTab); break;
			default:
				isOpen = true;
				currStoreType = part;
				var id = paras.Get<int>(2);
				if (part == StorePart.ChestStore)
					refreshChestStore(paras.Get<bool>(1), id);
				else if (part == StorePart.ItemStore)
					refreshItemStore(true, id);
				break;
		}
	}

	/// <summary>Shows a badge on all tabs with free items.</summary>
	void RefreshRedDots()
	{
		// Missing data counts as 0 chests taken, so the badge shows. With the limit of 5, it
		// disappears at the fifth chest.
		myPageController.GetRedDot(ChestTab).Active = (Store.ChestFreeInfo?.FreeChestGotCount ?? 0) < Store.FreeChestGotLimit;
		myPageController.GetRedDot(DailyTab).Active = IapPackManager.Instance.NotBuyFreePack(true);
		myPageController.GetRedDot(WeeklyTab).Active = IapPackManager.Instance.NotBuyFreePack(false);
	}

	/// <summary>Offers ways to get more diamonds or coins.</summary>
	public static void ShowTip(TipType type)
	{
		// Refresh opens no window.
		if (type != TipType.Refresh)
			Win_LackAssets.Open(type == TipType.GoBuyGem ? GetAssetsType.Gem : GetAssetsType.Coin);
	}
}
