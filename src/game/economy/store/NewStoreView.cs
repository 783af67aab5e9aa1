using System.Collections;
using Engine;

namespace ZT4.Client;

/// <summary>
/// The store: chests and today's offers, packs of the day and of the week, diamonds and coins, skills. Takes the page to begin
/// with, whether to begin at its end, and the chest or skill to point at.
/// </summary>
public sealed partial class NewStoreView : ViewComponetBase
{
	/// <summary>What the player lacks; a refresh needs no words.</summary>
	public enum TipType { GoBuyGem, GoBuyCoin, Refresh }

	const int ChestTab = 0, DailyTab = 1, WeeklyTab = 2, BankTab = 3;

	IStoreView[] viewList = [];
	TabPageController myPageController = null!;

	/// <summary>Someone sent the player here for something, and the way out leads back to him.</summary>
	bool isOpen;

	public StorePart currStoreType { get; private set; }

	static StoreManager Store => StoreManager.Instance;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		purchases = new(ContinueTutorial);
		viewList = [.. Node.AllBelow<IStoreView>()];
		this.SetButton("HelpButton", null, static () =>
		{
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
		myPageController.FillTabButtons([.. Enumerable.Repeat("UI/Tab/tab_block_box", 5)],
			[.. new[] { Texts.Chest, "TXT_Pack_Daily", "TXT_Pack_Monthly", Texts.BankTab, Texts.SkillsTabOfStore }.Select(static id => (string)TextManager.Instance[id])],
			[
				() => refreshChestStore(false, 0),
				() => SetShowItem(StorePart.DailyPackStore),
				() => SetShowItem(StorePart.MonthlyPackStore),
				() => refreshGemAndCoinStore(false, false),
				() => refreshItemStore(!itemIsInited, -1),
			]);
		myPageController.SetCaption(TextManager.Instance[Texts.Store]);
		myPageController.GetTabButtonWithIndex(DailyTab)!.Node.Active = IapPackManager.Instance.OnSale(daily: true).Count > 0;
		myPageController.GetTabButtonWithIndex(WeeklyTab)!.Node.Active = IapPackManager.Instance.OnSale(daily: false).Count > 0;
		RefreshRedDots();
		ViewStartCourtine(BindExit());
	}

	// The frame's own way back leads to the hub.
	IEnumerator BindExit()
	{
		yield return null;
		myPageController.GetCloseButton()?.SetClick(() =>
		{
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

	/// <summary>Marks the pages on which something free waits.</summary>
	void RefreshRedDots()
	{
		myPageController.GetRedDot(ChestTab).Active = (Store.ChestFreeInfo?.FreeChestGotCount ?? 0) < Store.FreeChestGotLimit;
		myPageController.GetRedDot(DailyTab).Active = IapPackManager.Instance.NotBuyFreePack(true);
		myPageController.GetRedDot(WeeklyTab).Active = IapPackManager.Instance.NotBuyFreePack(false);
	}

	/// <summary>Tells where there is more of what the player lacks.</summary>
	public static void ShowTip(TipType type)
	{
		if (type != TipType.Refresh)
			Win_LackAssets.Open(type == TipType.GoBuyGem ? GetAssetsType.Gem : GetAssetsType.Coin);
	}
}
