using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

// Updates the store's pages when messages arrive.
partial class NewStoreView
{
	PurchaseShow purchases = null!;

	/// <summary>The skill page shows how often the player owns each skill.</summary>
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
			// A purchase may be delivered late, so don't switch pages. Only update the bank page, either now or when the player opens it.
			GemStoreInited = false;
			if (currStoreType == StorePart.GemAndCoinStore)
				refreshGemAndCoinStore(false, true);
		}
	}
}
