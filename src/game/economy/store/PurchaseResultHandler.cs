using Google.Protobuf;
using Zt4Proto;
using static Zt4Proto.ECSIndexes.Types;

namespace ZT4.Client;

/// <summary>
/// Handles the server's responses to purchases: shows the items that the player has bought, or explains why a purchase failed.
/// </summary>
/// <param name="onChestsOpened">A callback for bought chests, called after the player has opened all of them</param>
public sealed class PurchaseResultHandler(Action? onChestsOpened = null)
{
	public void ReciveMessage(IMessage message)
	{
		switch (message)
		{
			case OpenChestMsg { Succeeded: true } opened:
				ReceiveRewardHandler.OpenChests([new(opened.Content) { ChestLvId = (int)opened.Id * 100 }], static () => { });
				break;
			case ChSShopChestMsg answer: ShowChests(answer); break;
			case BuyEquip { IsSucceed: true } bought: ShowGift(IndexType.Equipment, bought.Id, bought.ShopedCount); break;
			// The item was part of yesterday's offers.
			case BuyEquip: ShowNewGoodsTip(); break;
			case ISShopItemMsg { Succeeded: true } bought:
				var isSkill = EquipManager.Instance.GetEquipment(bought.ItemId) == null;
				ShowGift(isSkill ? IndexType.Skill : IndexType.Equipment, bought.ItemId, bought.Count);
				break;
			case ASShopGiftBagMsg { Succeeded: true } bag: ShowBag(bag); break;
			case CoSShopCoinPackMsg { Succeeded: true } bought: ShowGift(ECSIndexHelper.Instance.GetCoinGlobalId(), bought.Count); break;
			case CoinPackMsg { Succeeded: true } bought: ShowGift(ECSIndexHelper.Instance.GetCoinGlobalId(), bought.Count); break;
			case BuyFacede { Succeeded: true } bought: ShowGift((int)bought.Id, bought.Count); break;
			case FaildInfoMsg refused:
				ViewManager.Instance.CloseCircleLoadingWindow();
				if (refused.Faildinfo is FaildInfo.LackCoin or FaildInfo.LackDiamond)
					NewStoreView.ShowTip(refused.Faildinfo == FaildInfo.LackCoin ? NewStoreView.TipType.GoBuyCoin : NewStoreView.TipType.GoBuyGem);
				else if (refused.Faildinfo == FaildInfo.HaveRefresh)
					ShowNewGoodsTip();
				break;
		}
	}

	static void ShowNewGoodsTip() => Win_SystemTip.Open(TextManager.Instance[Texts.NewGoodsInStore]);

	static void ShowGift(IndexType type, uint id, int count) => ShowGift((int)GlobalId(type, id), count);

	static uint GlobalId(IndexType type, uint id) => (uint)ECSIndexHelper.Instance.GetGlobalIdBySecondId(type, id);

	static void ShowGift(int globalId, int count) => ReceiveRewardHandler.Show([new(globalId, count)], closeOther: true);

	static void ShowBag(ASShopGiftBagMsg bag) => ReceiveRewardHandler.HandleGiftpackageReward([
		.. bag.GiftChestsContent.Select(static chest => new PackageItem
		{
			Id = GlobalId(IndexType.ChestDrop, (uint)chest.ChestLvId),
			Count = 1,
			Content = chest,
		}),
		.. bag.GiftEquips.Select(static equip => new PackageItem { Id = GlobalId(IndexType.Equipment, equip.Id), Count = (uint)equip.Count }),
	]);

	void ShowChests(ChSShopChestMsg answer)
	{
		ViewManager.Instance.CloseCircleLoadingWindow();
		if (answer.Succeeded)
			ReceiveRewardHandler.OpenChests(answer.Contents, () => onChestsOpened?.Invoke());
		// If the player couldn't afford the chest, offer them more coins or diamonds. Free chests fail for other reasons, for example
		// because the player hasn't watched the video.
		else if (answer.Type != BuyType.Ads)
			NewStoreView.ShowTip(answer.Type == BuyType.Coin ? NewStoreView.TipType.GoBuyCoin : NewStoreView.TipType.GoBuyGem);
	}
}
