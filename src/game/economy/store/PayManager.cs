using System.Text.Json;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Handles purchases for real money. The server verifies the receipt before it delivers the items. Interrupted purchases continue after the
/// next login.
/// </summary>
public sealed class PayManager : Singleton<PayManager>, IGameMessageReceiver
{
	BuyItemType buyItemType = BuyItemType.REISSUE;
	bool hasInit;

	/// <summary>Whether the client is waiting for the server to verify the receipt for a purchase.</summary>
	bool isWaiting;

	/// <summary>Maps purchase tokens to purchases that are reported to analytics as soon as the server has verified them.</summary>
	readonly Dictionary<string, (RecordEventType Kind, string Order)> unconfirmedPurchases = [];

	/// <summary>The prices for packs of diamonds and coins in the player's currency, by pack id.</summary>
	public Dictionary<uint, string> GemPackPriceInfo { get; } = new()
	{
		[1] = "$1.99", [2] = "$4.99", [3] = "$9.99", [4] = "$19.99", [5] = "$49.99", [6] = "$99.99", [7] = "$1.99", [8] = "$4.99", [9] = "$19.99",
	};

	public Dictionary<uint, string> GiftPackPriceInfo { get; } =
		new uint[] { 10001, 20001, 20002, 30001, 30002, 30003, 30004 }.ToDictionary(static id => id, static _ => "US$6.99");

	readonly Dictionary<string, string> packPriceInfo = [];

	/// <summary>Whether a payment service is available. Otherwise, nothing is sold for real money.</summary>
	public bool CanPay => GoogleIAPManager.Instance.Ready;

	public void Initail()
	{
		if (hasInit)
			return;
		buyItemType = BuyItemType.REISSUE;
		GoogleIAPManager.Instance.Init(PackageInfoManager.AllIds);
		hasInit = true;
	}

	/// <summary>Searches for purchases that the player has paid for but not received.</summary>
	public void CheckUnconsumedOrder()
	{
		buyItemType = BuyItemType.REISSUE;
		GoogleIAPManager.Instance.QueryPurchasesInApp();
	}

	/// <summary>Starts a purchase.</summary>
	public void EngineToAndroid(string buyKey)
	{
		buyItemType = BuyItemType.NORMALBUY;
		GoogleIAPManager.Instance.Buy(buyKey);
	}

	/// <summary>Returns a product's price in the player's currency.</summary>
	public string GetPrice(string id) => packPriceInfo.GetValueOrDefault(id, "0");

	// Responses from the payment service

	/// <summary>Updates the prices in the player's currency with the payment service's response.</summary>
	public void GetSkuDetails(string details)
	{
		var fields = details.Split(';');
		if (fields[0] != "Successed")
			return;
		GemPackPriceInfo.Clear();
		GiftPackPriceInfo.Clear();
		packPriceInfo.Clear();
		foreach (var field in fields.Skip(1).TakeWhile(static f => f.Length > 0))
		{
			// The price itself may contain a comma.
			var parts = field.Split(',', 2);
			SetPriceInfo(parts[0], parts.ElementAtOrDefault(1) ?? "");
		}
	}

	void SetPriceInfo(string sku, string price)
	{
		packPriceInfo[sku] = price;
		if (PackageInfoManager.PackOf(sku) is not 0 and var pack)
			(PackageInfoManager.HoldsGifts(pack) ? GiftPackPriceInfo : GemPackPriceInfo)[pack] = price;
	}

	/// <summary>Sends the receipt for a purchase to the server.</summary>
	/// <param name="message">
	/// The payment service's response. After a successful purchase, it consists of "Success", the product id, the signature and the signed
	/// data, separated by semicolons
	/// </param>
	public void GooglePayResultMessgae(string message)
	{
		// The signed data may contain semicolons, too.
		if (message.Split(';', 4) is not ["Success", var product, var signature, var data])
			return;
		isWaiting = true;
		ViewManager.Instance.OpenWindow(WindowID.Win_CircleLoading);
		Game.Instance.SendExternalMsg(new GoogleBuyItem
		{
			Sku = product,
			Signture = signature,
			SigntureData = data,
			AdsLevel = Archive.GetAdsLevel(),
			Reissue = (int)buyItemType,
		});
		if (PackageInfoManager.Instance.GetRecordType(product) is { } milestone && ParseReceipt(data) is (var order, var token))
			unconfirmedPurchases[token] = (milestone, order);
	}

	static (string Order, string Token)? ParseReceipt(string data)
	{
		try
		{
			using var signed = JsonDocument.Parse(data);
			return signed.RootElement.ValueKind == JsonValueKind.Object && signed.RootElement.TryGetProperty("orderId", out var order)
				&& signed.RootElement.TryGetProperty("purchaseToken", out var token) ? (order.ToString(), token.ToString()) : null;
		}
		catch (JsonException)
		{
			return null;
		}
	}

	void ConfirmPurchase(string token)
	{
		GoogleIAPManager.Instance.ConsumOrder(token);
		if (unconfirmedPurchases.Remove(token, out var paid))
			DataCenter.Instance.RecordPayEvent(paid.Kind, paid.Order);
	}

	public void QueryPurchasesedResult(string payResult) => GooglePayResultMessgae(payResult);

	public void ReciveMessage(IMessage message)
	{
		switch (message)
		{
			case GemOrCoinDealMsg deal:
				StopWaiting();
				if (deal.Succeeded)
					ReceiveRewardHandler.HandleGiftpackageReward(deal.PackageContent);
				break;
			case NewGiftPackageMsg bag:
				StopWaiting();
				if (bag.Success)
					ReceiveRewardHandler.HandleGiftpackageReward(bag.PackageContent);
				break;
			case BuyIapPackMsg: StopWaiting(); break;
			case GoogleConsumePurchase done:
				// The server also sends this confirmation if it delivered the purchase earlier, for example before a disconnect. In this
				// case, no other response follows, so close the loading window here.
				StopWaiting();
				if (done.Succeeded)
					ConfirmPurchase(done.Token);
				break;
			case ClientInnerMsg { Opcode: OPCODE_GAME.MsgConnectShutdown }:
				StopWaiting();
				break;
		}
	}

	void StopWaiting()
	{
		if (!isWaiting)
			return;
		isWaiting = false;
		ViewManager.Instance.CloseWindow(WindowID.Win_CircleLoading);
	}
}
