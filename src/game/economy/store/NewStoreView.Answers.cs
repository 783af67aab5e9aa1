using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

// What the pages keep in step with.
partial class NewStoreView
{
	PurchaseShow purchases = null!;

	/// <summary>Beside each skill stands how many he has.</summary>
	public override void OnStateChanged()
	{
		if (currStoreType == StorePart.ItemStore)
			refreshItemStore(true, -1);
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		switch (message)
		{
			case BuyEquip { IsSucceed: true }: ShowToday(); break;
			case DiscountStoreMsg or DailyStore when currStoreType == StorePart.ChestStore: ShowToday(); break;
			case RemoveAdsReward { Removeadscard: true } when currStoreType == StorePart.GemAndCoinStore:
				refreshGemAndCoinStore(false, true);
				Win_SystemTip.Open(AdsUtility.Description(SpecialAdTicketType.InterstitialAds));
				break;
			case FreeChestInfoMsg:
				foreach (var card in Node.AllBelow<VC_StoreChestPrefab>())
					card.RefreshCountText();
				RefreshRedDots();
				break;
			case IapCyclePackRecordUpdateMsg or IapCycelPackRecordMsg: RefreshRedDots(); break;
			case VipRecordMsg: RefreshVipBox(); break;
		}
		purchases.ReciveMessage(message);
		if (message is ChSShopChestMsg { Succeeded: true })
			RefreshRedDots();
		else if (message is GemOrCoinDealMsg { Succeeded: true } or FirstRechargeMsg)
		{
			// Goods may come late. They turn no page; the bank is new when he opens it.
			GemStoreInited = false;
			if (currStoreType == StorePart.GemAndCoinStore)
				refreshGemAndCoinStore(false, true);
		}
	}
}
