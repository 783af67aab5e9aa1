using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

// Updates the store's pages after a purchase, and when the server sends new offers.
partial class NewStoreView
{
	PurchaseResultHandler purchaseResults = null!;

	/// <summary>Updates the skill page, for example after the player has bought a skill.</summary>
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
			case BuyEquip { IsSucceed: true }: ShowTodayOffers(); break;
			case DiscountStoreMsg or DailyStore when currStoreType == StorePart.ChestStore: ShowTodayOffers(); break;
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
		purchaseResults.ReciveMessage(message);
		if (message is ChSShopChestMsg { Succeeded: true })
			RefreshRedDots();
		else if (message is GemOrCoinDealMsg { Succeeded: true } or FirstRechargeMsg)
		{
			// If the player has already left the page that sells diamonds and coins, update it when they open it again.
			GemStoreInited = false;
			if (currStoreType == StorePart.GemAndCoinStore)
				refreshGemAndCoinStore(false, true);
		}
	}
}
