/*
 * Shows a row of event tabs and creates the page of a tab only when that tab is first selected.
 * OnOpen adds the tabs that currently apply, and a coroutine then selects the first one to show.
 * The tab buttons are found by their position in tabNames, so names and buttons must be added in
 * the same order. OnStateChanged updates the badges and the video bonus, while ReciveMessage
 * handles the answers about free energy. OnClose makes the view visible again that OnOpen has
 * hidden.
 */
using System.Collections;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows the current events on separate tabs, such as free energy, the lucky wheel and the login calendar.</summary>
public sealed class Win_ActivitiesGiftBag : UIWindowBase
{
	const string PageFolder = "UIPrefab/Window/ActivitiesGiftBag/";

	const int TabWidth = 300;

	/// <summary>
	/// Pages that have been created so far, by tab name. A missing key means that the player has
	/// not opened the tab yet or that its page could not be created.
	/// </summary>
	readonly Dictionary<string, IUIBase> pages = [];
	readonly List<string> tabNames = [];
	TabPageController tabs = null!;
	Node? currentPage;

	CanvasGroup? coveredView;

	static ActivityManager Activities => ActivityManager.Instance;

	public override bool NeedAnimation => false;

	public override bool EnabledBlock => false;

	/// <param name="showLoginCalendar">Whether to open the tab with the login calendar instead of the lucky wheel</param>
	public static void Open(bool showLoginCalendar = false, bool closeOther = false) =>
		ViewManager.Instance.OpenWindow(WindowID.Win_ActivitiesGiftBag, [showLoginCalendar], closeOther);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		// Keeps the hidden view in a field, so that OnClose restores this very view even if
		// another one has become current by then.
		coveredView = ViewManager.Instance.GetCurrentView?.GetOrAdd<CanvasGroup>();
		coveredView?.Alpha = 0;
		tabs = TabPageController.Init(Node);
		tabs.SwitcthToAdTicket();
		tabs.SetCaption(TextManager.Instance[Texts.Events]);
		// Only the first event that isn't over counts. Without one, there is no tab, and the
		// positions of the other tabs move down by one.
		if (DataCenter.Instance.Login.crtGamblingMsg?.EventList.FirstOrDefault(e => !e.IsOver) is { } bet)
			AddTab("gambling", "GamblingPage", "UI/Activity/tab_block_guessing", TextManager.Instance["TXT_Gambling_Name"], () =>
			{
				Tips.Instance.LookedGambling(bet.RuleId);
				OnStateChanged();
			});
		AddTab("ticket", "VC_DailyEnergy", "UI/Activity/tab_block_ticket", TextManager.Instance[Texts.FreeEnergy], () =>
		{
			EventLog.LogEvent("tickets_click");
			// This request has no Id, unlike the one in VC_DailyEnergy, which names the item to
			// claim.
			Game.Instance.SendExternalMsg(new GetDailyEnergy());
		});
		AddTab("lottery", "Win_Lottery", "UI/Activity/tab_block_turntable", TextManager.Instance[Texts.LuckyWheel],
			static () => EventLog.LogEvent("lottery_click"));
		AddTab("login", "Win_DailyLogin", "UI/Activity/tab_block_everyday", TextManager.Instance[Texts.DailyLogin]);
		// Record is null if the pack has been collected, if no record has arrived or if the player
		// can pay, so the tab is left out in these cases.
		if (VC_HatDays.Record != null)
			AddTab("hat", "VC_HatDays", "UI/Activity/tab_block_Hat", TextManager.Instance[Texts.HatTrickPack]);
		AddPacks();
		tabs.SetTabWidth(TabWidth);
		this.SetButton("BonusButton", null, static () => Win_RandomAds.Open(static () => { }));
		// Has to follow all calls of AddTab, because ShowBadge finds a button through tabNames.
		OnStateChanged();
		WindowStartCourtine(SelectFirstTab(paras.Get<bool>(0) ? "login" : "lottery"));
	}

	/// <summary>Shows which reward the player gets for watching a video.</summary>
	void ShowVideoBonus()
	{
		// The bonus is offered only over the main view. Elsewhere, the null hides the button.
		var bonus = ViewManager.Instance.CurrentViewID == ViewID.MainView ? Activities.GetRandomAdsItem(Activities.NextRandomAdsId) : null;
		this.SetShown("BonusButton", bonus != null);
		if (bonus == null)
			return;
		this.ReplaceText("BonusText", Win_RandomAds.Describe(bonus));
		Node.Get<Image>("BonusIcon")!.Sprite = Activities.GetRandomAdsRewardImage(bonus.Id);
	}

	void AddPacks()
	{
		AddPack(PackKind.Hat, "VC_HatActivityPack_Overseas", Texts.HatTrickPack);
		AddPack(PackKind.Chest, "VC_ChestActivityPack", "TXT_Pack_ThreeChests");
		AddPack(PackKind.Funds, "VC_FundsActivityPack", Texts.TreasurePack);
		AddPack(PackKind.Champion, "VC_ChampionActivityPack", "TXT_Event_Pack03");
		AddPack(PackKind.Festival, "VC_FestivalActivityPack", "TXT_Event_Pack03");
	}

	void AddPack(PackKind pack, string template, string caption)
	{
		if (PackPage.IsOffered(pack))
			AddTab(template, template, "UI/Activity/tab_block_everyday", PackPage.Caption(pack, caption));
	}

	void AddTab(string name, string template, string icon, string caption, Action? onSelected = null)
	{
		// A tab without a page in the assets is skipped before its name is stored, which keeps
		// tabNames in step with the buttons.
		if (!Assets.Exists(PageFolder + template))
			return;
		tabNames.Add(name);
		tabs.AddTabButton(icon, caption, () =>
		{
			ShowPage(name, template);
			onSelected?.Invoke();
		});
	}

	public override void OnStateChanged()
	{
		ShowBadge("gambling", Tips.Instance.hasNewGambling());
		ShowBadge("ticket", Activities.HaveEnergyCanGet());
		ShowBadge("lottery", LotteryManager.Instance.HasFreeSpin);
		ShowBadge("hat", VC_HatDays.CanClaim);
		ShowVideoBonus();
	}

	void ShowBadge(string name, bool visible)
	{
		// IndexOf returns -1 for a tab that wasn't added, so this relies on the lookup returning
		// null for that index.
		if (tabs.GetTabButtonWithIndex(tabNames.IndexOf(name))?.redDot is { } dot)
			dot.Active = visible;
	}

	IEnumerator SelectFirstTab(string name)
	{
		yield return null;
		// Make the close button only close this window, because it returns to the hub by default.
		tabs.GetCloseButton()?.SetClick(CloseWindow);
		// With the tabs "gambling", "ticket", "lottery" and "login", the name "login" selects
		// index 3. A name without a tab gives -1, which becomes 0, so the window still starts with
		// a page.
		tabs.TaptabButton(Math.Max(0, tabNames.IndexOf(name)));
	}

	void ShowPage(string name, string template)
	{
		// Lifts the pause that a spinning wheel may have set in ReciveMessage. Otherwise, coins
		// and diamonds could stay frozen after the player has switched to another tab.
		tabs.CanRefreshAssert = true;
		if (currentPage != null)
			currentPage.Active = false;
		// Loads and copies the template on the first visit only; later visits reuse the stored
		// component and don't call its OnOpen again. If the template or its component is missing,
		// nothing is stored, no page is shown, and the next click tries again.
		if (!pages.TryGetValue(name, out var pageComponent)
			&& ResourceManager.Instance.Load<Node>(PageFolder + template)?.Copy(Node.FindChildRecursive("Activities")) is { } pageNode
			&& pageNode.GetBelow<IUIBase>() is { } component)
		{
			pageComponent = pages[name] = component;
			ViewManager.Instance.WindowDynamicRegister(WindowId, component);
			component.OnOpen([]);
		}
		currentPage = (pageComponent as Component)?.Node;
		if (currentPage != null)
			currentPage.Active = true;
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		switch (message)
		{
			// Don't update the player's coins and diamonds while the lucky wheel is spinning, because they would reveal the prize.
			case ClientInnerMsg { Opcode: OPCODE_GAME.MsgLotteryButtonState } wheel:
				tabs.CanRefreshAssert = !wheel.Get<bool>("isHide");
				break;
			case DailyEnergyInit:
				(pages.GetValueOrDefault("ticket") as VC_DailyEnergy)?.RefreshDailyEnergy();
				break;
			// An answer with a reward is a successful claim. One without a reward falls through to
			// the next case, which only removes the loading circle.
			case GetDailyEnergy { Reward: { } reward }:
				Events.DailyTicketsCollected((uint)reward.Reward1, reward.Count1, reward.Count2);
				ReceiveRewardHandler.Show([new(reward.Reward1, reward.Count1), new(reward.Reward2, reward.Count2)]);
				break;
			case GetDailyEnergy:
				ViewManager.Instance.CloseCircleLoadingWindow();
				break;
		}
	}

	public override void OnClose()
	{
		base.OnClose();
		// The view may have been destroyed while this window was open, so check that it still
		// exists.
		if (coveredView.Live() != null)
			coveredView!.Alpha = 1;
		// The key exists only if the player has opened the login tab in this window.
		if (pages.ContainsKey("login") && DataCenter.Instance.Login.isShowLoginReward)
			ViewManager.Instance.CurrentVcs.OfType<HubNews>().FirstOrDefault()?.ShowLoginReward();
		AdsManager.Instance.CheckShowInterstitialAdsInView("closeActivitiesGiftBag", InterstitialAdsViewType.Activity);
	}
}
