using Google.Protobuf;
using Zt4Proto;
using static Zt4Proto.ECSIndexes.Types;

namespace ZT4.Client;

// What the server says to purchases.
partial class NewStoreView
{
	readonly List<ChestContent> chestList = [];
	int openedChestCount;

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		switch (message)
		{
			case OpenChestMsg { Succeeded: true } opened:
				KeepChests([opened.Content]);
				ViewManager.Instance.OpenWindow(WindowID.Win_OpenChestShow, false, opened.Id * 100, opened.Content);
				break;
			case BuyEquip { IsSucceed: true } bought:
				CountDailyEquipment(bought.Id);
				ShowGift(IndexType.Equipment, bought.Id, bought.ShopedCount);
				break;
			case ChSShopChestMsg answer:
				TakeChests(answer);
				break;
			case ISShopItemMsg { Succeeded: true } bought:
				if (currStoreType == StorePart.ItemStore)
					refreshItemStore(true, -1);
				ShowGift(IndexType.Skill, bought.ItemId, bought.Count);
				break;
			case CoSShopCoinPackMsg { Succeeded: true } bought: ShowGift(ECSIndexHelper.Instance.GetCoinGlobalId(), bought.Count, IndexType.Coin); break;
			case CoinPackMsg { Succeeded: true } bought: ShowGift(ECSIndexHelper.Instance.GetCoinGlobalId(), bought.Count, IndexType.Coin); break;
			case BuyFacede { Succeeded: true } bought: ShowGift((int)bought.Id, bought.Count, IndexType.Appearance); break;
			case GemOrCoinDealMsg { Succeeded: true } deal:
				ReceiveRewardHandler.HandleGiftpackageReward(deal.PackageContent);
				refreshGemAndCoinStore(false, true);
				break;
			case DiscountStoreMsg when currStoreType == StorePart.ChestStore: ShowToday(); break;
			case FaildInfoMsg refused:
				ViewManager.Instance.CloseCircleLoadingWindow();
				if (refused.Faildinfo is FaildInfo.LackCoin or FaildInfo.LackDiamond)
					ShowTip(refused.Faildinfo == FaildInfo.LackCoin ? TipType.GoBuyCoin : TipType.GoBuyGem);
				break;
			case FirstRechargeMsg:
				Store.tempfirstrecharge = true;
				if (currStoreType == StorePart.GemAndCoinStore)
					refreshGemAndCoinStore(false, true);
				break;
			case FreeChestInfoMsg:
				foreach (var card in Node.AllBelow<VC_StoreChestPrefab>())
					card.RefreshCountText();
				RefreshRedDots();
				break;
			case IapCyclePackRecordUpdateMsg: RefreshRedDots(); break;
			case VipRecordMsg: RefreshVipBox(); break;
		}
	}

	static void ShowGift(IndexType type, uint id, int count) => ShowGift(ECSIndexHelper.Instance.GetGlobalIdBySecondId(type, id), count, type);

	static void ShowGift(int globalId, int count, IndexType type) =>
		RewardFlight.Tell([new(globalId, count, type)], closeOther: true);

	void CountDailyEquipment(uint id)
	{
		if (Store.dailyStoreData.Equip is not { } offers)
			return;
		if (id == offers.CommonEquipId)
			offers.CommonShopedCount++;
		else if (id == offers.RareEquipId)
			offers.RareShopedCount++;
		else if (id == offers.EpicEquipId)
			offers.EpicShopedCount++;
		ShowToday();
	}

	// Chests

	void TakeChests(ChSShopChestMsg answer)
	{
		ViewManager.Instance.CloseCircleLoadingWindow();
		if (!answer.Succeeded)
		{
			// A film that did not count is no lack of diamonds.
			if (answer.Type != BuyType.Ads)
				ShowTip(answer.Type == BuyType.Coin ? TipType.GoBuyCoin : TipType.GoBuyGem);
			return;
		}
		KeepChests(answer.Contents);
		OpenChest();
		RefreshRedDots();
	}

	void KeepChests(IEnumerable<ChestContent> chests)
	{
		openedChestCount = 0;
		chestList.Clear();
		chestList.AddRange(chests);
	}

	/// <summary>Opens the chests of a purchase one after the other.</summary>
	public void OpenChest()
	{
		if (openedChestCount < chestList.Count)
		{
			var chest = chestList[openedChestCount++];
			ViewManager.Instance.OpenWindow(WindowID.Win_OpenChestShow, false, (uint)chest.ChestLvId, chest, new Action(OpenChest));
		}
		else
			GoOnWithGuide();
	}
}
