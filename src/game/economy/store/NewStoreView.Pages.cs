/*
 * Each refresh method first calls SetShowItem, which records the current page and tells all views
 * to show or hide themselves, and then fills its list if needed. While filling, the chest and
 * skill pages record their cells by id. The coroutine ScrollToAndPoint later uses these records to
 * find the cell to scroll to. The skill and diamond pages remember that they've been filled,
 * whereas the chest page is rebuilt on each call.
 */
using System.Collections;
using System.Numerics;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// Fills the store's pages.
partial class NewStoreView
{
	const string TemplateFolder = "UIPrefab/ViewComponet/Store/NewStore/";

	const float PointTime = 2;

	/// <summary>The pack id of the card that removes ads.</summary>
	internal const uint NoAdsCard = 0;

	/// <summary>
	/// The keys differ: chests are stored by their ChestLvId, skills by their global id rather than
	/// their SkillId. Ids passed to ScrollToAndPoint must be of the same kind.
	/// </summary>
	readonly Dictionary<uint, Node> chestStoreInfo = [], skillInfo = [];
	bool itemIsInited, GemStoreInited;

	void SetShowItem(StorePart part)
	{
		currStoreType = part;
		foreach (var page in viewList)
			page.OnOtherShow(part);
		if (Node.GetBelow<PageBackground>() is { } background)
			background.HidesPlayer = part == StorePart.ChestStore;
		var packs = part is StorePart.DailyPackStore or StorePart.MonthlyPackStore;
		Show("VipBox", packs || part == StorePart.GemAndCoinStore);
		Show("CountDownBox", packs);
	}

	void Show(string name, bool shown) => this.SetShown(name, shown);

	Node? ContentOf(string page) => Node.FindChildRecursive(page)?.GetBelow<ScrollRect>()?.Content;

	/// <summary>
	/// Only the chest page uses chestId, where -1 selects the chest of the tutorial and 0 only
	/// scrolls.
	/// </summary>
	public void ShowShoppingItem(StorePart part, bool isEnd, int chestId)
	{
		switch (part)
		{
			case StorePart.ChestStore: refreshChestStore(isEnd, chestId); break;
			case StorePart.ItemStore: refreshItemStore(true, -1); break;
			case StorePart.GemAndCoinStore: refreshGemAndCoinStore(isEnd, false); break;
		}
	}

	// Chests

	void refreshChestStore(bool isEnd, int chestId)
	{
		// Show the page before filling it, because ShowTodayOffers and the scrolling follow for
		// the page that is now current.
		SetShowItem(StorePart.ChestStore);
		chestStoreInfo.Clear();
		// The free chest and the league chest are left out of both lists.
		var chests = Store.chestStoreData.ChestsData
			.Where(static c => ChestIdOf(c) is var id && id != ChestManager.Instance.GetFreeId() && id != ChestManager.Instance.GetLeagueId());
		var bestChests = chests.Where(static c => c.ChestLvId == StoreManager.BigContentGuideChest);
		var otherChests = chests.Where(static c => c.ChestLvId != StoreManager.BigContentGuideChest);
		if (Node.FindChildRecursive("Best") is { } bestChestSlot)
			CellList.Fill<VC_StoreChestPrefab, ChSChestData>(bestChestSlot, TemplateFolder + "VC_BestChest", bestChests, SetChest);
		if (ContentOf("ChestStore") is { } list)
			CellList.Fill<VC_StoreChestPrefab, ChSChestData>(list, TemplateFolder + "VC_ShoppingChest", otherChests, SetChest);
		ShowTodayOffers();
		var shownChest = chestId == -1 ? StoreManager.NewUserGuideChest : (uint)chestId;
		ViewStartCourtine(ScrollToAndPoint("ChestStore", chestStoreInfo, shownChest, isEnd ? 1 : 0));
	}

	static uint ChestIdOf(ChSChestData chest) => ChestManager.GetChestIdFromLvId((uint)ECSIndexHelper.Instance.GetSecondIndex(chest.ChestLvId));

	void SetChest(VC_StoreChestPrefab card, ChSChestData chest)
	{
		chestStoreInfo[chest.ChestLvId] = card.Node;
		card.SetParams(chest);
	}

	/// <summary>Scrolls to an item in the store and points at it.</summary>
	/// <param name="id">The item's id, or 0 to only scroll to a fixed position</param>
	/// <param name="defaultPosition">The fixed scroll position, from 0 to 1</param>
	IEnumerator ScrollToAndPoint(string page, Dictionary<uint, Node> cells, uint id, float defaultPosition)
	{
		// The coroutine starts right after the list is filled, so let a frame pass before reading
		// sizes and positions.
		yield return null;
		if (Node.FindChildRecursive(page)?.GetBelow<ScrollRect>() is not { Content.Rect: { } content, Node.Rect: { } view } scroll)
			yield break;
		if (!cells.TryGetValue(id, out var cell) || cell.Live() == null)
		{
			if (id == 0)
				scroll.NormalizedPosition = scroll.Horizontal
					? scroll.NormalizedPosition with { X = defaultPosition }
					: scroll.NormalizedPosition with { Y = defaultPosition };
			yield break;
		}
		// The position is only usable for direct children of the scrolled content. Other cells,
		// such as the one in the "Best" slot, are pointed at without scrolling.
		if (cell.Parent == scroll.Content)
		{
			// Centres the cell. With a content height of 2000, a view height of 500 and a cell at
			// Y -1000, the offset is 750 and the range 1500, so the position is 0.5. Y runs from 1
			// at the top to 0 at the bottom. Content that fits in the view has no range to divide
			// by and stays at the top left.
			var scrollRange = content.Size - view.Size;
			var offset = new Vector2(cell.LocalPosition.X, -cell.LocalPosition.Y) - view.Size / 2;
			scroll.NormalizedPosition = new(scrollRange.X > 0 ? Math.Clamp(offset.X / scrollRange.X, 0, 1) : 0,
				scrollRange.Y > 0 ? Math.Clamp(1 - offset.Y / scrollRange.Y, 0, 1) : 1);
		}
		yield return null;
		Tutorial.Hint(cell);
		RegisterTimer(PointTime, FingerGuide.CloseBlock);
	}

	// Skills

	void refreshItemStore(bool refresh, int id)
	{
		SetShowItem(StorePart.ItemStore);
		// The page has already been shown at this point, so returning early only skips refilling
		// it.
		if (itemIsInited && !refresh || ContentOf("ItemStore") is not { } list)
			return;
		var isFirstTime = !itemIsInited;
		itemIsInited = true;
		// Update the list first, because the cells are filled from itemDatas.
		Store.UpdateSkillList();
		skillInfo.Clear();
		CellList.Fill<VC_ItemShopping, Zt4Proto.Skill>(list, TemplateFolder + "VC_ItemShopping", Store.itemDatas, (cell, skill) =>
		{
			cell.SetParams(skill);
			skillInfo[(uint)ECSIndexHelper.Instance.GetGlobalIdBySecondId(ECSIndexes.Types.IndexType.Skill, skill.SkillId)] = cell.Node;
		});
		// Don't scroll after a purchase.
		if (isFirstTime || id > 0)
			ViewStartCourtine(ScrollToAndPoint("ItemStore", skillInfo, (uint)Math.Max(0, id), 1));
	}

	// Diamonds and coins

	void refreshGemAndCoinStore(bool open_gem, bool isFresh)
	{
		SetShowItem(StorePart.GemAndCoinStore);
		// Purchases reset GemStoreInited in ReciveMessage, so the next visit fills the list again
		// even without isFresh.
		if ((!GemStoreInited || isFresh) && ContentOf("GemAndCoinStore") is { } list)
		{
			GemStoreInited = true;
			// Without a payment service, only the coin packs remain, since they're paid for with
			// diamonds.
			var diamondPacks = PayManager.Instance.CanPay
				? Store.gemStoreData.GemPacks.Where(static p => p.Id != NoAdsCard || Store.CanTakeNoAdsCard)
				: [];
			object[] packs = [.. diamondPacks, .. Store.coinStoreData.CoinPacksData];
			CellList.Fill<GemOrCoinPack, object>(list, TemplateFolder + "VC_GemPack", packs, static (cell, pack) =>
			{
				if (pack is GemContentData { Id: NoAdsCard } card)
					cell.ShowNoAdsCard(card);
				else if (pack is GemContentData diamondPack)
					cell.SetParams(diamondPack);
				else
					cell.SetParams((CoSCoinPackData)pack);
			});
			CellList.FitWidth(list);
		}
		// With no cells and id 0, this only scrolls and never points at anything.
		ViewStartCourtine(ScrollToAndPoint("GemAndCoinStore", [], 0, open_gem ? 1 : 0));
	}

	void RefreshVipBox()
	{
		if (DataCenter.Instance.Login.vipRecordMsg is not { Exp: var exp }
			|| DataCenter.Instance.Login.vipConfigMsg?.Configs is not { Count: > 0 } levels)
			return;
		// Searches from the top for the highest level that the player has reached, so levels must
		// be sorted by ascending Exp. With levels at 100 and 300, 150 points select the first
		// level, show "150/300" and fill a quarter of the bar. With 40 points, i becomes -1, which
		// means level 0 and progress 0.4 towards the first level.
		var i = levels.Count - 1;
		while (i >= 0 && levels[i].Exp > exp)
			i--;
		var (level, levelExp) = i < 0 ? (0, 0) : (levels[i].Level, levels[i].Exp);
		var isHighestLevel = i == levels.Count - 1;
		var nextLevelExp = isHighestLevel ? levelExp : levels[i + 1].Exp;
		this.SetText("VipLevelText", $"{level}");
		this.SetText("VipNextLevelText", $"{level + 1}", !isHighestLevel);
		this.SetText("ExpText", $"{exp}/{nextLevelExp}");
		// At the highest level both limits are equal, so the bar is full and a division by zero is
		// avoided.
		var progress = nextLevelExp == levelExp ? 1 : Math.Clamp((exp - levelExp) / (float)(nextLevelExp - levelExp), 0, 1);
		// Only animate the progress towards the next VIP level if it grows.
		if (Node.Get<Image>("ProgressImage") is { } bar)
			Tween.Value(Math.Min(bar.FillAmount, progress), progress, 0.5f, fill => bar.FillAmount = fill, bar.Node);
	}
}
