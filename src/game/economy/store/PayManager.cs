using System.Text.Json;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Purchases for money. The payment service tells what was paid; the server checks that and hands the goods out; then the
/// purchase is consumed. What got lost on the way is found again after the next login.
/// </summary>
public sealed class PayManager : Singleton<PayManager>, IGameMessageReceiver
{
	BuyItemType buyItemType = BuyItemType.REISSUE;
	bool hasInit;

	/// <summary>The server has not said yet what it thinks of a receipt.</summary>
	bool isWaiting;

	/// <summary>Receipts that the server has not confirmed, by the token that consumes them. Until then nobody knows that they are true.</summary>
	readonly Dictionary<string, (RecordEventType Kind, string Order)> unconfirmed = [];

	/// <summary>Prices as the player reads them, by the numbers of the packs and by product.</summary>
	public Dictionary<uint, string> GemPackPriceInfo { get; } = new()
	{
		[1] = "$1.99", [2] = "$4.99", [3] = "$9.99", [4] = "$19.99", [5] = "$49.99", [6] = "$99.99", [7] = "$1.99", [8] = "$4.99", [9] = "$19.99",
	};

	public Dictionary<uint, string> GiftPackPriceInfo { get; } = new uint[] { 10001, 20001, 20002, 30001, 30002, 30003, 30004 }.ToDictionary(static id => id, static _ => "US$6.99");

	readonly Dictionary<string, string> packPriceInfo = [];

	/// <summary>False where no payment service is at hand. Then nothing that costs money is offered.</summary>
	public bool CanPay => GoogleIAPManager.Instance.Ready;

	public void Initail()
	{
		if (hasInit)
			return;
		buyItemType = BuyItemType.REISSUE;
		GoogleIAPManager.Instance.Init(PackageInfoManager.AllIds);
		hasInit = true;
	}

	/// <summary>Looks for what was paid for and never handed out.</summary>
	public void CheckUnconsumedOrder()
	{
		buyItemType = BuyItemType.REISSUE;
		GoogleIAPManager.Instance.QueryPurchasesInApp();
	}

	/// <summary>Starts the purchase of a product.</summary>
	public void EngineToAndroid(string buyKey)
	{
		buyItemType = BuyItemType.NORMALBUY;
		GoogleIAPManager.Instance.Buy(buyKey);
	}

	/// <summary>"0" for a product without a known price.</summary>
	public string GetPrice(string id) => packPriceInfo.GetValueOrDefault(id, "0");

	// Answers of the payment service

	/// <param name="details">"Successed", then a product with its price each: "id,price"</param>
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
			// A price may have a comma of its own.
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

	/// <param name="message">"Success", the product, the signature and the signed data</param>
	public void GooglePayResultMessgae(string message)
	{
		// The signed data may hold any sign.
		if (message.Split(';', 4) is not ["Success", var product, var signature, var data])
			return;
		isWaiting = true;
		ViewManager.Instance.OpenWindow(WindowID.Win_CircleLoading);
		Game.Instance.SendExternalMsg(new GoogleBuyItem { Sku = product, Signture = signature, SigntureData = data, AdsLevel = Archive.GetAdsLevel(), Reissue = (int)buyItemType });
		if (PackageInfoManager.Instance.GetRecordType(product) is { } milestone && ParseReceipt(data) is (var order, var token))
			unconfirmed[token] = (milestone, order);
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

	void Confirm(string token)
	{
		GoogleIAPManager.Instance.ConsumOrder(token);
		if (unconfirmed.Remove(token, out var paid))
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
				// Of an order that was known already nothing else is heard.
				StopWaiting();
				if (done.Succeeded)
					Confirm(done.Token);
				break;
			case ClientInnerMsg { Opcode: OPCODE_GAME.MsgConnectShutdown }:
				// The login that follows asks for open orders.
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
