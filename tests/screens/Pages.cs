using Engine;
using Zt4Proto;
using ZT4.Client;
using static Tests.WardrobeFixture;
using World = Engine.World;

namespace Tests;

/// <summary>All views and windows that a player can leave open, and how to open them.</summary>
static class Pages
{
	/// <summary>Pages that can't stay open or look different each time, with the reason. The keys are the beginnings of page IDs.</summary>
	static readonly Dictionary<string, string> excludedPages = new()
	{
		["GameCore/"] = "is part of a match",
		["Game/"] = "shows the result of a match",
		["GameReward/"] = "is part of the target game",
		["PVE/"] = "is part of a career level",
		["Load/"] = "is part of the login",
		["Register/"] = "is part of the login",
		["Account/"] = "is part of the login",
		[WindowID.Win_SetDeviceTokenWindow] = "is part of the login",
		["Ads/"] = "continues without the player",
		["Chest/"] = "continues without the player",
		[WindowID.Win_LeagueReward] = "changes without the player",
		[WindowID.Win_TipBox] = "closes automatically",
		[WindowID.Win_SystemTip] = "closes automatically",
		[WindowID.Win_FingerGuid] = "points at another page",
		[WindowID.Win_DailyLogin] = "gives its reward when it closes",
		[WindowID.Win_ActivityDLG] = "handles an expired pack itself and can't be opened again",
		[WindowID.Win_CosutmePassDueTip] = "only opens if a costume has expired",
		[WindowID.Win_ConfirmCostumeRenewalFeeAll] = "only opens if a costume has expired",
		["Streak/"] = "is about a streak, which only changes in matches",
		[WindowID.Win_CreatClubView] = "shows a random emblem",
		[WindowID.Win_RandomAds] = "shows a random text",
	};

	/// <summary>Pages that are tested although their ID starts like that of an excluded page.</summary>
	static readonly string[] includedPages = [ViewID.StadiumsView, ViewID.GameSelectView, WindowID.Win_PVELevelSelect];

	/// <summary>The parameters of windows that need them, such as an ID or a text. Other windows open without parameters.</summary>
	static readonly Dictionary<string, Func<object?[]>> windowParameters = new()
	{
		[WindowID.Win_JerseyShow] = static () => [SecondJersey],
		[WindowID.Win_SelectNumber] = static () => [SecondJersey],
		[WindowID.Win_TakeDownNumberConfirm] = static () => [60200u],
		[WindowID.Win_SelectJersey] = static () => [GreenSeven],
		[WindowID.Win_VC_NumberShow] = static () => [GreenSeven],
		[WindowID.Win_CostumeShow] = static () => [EquipManager.PartToCostumeId(KnightHelmet)],
		[WindowID.Win_CostumePartShow] = static () => [KnightHelmet],
		[WindowID.Win_EquipShowWindow] = static () => [WardrobeSteps.ParkBoots],
		[WindowID.Win_SkillPopup] = static () => [SkillManager.Instance.GetServerSkill(1), GrooveType.ShootGroove],
		[WindowID.Win_ItemBuy] = static () => [SkillManager.Instance.GetServerSkill(1)],
		[WindowID.Win_DiscountItemBuy] = static () =>
			[TodayOffer.All(StoreManager.Instance.dailyStoreData.Equip, StoreManager.Instance.discountStoreData).First(static o => o.Price != null)],
		[WindowID.Win_FreeChest] = static () => [StoreManager.Instance.chestStoreData.ChestsData[0]],
		[WindowID.Win_ChestBuy] = static () => [StoreManager.Instance.chestStoreData.ChestsData[^1]],
		[WindowID.Win_ChangeHint] = static () => ["Words"],
		[WindowID.Win_MaintainTip] = static () => ["Words"],
		[WindowID.Win_Chat] = static () => [ChatType.World],
	};

	static readonly Dictionary<string, Action<GameUnderTest>> openActions = new()
	{
		[WindowID.Win_PlayerInfoView] = static game => game.Tap("HeadImage"),
		[WindowID.Win_OtherClubPart] = static _ => ClubHelper.Open(3),
	};

	static ViewManager Views => ViewManager.Instance;

	public static IEnumerable<string> All => Tour.FindTemplates("Views", "Window").Where(Tour.IsScreen)
		.Where(static t => IdOf(t) is var id && (includedPages.Contains(id) || !excludedPages.Keys.Any(id.StartsWith)));

	static string IdOf(string template) => template[(template.IndexOf('/') + 1)..];

	static bool IsView(string template) => template.StartsWith("Views/");

	/// <summary>Opens a page from the hub and selects one of its tabs.</summary>
	public static void OpenPage(this GameUnderTest game, string template, int tab)
	{
		Views.SwitchView(ViewID.MainView);
		Views.CloseAllWindow();
		var id = IdOf(template);
		if (openActions.TryGetValue(id, out var open))
		{
			game.Wait(0.5);
			game.CloseGiftWindows();
			open(game);
		}
		else if (IsView(template))
			Views.SwitchView(id);
		else
			Views.OpenWindow(id, windowParameters.GetValueOrDefault(id, static () => [])());
		game.Wait(0.5);
		if (tab > 0)
			TabController?.TaptabButton(tab);
		game.Wait(1);
	}

	static TabPageController? TabController => World.All<TabPageController>().FirstOrDefault();

	public static int TabCount => TabController?.TabButtons.Count ?? 1;

	/// <summary>Returns the root node of a page, or null if the page has closed.</summary>
	public static Node? Find(string template)
	{
		var id = IdOf(template);
		return IsView(template) ? Views.CurrentViewID == id ? Views.GetCurrentView : null
			: World.All<UIWindowBase>().LastOrDefault(w => w.WindowId == id && !w.Closed)?.Node;
	}

	/// <summary>Takes several snapshots of a page. Returns null if the page closes.</summary>
	public static List<PageSnapshot>? TakeSnapshots(this GameUnderTest game, string template)
	{
		// Move the mouse away, because buttons change their colour under the pointer.
		Pointer.Push(new(new(-1, -1), false, game.Now));
		List<PageSnapshot> snapshots = [];
		for (; snapshots.Count < 5; game.Wait(0.3))
			if (Find(template) is { } page)
				snapshots.Add(new(page));
			else
				return null;
		return snapshots;
	}
}
