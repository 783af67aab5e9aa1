using Engine;
using Zt4Proto;
using ZT4.Client;
using static Tests.WardrobeGame;
using World = Engine.World;

namespace Tests;

/// <summary>All views and windows that a player can leave open, and how to open them.</summary>
static class Pages
{
	/// <summary>The pages that can't stay open or can't be opened again in the same state, by the start of their ID.</summary>
	static readonly Dictionary<string, string> excluded = new()
	{
		["GameCore/"] = "leads through a match",
		["Game/"] = "is a match's result",
		["GameReward/"] = "leads through the targets",
		["PVE/"] = "leads through a level",
		["Load/"] = "belongs to the start",
		["Register/"] = "belongs to the start",
		["Account/"] = "belongs to the start",
		[WindowID.Win_SetDeviceTokenWindow] = "belongs to the start",
		["Ads/"] = "goes on by itself",
		["Chest/"] = "goes on by itself",
		[WindowID.Win_LeagueReward] = "counts on by itself",
		[WindowID.Win_TipBox] = "goes by itself",
		[WindowID.Win_SystemTip] = "goes by itself",
		[WindowID.Win_FingerGuid] = "points at something else",
		[WindowID.Win_DailyLogin] = "gives what it offers when it closes",
		[WindowID.Win_ActivityDLG] = "says itself that its pack is over, and opens no more",
		[WindowID.Win_CosutmePassDueTip] = "opens only where something has run out",
		[WindowID.Win_ConfirmCostumeRenewalFeeAll] = "opens only where something has run out",
		["Streak/"] = "asks about a streak that only matches change",
		[WindowID.Win_CreatClubView] = "draws an emblem",
		[WindowID.Win_RandomAds] = "draws its words",
	};

	/// <summary>Pages that are tested although they match an entry of the list above.</summary>
	static readonly string[] included = [ViewID.StadiumsView, ViewID.GameSelectView, WindowID.Win_PVELevelSelect];

	/// <summary>The parameters of windows that need an object or an ID. Other windows open without parameters.</summary>
	static readonly Dictionary<string, Func<object?[]>> parameters = new()
	{
		[WindowID.Win_JerseyShow] = static () => [SecondJersey],
		[WindowID.Win_SelectNumber] = static () => [SecondJersey],
		[WindowID.Win_TakeDownNumberConfirm] = static () => [60200u],
		[WindowID.Win_SelectJersey] = static () => [GreenSeven],
		[WindowID.Win_VC_NumberShow] = static () => [GreenSeven],
		[WindowID.Win_CostumeShow] = static () => [EquipManager.PartToCostumeId(KnightHelmet)],
		[WindowID.Win_CostumePartShow] = static () => [KnightHelmet],
		[WindowID.Win_EquipShowWindow] = static () => [Wardrobe.ParkBoots],
		[WindowID.Win_SkillPopup] = static () => [SkillManager.Instance.GetServerSkill(1), GrooveType.ShootGroove],
		[WindowID.Win_ItemBuy] = static () => [SkillManager.Instance.GetServerSkill(1)],
		[WindowID.Win_DiscountItemBuy] = static () => [TodayOffer.All(StoreManager.Instance.dailyStoreData.Equip, StoreManager.Instance.discountStoreData).First(static o => o.Price != null)],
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

	public static IEnumerable<string> All => Tour.Templates("Views", "Window").Where(Tour.IsScreen).Where(static t => Id(t) is var id && (included.Contains(id) || !excluded.Keys.Any(id.StartsWith)));

	static string Id(string template) => template[(template.IndexOf('/') + 1)..];

	static bool IsView(string template) => template.StartsWith("Views/");

	/// <summary>Opens a page from the hub, like a player would.</summary>
	public static void Open(this GameUnderTest game, string template, int tab)
	{
		Views.SwitchView(ViewID.MainView);
		Views.CloseAllWindow();
		var id = Id(template);
		if (openActions.TryGetValue(id, out var key))
		{
			game.Wait(0.5);
			game.PassGifts();
			key(game);
		}
		else if (IsView(template))
			Views.SwitchView(id);
		else
			Views.OpenWindow(id, parameters.GetValueOrDefault(id, static () => [])());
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
		var id = Id(template);
		return IsView(template) ? Views.CurrentViewID == id ? Views.GetCurrentView : null
			: World.All<UIWindowBase>().LastOrDefault(w => w.WindowId == id && !w.Closed)?.Node;
	}

	/// <summary>Takes several snapshots of a page. Returns null if the page closes.</summary>
	public static List<PageSnapshot>? TakeSnapshots(this GameUnderTest game, string template)
	{
		// Move the mouse away, because buttons change their colour under the pointer.
		Pointer.Push(new(new(-1, -1), false, game.Now));
		List<PageSnapshot> looks = [];
		for (; looks.Count < 5; game.Wait(0.3))
			if (Find(template) is { } page)
				looks.Add(new(page));
			else
				return null;
		return looks;
	}
}
